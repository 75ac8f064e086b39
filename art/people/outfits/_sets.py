"""Gear sets: one page dresses man, orc and Night-walker. `Wearer` knows how each wears things; a page says what.

Straja, the guard, is a gate: square shoulders, a straight coat. Prăpăd, ruin, is a flame: its left shoulder shoots out,
its hem ends in tongues. Legământ, the oath, is a bell: a cape from the shoulders to the ankles. A page calls `done` last.
"""
from lib.people.body import torso
from ._armour import *
from .set_orc import SKIN as GREEN

SILVER = '#a8b0c4'
EASE = (0.28, 0.45, 0.60, 0.72, 0.84, 0.93, 1.0, 1.06, 1.12, 1.19, 1.27), (0.090, 0.068, 0.052, 0.041, 0.031, 0.023, 0.015, 0.013, 0.014, 0.016, 0.014)
SLEEVE = [(0.05, 0.016), (0.25, 0.020), (0.50, 0.021), (0.74, 0.021), (0.92, 0.019), (1.06, 0.020), (1.22, 0.019), (1.42, 0.015), (1.62, 0.011), (1.85, 0.009)]


class Wearer:
    """man: linen and brass; orc: broad, bone for brass, his right arm bare, hems a hand shorter; nw: slit coats, a hand longer, high collars, silver."""

    def __init__(s, who):
        s.who = who
        s.trim, s.edge = {'man': (BRASS, 'brass'), 'orc': (BONE, 'plain'), 'nw': (SILVER, 'steel')}[who]
        s.lower = {'man': 0.0, 'orc': 0.08, 'nw': -0.08}[who]
        s.wide = 1.06 if who == 'orc' else 1.0
        figure(**(dict(trunk=1.10, waist=1.06, limbs=1.20) if who == 'orc' else {}))

    def coat(s, cloth, hem, long=0.58, strip='folds', legs='#3c352f', collar=None):
        """What lies under the armour: a coat with a woven hem, and trousers."""
        long = max(0.26, long + s.lower)
        rows = [(long, np.interp(long, *EASE) * 1.05 + 0.002, hem, '#ffffff')] + [(y, np.interp(y, *EASE)) for y in (long + 0.040, 0.45, 0.60, 0.72, 0.84, 0.93, 1.0, 1.06, 1.12, 1.19, 1.27) if y > long + 0.035]
        rows = [(y, (e, e * 1.03, e * (1.15 if y < 0.9 else 1)), *more) for y, e, *more in rows]
        n = sum(r[0] < 0.9 for r in rows)
        s.fold = pleats(0.016, long, 1.0, 5, 8)
        look = dict(shoulder=(0.014, 0.014, 0.010), colour=cloth, strip=strip, fold=s.fold, sleeve_fold=crumple(0.007, 1.0, 0.3))
        out = [bottom([(1.0, 0.002), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.006), (0.55, 0.012), (0.75, 0.014), (0.92, 0.014), (1.05, 0.015), (1.18, 0.013), (1.3, 0.010)], legs, 'folds', fold=crumple(0.008, 1.0, 0.25))]
        if s.who == 'orc':
            sleeve = tube('arm', [(t, e + 0.002) for t, e in SLEEVE[1:8]], cloth, strip, thick=0.006)
            body = torso(GREEN, 900, 1.25)  # its arm is seen, its trunk keeps well under the cloth
            k = smooth(0.215 - np.abs(body.p[:, 0]), 0, 0.05) * smooth(1.56 - body.p[:, 1], 0, 0.05)
            body.p = body.p * (1 - np.outer(k, (0.10, 0, 0.18)))
            return out + [body, top(rows, collar=[(0.012, 0.0)], **look), sleeve]
        if s.who == 'nw':
            c = top(rows, sleeve=SLEEVE, collar=[(0.012, 0.02), (0.028, 0.06)], gap=lambda k: (0, N - 1) if k < n else (), **look)
            return out + [c, fan(collar or cloth, SILVER), *[cord(c.p[[r[i] for r in c.rings[: n + 1]]], 0.008, SILVER, 3, False, skirt_w, flat=0.5, strip='silk') for i in (1, N - 1)]]
        return out + [top(rows, sleeve=SLEEVE, collar=[(0.012, 0.0), (0.026, 0.03)], **look)]

    def shell(s, colour, strip='leather', low=1.06, skirt=0.0, off=0.0, trim=True):
        """What covers the trunk over the coat. skirt: the height of its hem, if it goes below the belt. Returns it and its trimmed edges."""
        hem = skirt + s.lower * 0.6
        over = lambda y: np.array((0.020, 0.026, 0.047) if y < 0.95 else (0.014, 0.014, 0.014))  # behind, running legs press the coat against it
        below = [(y, over(y) + np.interp(y, *EASE) * np.array((1.0, 1.03, 1.15 if y < 0.9 else 1))) for y in (hem, *[y for y in (0.66, 0.74, 0.82, 0.90, 0.98) if y > hem + 0.04]) if skirt]
        m = top([*below, (low, 0.022 + off), (low + 0.045, 0.025 + off), (1.16, 0.030 + off), (1.225, (0.033 + off, 0.040 + off, 0.033 + off)), (1.290, 0.031 + off)], shoulder=(0.029, 0.026, 0.019), colour=colour, strip=strip, weight=skirt_w if skirt else trunk_w, hem=0.008, fold=s.fold if skirt else None)
        return m, [cord(m.p[h], 0.0075, s.trim, 4, weight=trunk_w, strip=s.edge) for h in (*m.holes.values(), m.rings[-1])] if trim else []

    def over(s, m):
        """A mantle made for the hero, drawn over this one's chest and back."""
        m.p = m.p * ((1.03, 1, 1.17) if s.who == 'orc' else 1)
        return m

    def sides(s, make):
        """A piece for the left arm, on both; an orc's right arm stays bare."""
        return make if s.who == 'orc' else make.both()

    def lames(s, colour, strip, k=1.0):
        return [plate('arm', [(t, e), (t + 0.10, e + 0.004), (t + 0.19, e + 0.009)], (-105, 105), colour, strip, 7, cup=0.010) for t, e in ((0.46, 0.026 * k), (0.31, 0.030 * k))]

    def belt(s, colour, buckle=None, y=1.0):
        out = [tube('trunk', [(y - 0.015, 0.036), (y + 0.042, 0.032)], colour, 'leather', thick=0.009)]
        return out + [sculpt(ball((0, y + 0.013, 0.142 * s.wide), (0.036, 0.034, 0.011)), 0.006, 60, buckle or s.trim, strip=s.edge if not buckle else 'plain').bone('pelvis')]

    def done(s, armour, leather, metal, strip='steel', cuff=1.38, knee=None, glove=(), boot=()):
        """All pieces; gloves and boots of this leather and these plates. cuff: where the gloves' plates begin, between elbow (1) and wrist (2)."""
        hands_ = [hand(leather, swell=0.002 + 0.0025 * (s.who == 'orc')), tube('arm', [(1.46, 0.026), (1.58, 0.022), (1.90, 0.016)], leather, 'leather'), plate('arm', [(cuff, 0.037), (1.60, 0.028), (1.88, 0.021)], (-108, 108), metal, strip, 7, cup=0.004),
                  cord(arm_ring(cuff + 0.01, 0.036, 12), 0.0062, s.trim, 4, weight=lambda p: arm_w(cuff, 'L', p), strip=s.edge)]
        feet = [shoe(leather, tip=0.005, wide=0.003 + 0.006 * (s.who == 'orc'), height=0.15), tube('leg', [(1.14, 0.022), (1.40, 0.018), (1.70, 0.017), (1.95, 0.018)], leather, 'leather', thick=0.006),
                plate('leg', [(1.10, 0.035), (1.30, 0.028), (1.60, 0.024), (1.88, 0.026)], (-84, 84), metal, strip, 7, cup=0.006), plate('leg', [(0.90, 0.030), (1.02, 0.045), (1.12, 0.032)], (-62, 62), knee or metal, strip, 5, cup=0.011)]
        out = {'p_armour': join(*armour), 'p_gloves': join(*hands_, *glove).both(), 'p_boots': join(*feet, *boot).both()}
        figure()
        return out


