"""Gaps in what players wear together: any armour meets any boots and gloves. Called by looks.py.

Thin rods run through his limbs and his neck. Each piece is drawn alone before them, in the postures that differ most among all
clips; where no piece hides a rod, one looks between them. So every pair is tried for the price of its pieces.
"""
import itertools
from multiprocessing import get_context
import numpy as np
from lib import glb
from lib.people.loft import Sheet, arm_ring, arm_w, leg_ring, leg_w, smooth
from lib.people.model import ASSETS
from lib.people.move import J, solve
from lib.people.rig import MAN
from lib.people.strip import nearness
import moves

POSTURES, GRAIN = 48, 110  # GRAIN: pixels for a metre
PRESSED = 0.03  # metres behind a rod's front at which cloth still hides it: a sharp bend presses a limb flat
SMALL = 30  # pixels of all pictures that may stay open, as where a joint is bent farthest
MEET = dict(legs='p_boots', arms='p_gloves', neck='p_head')  # what meets the armour there


def rods():
    """{limbs: (points, weights by bone, triangles)}"""
    nape = lambda p: {'head': (h := float(smooth(p[1], 1.48, 1.62))), 'neck': (1 - h) * 0.5, 'chest': (1 - h) * 0.5}
    sides = ('L', (1, 1, 1)), ('R', (-1, 1, 1))
    limb = lambda ring, weight, ts: [[(ring(t) * side, lambda p, t=t, s=s: weight(t, s, p)) for t in ts] for s, side in sides]
    neck = [np.array([(np.sin(a) * 0.05, y, np.cos(a) * 0.05 - 0.025) for a in np.arange(8) * np.pi / 4]) for y in np.linspace(1.47, 1.60, 8)]
    legs, arms = limb(leg_ring, leg_w, np.linspace(0.35, 2.0, 34)), limb(arm_ring, arm_w, np.linspace(0.45, 2.05, 33))
    out = {}
    for name, ways in dict(legs=legs, arms=arms, neck=[[(q, nape) for q in neck]]).items():
        s = Sheet()
        for way in ways:
            rings = [s.ring(q.mean(0) + (q - q.mean(0)) * 0.3, w) for q, w in way]
            for a, b in zip(rings, rings[1:]):
                s.band(a, b, '#ffffff')
        m = s.mesh(0)
        out[name] = m.p, np.column_stack([m.w.get(b, np.zeros(len(m.p))) for b in MAN]), m.tris()
    return out


def postures():
    """Moments of all clips, each the least like those before it, and seen from another side: [(how each bone carries a point,
    yaw, tilt, his middle)]."""
    solved = [solve(c.at(c.length * part)) for c in moves.made().values() for part in (0.2, 0.45, 0.7)]
    limbs = [b for b in MAN if b[:-2] in ('upperarm', 'forearm', 'hand', 'thigh', 'shin', 'foot')]
    bends = np.array([[T['pelvis'][0].T @ T[b][0] for b in limbs] for T in solved]).reshape(len(solved), -1)
    out, apart, k = [], np.full(len(solved), np.inf), 0
    for i in range(POSTURES):
        T = solved[k]
        carry = np.array([np.column_stack([T[b][0], T[b][1] - T[b][0] @ J[b]]) for b in MAN]).reshape(len(MAN), 12)
        out.append((carry, 137.5 * i % 360, (8, 30, -4, 48)[i % 4], T['pelvis'][1]))
        apart = np.minimum(apart, np.linalg.norm(bends - bends[k], axis=1))
        k = int(apart.argmax())
    return out


def drawn(p, w, tri, posture):
    carry, yaw, tilt, middle = posture
    at = np.einsum('nij,nj->ni', (w @ carry).reshape(-1, 3, 4), np.column_stack([p, np.ones(len(p))]))
    return nearness([(at, tri)], yaw, tilt, middle, 2.6, 2.6, GRAIN)


def bare(outfit):
    """Which pixels of the rods each piece of an outfit leaves to be seen: {(piece, limbs): pixels of all pictures}."""
    out = {}
    for piece, (a, tri) in glb.read(f'{ASSETS}/outfits/set_{outfit}.glb')[0].items():
        near = [drawn(a['p'], a['w'], tri, q) for q in POSES]
        for limbs, pictures in RODS.items():
            out[piece, limbs] = np.concatenate([n[at] < depth - PRESSED * GRAIN for n, (at, depth) in zip(near, pictures)])
    return out


def wardrobes(outfits):
    """For each species what its classes bring, its own clothes first, and what anybody finds: such gear is made for all three."""
    names = {o[4:] for o in outfits if o[:4] == 'set_'}
    found = sorted(n for n in names if n[:2] != 'c_' and {'orc_' + n, 'nw_' + n} <= names)
    species = ('red', ''), ('orc', 'orc_'), ('nw', 'nw_')
    return [([base] + sorted(n for n in names if n.startswith(of + 'c_')), [of + n for n in found]) for base, of in species]


def gaps(outfits):
    """[(piece, outfit, {armour it leaves a gap with: square centimetres in all pictures})]"""
    global POSES, RODS
    POSES, RODS = postures(), {}
    for limbs, rod in rods().items():
        depths = [drawn(*rod, q) for q in POSES]
        RODS[limbs] = [(d > -1e9, d[d > -1e9]) for d in depths]
    kinds, out = wardrobes(outfits), {}
    names = [n for own, found in kinds for n in own + found]
    with get_context('fork').Pool(4) as pool:  # what is global here is known to them
        open_ = dict(zip(names, pool.map(bare, names, 2)))
    for own, found in kinds:
        for (limbs, piece), armour, other in itertools.product(MEET.items(), own + found, own + found):
            if armour != other and armour in own and other in own or (piece, limbs) not in open_[other]:
                continue  # nobody is of two classes
            seen = open_[armour]['p_armour', limbs] & open_[other][piece, limbs] & open_[own[0]]['p_head', limbs]
            if seen.sum() > SMALL:
                out.setdefault((piece, other), {})[armour] = seen.sum() / GRAIN**2 * 1e4
    return [(*k, v) for k, v in out.items()]
