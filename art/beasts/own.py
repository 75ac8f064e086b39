"""What only one kind of beast has, or the strong ones of any: files of their own beside the beast's (`own_<kind>.glb`), worn on top.

A function here is named as its kind and returns the page of the beast it was measured on, and its pieces. What hangs on
one bone alone fits every beast.
"""
import bear, boar, wolf
from lib.people.beast import *
from lib.people.flesh import *
from lib.people.tex import spot
from lib.people.wear import cord


def spear(foot, top, r=0.012, rag=True, seed=0):
    """A broken spear that nobody could pull out."""
    a, b = np.array(foot, float), np.array(top, float)
    d = unit(b - a)
    u = unit(np.cross(d, (0.3, 0, 1)))
    v = np.cross(d, u)
    split = [limb(b - d * 0.02 + (u * np.cos(t) + v * np.sin(t)) * r * 0.5, b + d * l + (u * np.cos(t) + v * np.sin(t)) * r * 0.9, r * 0.55, 0.001) for t, l in ((seed, 0.050), (seed + 2.1, 0.026), (seed + 4.0, 0.075))]
    wood = sculpt(blend(0.004, limb(a, b, r), *split), r * 0.5, 70, '#8a6a46', strip='hair')
    collar = sculpt(blend(0.004, limb(a + d * 0.075, a + d * 0.115, r * 1.5, r * 1.25), mirrorless(a + d * 0.085, u, r)), r * 0.55, 50, '#6c7078', strip='steel')
    out = [wood, collar]
    if rag:
        k = b - d * 0.10
        out.append(cord([k + (u * np.cos(t) + v * np.sin(t)) * r * 1.35 + d * 0.004 * t for t in np.arange(0, 12, 0.8)], r * 0.5, '#b3211c', 3, False))
        for s in (1, -1):
            out.append(cord([k + u * r, k + u * 0.04 * s - (0, 0.05, 0.02), k + u * 0.06 * s - (0, 0.15, 0.05)], r * 0.85, '#b3211c', 4, False, flat=0.35))
    return join(*out)


def mirrorless(at, u, r):
    """The wings that keep a boar from running up the shaft."""
    return limb(at - u * r * 4.2, at + u * r * 4.2, r * 0.55)


def elite():
    return boar, {'p_more': join(spear((0.030, 0.600, 0.240), (0.235, 1.190, -0.030), 0.0200), spear((-0.050, 0.600, 0.180), (-0.170, 0.900, -0.080), 0.0165, False, 1)).bone('chest')}


def ruff(thick, low):
    """A mane of long locks from the ears down to the breast."""
    locks_ = locks((0, 0.84, 0.53), (0, 0.46, 0.10), [(0.15, 0.16, thick, 9, 0.085), (0.29, 0.17, thick * 1.15, 11, 0.095), (0.44, 0.19, thick, 11, 0.10)])
    return lambda f: grow(f, lambda p: locks_(p) * up(p[:, 1], low, low + 0.10) * up(p[:, 2], 0.06, 0.16))


def wolf_grey():
    """The old wolf of the south wood: all ruff, thin hips, and one ear gone."""
    m = wolf.made({**wolf.GREY, 'back': '#232226', 'flank': '#6f6a66', 'pale': '#b8b2a6'}, lambda f: grow(ruff(0.092, 0.40)(f), lambda p: -0.020 * up(p[:, 2], -0.05, -0.22) * up(p[:, 1], 0.40, 0.50)))
    x, y, z = m.p.T
    off = (x > 0.012) & (y > 0.912) & (z > 0.40)  # what the fight left of it
    m.p[off] = np.column_stack([x[off] * 0.96, 0.912 + 0.10 * (y[off] - 0.912) + 0.006 * np.sin(90 * x[off]), z[off]])
    return wolf, {'wolf': m}


def wolfking():
    """Colț-de-Argint: a mane like a winter coat, three spears that didn't stop him, one silver fang as long as a hand."""
    m = wolf.made({**wolf.GREY, 'back': '#565d70', 'flank': '#9aa3b5', 'pale': '#e2e4ea', 'mask': '#4d5262'}, ruff(0.074, 0.38))
    spears = [spear(a, b, 0.0130, r, k) for k, (a, b, r) in enumerate((((0.030, 0.580, 0.180), (0.250, 1.180, -0.080), True), ((-0.045, 0.590, 0.080), (-0.270, 1.120, -0.160), False), ((0.010, 0.560, -0.060), (0.070, 1.060, -0.330), True)))]
    fang = part(strand([(0.030, 0.782, 0.688), (0.036, 0.728, 0.708), (0.038, 0.660, 0.694), (0.036, 0.612, 0.668)], [0.013, 0.0125, 0.009, 0.001]), 0.004, 70, '#dfe6f2', 'head')
    fang.uv[:] = spot('steel')
    return wolf, {'wolf': m, 'p_more': join(join(*spears).bone('chest'), fang)}