def on_shoulder(m, arm=0.25, side='L'):
    """Goes with the shoulder and a little with the arm, so that a raised arm doesn't drive it into the head."""
    m.w = {'shoulder_' + side: np.full(len(m.p), 1 - arm), 'upperarm_' + side: np.full(len(m.p), arm)}
    return m


def square(wide, colour, hem, low=1.200, strip='wool', n=28):
    """A stiff cloak with square shoulders that end so many metres from his middle."""
    m = mantle([(low, wide, 0.196, 0.206, hem, '#ffffff'), (low + 0.045, wide, 0.190, 0.202), (1.34, wide, 0.172, 0.188), (1.400, wide - 0.012, 0.146, 0.168), (1.440, wide - 0.050, 0.126, 0.150), (1.482, wide * 0.70, 0.114, 0.140), (1.530, wide * 0.42, 0.098, 0.126), (1.560, 0.112, 0.084, 0.110), (1.578, 0.082, 0.074, 0.096)], colour, strip, n=n, thick=0.014)
    chin(m, 0.040)
    return m


def tongue(base, way, long, r, colour, strip='steel', curl=0.35, tris=44):
    """A flame or splinter: from a place in a direction, bent upward, ending in a point."""
    b, w = np.array(base, float), np.array(way, float) / np.linalg.norm(way)
    P = [b, b + w * long * 0.5 + (0, 0.02, 0), b + w * long + (0, long * curl, 0)]
    return sculpt(strand(P, [r, r * 0.85, 0.001], ((0, 0, 1), 0.45)), 0.007, tris, colour, strip=strip)


def bell(rows, colour, hem, strip='folds', folds=0.022, seed=4, look='#ffffff'):
    """A cape from the shoulders down. rows as of cape(); the first one carries the woven hem."""
    (y, w, d), *more = rows
    return cape([(y, w, d, hem, look), (y + 0.045, w * 0.97, d * 0.97), *more], colour, strip, span=100, folds=folds, seed=seed)


def disc(centre, r, colour, strip='steel', thick=0.010, tris=150, way=(0, 0.04, -1)):
    """A round plate on his back."""
    f = box((0, 0, 0), (r, r, thick), thick * 0.6)
    m = sculpt(common(0.003, ball((0, 0, 0), (r, r, r)), f), max(0.006, r / 20), tris, colour, strip=strip)
    return m.turn(turn((1, 0, 0), np.degrees(np.arctan2(way[1], -way[2])))).move(*centre).bone('chest')


def ring(centre, r, thick, colour='#ffffff', light=None, n=28, span=360, start=0.0, strip='steel', deep=0.0):
    """A hoop behind him, or an arc of one. light: the light it is made of."""
    a = np.radians(start + np.linspace(0, span, n, endpoint=span < 360))
    m = cord([(centre[0] + np.sin(t) * r, centre[1] + np.cos(t) * r, centre[2] + deep * np.cos(t)) for t in a], thick, colour, 5, span >= 360, strip=strip)
    return (lit(m, light) if light else m).bone('chest')


def blades(centre, angles, near, far, wide, colour, strip='steel', deep=0.010, lift=0.0, tris=30, tall=1.655):
    """Rays, peaks or feathers of metal that stand round a place on his back; none rises above the helmet's rim."""
    out = []
    for i, a in enumerate(np.radians(angles)):
        l = np.broadcast_to(far, len(angles))[i]
        if np.cos(a) > 0:
            l = min(l, (tall - centre[1]) / max(np.cos(a), 0.05))
        d, q = np.array((np.sin(a), np.cos(a), 0)), np.array((np.cos(a), -np.sin(a), 0))
        c = np.array(centre, float)
        P = [c + d * near - q * wide * 0.55, c + d * near + q * wide * 0.55, c + d * (near + (l - near) * 0.35) + q * wide, c + d * l - (0, 0, lift), c + d * (near + (l - near) * 0.35) - q * wide, c + d * (near + (l - near) * 0.3) - (0, 0, deep), c + d * (near + (l - near) * 0.3) + (0, 0, deep)]
        F = [(0, 1, 5, -1), (1, 2, 5, -1), (2, 3, 5, -1), (3, 4, 5, -1), (4, 0, 5, -1), (1, 0, 6, -1), (2, 1, 6, -1), (3, 2, 6, -1), (4, 3, 6, -1), (0, 4, 6, -1)]
        m = Mesh(P, F, colour=colour)
        m.uv[:] = spot(strip)
        out.append(m.facet(10).bone('chest'))
    return join(*out)