def fe_boar():
    """The boar of Saint Ignatius' day: the straw on its hump burns, half of it is singed and half white with snow."""
    r, straw, fire = np.random.RandomState(4), [], []
    for i in range(26):
        z, x = r.uniform(-0.12, 0.46), r.uniform(-0.12, 0.12)
        a = np.array((x, 0.690 + 0.05 * np.cos(3 * (z - 0.2)), z))
        straw.append(cord([a, a + (x * 0.9, 0.10 + 0.07 * r.rand(), -0.05 + 0.05 * r.randn())], 0.0065, ('#d9b04e', '#b98a35', '#3a2a1c')[i % 3], 3, False))
    for z, x, h in ((0.30, 0.0, 0.30), (0.18, 0.075, 0.22), (0.20, -0.080, 0.24), (0.04, 0.02, 0.26), (-0.08, -0.03, 0.17), (0.42, 0.04, 0.18)):
        f = sculpt(strand([(x, 0.70, z), (x * 1.3, 0.78 + h * 0.3, z - 0.01), (x * 1.1 + 0.02, 0.74 + h * 0.75, z - 0.05), (x, 0.76 + h, z - 0.10)], [0.050, 0.055, 0.030, 0.002]), 0.016, 60, '#ffffff')
        f.uv[:] = spot('ember')
        fire.append(f)
    snow = sculpt(grow(strand([(-0.10, 0.640, 0.26), (-0.11, 0.620, 0.00), (-0.10, 0.580, -0.24)], [0.115, 0.110, 0.090]), lambda p: 0.010 * np.sin(40 * p[:, 2]) * np.sin(35 * p[:, 0])), 0.018, 220, '#eef2f6')
    rope = cord([(0.215 * np.sin(a), 0.52 + 0.235 * np.cos(a), 0.12) for a in 2 * np.pi * np.arange(14) / 14], 0.016, '#b3211c', 4)
    return boar, {'p_more': join(*straw, *fire, snow, rope).bone('chest')}


def wolf_white():
    """The wolf of the high snow: fur down to its knees, ice on its muzzle."""
    c = locks((0, 0.66, 0.30), (0, 0.20, 0.10), [(0.20, 0.18, 0.040, 11, 0.10), (0.38, 0.18, 0.040, 11, 0.10)], (0, 0, 1))
    skirt = locks((0, 0.70, 0.0), (0, 0.10, 0.0), [(0.26, 0.16, 0.034, 17, 0.10), (0.42, 0.18, 0.038, 17, 0.11)], (0, 0, 1))
    m = wolf.made(wolf.WHITE, lambda f: grow(f, lambda p: np.maximum(c(p) * up(p[:, 2], 0.05, 0.16), skirt(p)) * up(p[:, 1], 0.26, 0.34)))
    ice = [limb((s * x, 0.780, z), (s * x * 1.2, 0.780 - l, z + 0.010), 0.0085, 0.001) for s in (1, -1) for x, z, l in ((0.014, 0.702, 0.052), (0.030, 0.672, 0.070), (0.036, 0.635, 0.050), (0.056, 0.590, 0.064))]
    ice = part(blend(0.002, *ice), 0.005, 150, '#bfe0f2', 'jaw')
    ice.uv[:] = spot('steel')
    return wolf, {'wolf': m, 'p_more': ice}


def pbear():
    """The ice bear carries a harpoon's stump, its line still on it."""
    h = spear((0.060, 0.780, 0.130), (0.255, 1.130, -0.060), 0.0190, False, 2)
    line = [cord(np.array([(0.205, 1.040, -0.010), (0.260, 0.930, -0.060), (0.300, 0.760, -0.130), (0.290, 0.600, -0.240), (0.275, 0.560, -0.360)]) + (0, 0, 0.010 * k), 0.0085, '#7d6a4a', 4, False) for k in (0, 1)]
    return bear, {'p_more': join(h, *line).bone('chest')}


def slime_p():
    """Bog jelly gone bad: warts and puffballs. Without bones, measured on the jelly: a ball half a metre wide to each side, 0.8 high."""
    r, out, c, k = np.random.RandomState(6), [], np.array((0, 0.38, 0)), np.array((0.5, 0.4, 0.5))
    for i in range(26):
        a, h = 2.4 * i, r.uniform(-0.25, 0.97)
        d = np.array((np.sqrt(1 - h * h) * np.sin(a), h, np.sqrt(1 - h * h) * np.cos(a)))
        p, q = c + d * k, r.uniform(0.030, 0.062)
        if i % 3:
            out.append(part(ball(p - d * q * 0.3, q), q * 0.4, 30, ('#6a2f74', '#8a4a8f')[i % 2]))
        else:  # puffballs on short stalks
            out.append(part(limb(p - d * 0.03, p + d * 0.050, 0.018, 0.014), 0.012, 20, '#d9cfa0'))
            out.append(part(ball(p + d * 0.095, 0.058 + 0.5 * q), 0.022, 50, '#cbe07a'))
            out.append(part(ball(p + d * (0.150 + 0.5 * q), 0.016), 0.010, 14, '#5a3a24'))
    return None, {'p_more': join(*out)}


OWN = {'monsters/own_' + f.__name__: f for f in (elite, wolf_grey, wolfking, wolf_white, pbear, fe_boar, slime_p)}
