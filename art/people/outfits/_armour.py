"""Collars, plates and furs that several outfits put on."""
from lib.people.wear import *


def fan(colour, edge, light=None, high=1.652, wide=0.150):
    """A stiff collar that stands behind the neck and opens to the sides."""
    a = np.radians(np.linspace(62, 298, 15))
    s = Sheet()
    rise = lambda k: 1.515 + (high - 1.515) * k * (0.55 + 0.45 * np.abs(np.sin(a)))  # highest at the sides
    R = [s.ring(np.column_stack([np.sin(a) * (0.088 + (wide - 0.088) * k), rise(k), -0.026 + np.cos(a) * (0.092 + 0.052 * k)]), trunk_w) for k in (0.0, 0.5, 1.0)]
    for k in range(2):
        s.band(R[k], R[k + 1], colour, 'silk', k, closed=False)
    m = s.mesh(0)
    rim = cord(m.p[R[2]], 0.0045, edge if not light else '#ffffff', 4, False, trunk_w, strip='silk')
    return join(m, lit(rim, light) if light else rim)


def chin(gorget, by=0.030):
    """Lowers a standing collar in front, where the chin turns."""
    y, z = gorget.p[:, 1], gorget.p[:, 2]
    gorget.p[:, 1] -= by * smooth(z, 0.0, 0.07) * smooth(y, 1.47, 1.54)


def ruff(colour, thick=0.046, wide=0.180, strip='fur'):
    """A roll of fur round the shoulders, open in front."""
    return cord([(np.sin(a) * wide, 1.504 - 0.032 * np.cos(a), -0.030 + np.cos(a) * 0.142) for a in np.radians(np.linspace(48, 312, 15))], thick, colour, 7, False, trunk_w, lumps=0.16, strip=strip)


METALS = dict(steel=('#98938b', 'coin'), plate=('#b9b5ac', 'eagle'), dark=('#2b2a2e', 'crown'))


def breast(metal, trim, strip='steel', fold=0.006):
    """A breastplate with its trimmed edges."""
    b = top([(1.060, 0.022), (1.10, 0.025), (1.16, 0.031), (1.225, (0.034, 0.044, 0.034)), (1.290, 0.032)], shoulder=(0.030, 0.027, 0.020), colour=metal, strip=strip, weight=trunk_w, hem=0.008)
    edge = 'brass' if trim == BRASS else 'plain' if trim == BONE else 'steel'
    return b, [cord(b.p[h], 0.0080, trim, 4, weight=trunk_w, strip=edge) for h in (*b.holes.values(), b.rings[0], b.rings[-1])]


def armour(kind, trim, arms='LR'):
    """The plates of steel, plate or dark armour. trim: what edges them; arms: which ones are covered."""
    metal, sign = METALS[kind]
    b, trims = breast(metal, trim)
    out = [b, *trims, patch(b, (0, 1.215, -0.1), (0, 0.03, -1), 0.126, sign, off=0.005, weight=trunk_w)]
    side = join(pauldron(metal, 'steel', trim if trim == BRASS else None, 1.16 + 0.06 * (kind != 'steel')), *[plate('arm', [(t, e), (t + 0.10, e + 0.005), (t + 0.19, e + 0.010)], (-108, 108), metal, 'steel', 7, cup=0.011) for t, e in ((0.46, 0.026), (0.31, 0.031))])
    if kind == 'dark':
        thorn = [sculpt(limb(p, q, r, 0.001), 0.006, 24, trim, strip='plain' if trim == BONE else 'steel') for p, q, r in (((0.215, 1.520, -0.02), (0.250, 1.640, -0.035), 0.018), ((0.262, 1.490, 0.022), (0.350, 1.570, 0.034), 0.015), ((0.262, 1.490, -0.066), (0.350, 1.566, -0.094), 0.015))]
        spikes = join(*thorn)
        spikes.w = {'upperarm_L': np.full(len(spikes.p), 0.6), 'shoulder_L': np.full(len(spikes.p), 0.4)}
        side = join(side, spikes)
        R, n = b.rings, point_normals(b)
        out += [lit(cord(b.p[ids] + n[ids] * 0.003, 0.0036, '#ffffff', 3, False, trunk_w), 'ember') for ids in ([r[0] for r in R[:8]], [r[N // 2 + 4] for r in R[:6]], [r[N // 2 - 4] for r in R[:6]])]
    if kind != 'steel':
        out += [mantle([(1.425, 0.184, 0.140, 0.158), (1.462, 0.158, 0.124, 0.142), (1.505, 0.112, 0.098, 0.116), (1.545, 0.096, 0.090, 0.106)], metal, 'steel', n=20)]
        chin(out[-1])
        out += [tube('trunk', [(y, e), (y + 0.055, e - 0.006)], metal, 'steel', thick=0.007) for y, e in ((0.920, 0.040), (0.872, 0.046))]
    if kind == 'steel':  # a skirt of mail
        out += [tube('trunk', [(0.700, (0.070, 0.070, 0.074), 'mail'), (0.80, (0.056, 0.058, 0.060), 'mail'), (0.90, (0.042, 0.044, 0.046), 'mail'), (0.975, 0.028)], '#7f7b74', 'mail', thick=0.006), patch(b, (0, 1.235, 0.1), (0, 0.05, 1), 0.074, sign, off=0.004, weight=trunk_w)]
    else:  # pointed plates all the way round
        out += [plate('trunk', [(0.690, (0.074, 0.076, 0.080)), (0.78, (0.062, 0.064, 0.068)), (0.885, (0.050, 0.052, 0.056))], (a - 21, a + 21), metal, 'steel', 4, 0.007, 0.012) for a in range(22, 360, 45)]
        R, n = b.rings, point_normals(b)
        if kind == 'plate':
            out += [cord(b.p[[r[i] for r in R[:9]]] + n[[r[i] for r in R[:9]]] * 0.002, 0.0052, trim, 3, False, trunk_w, strip='plain' if trim == BONE else 'steel') for i in (0, 3, N - 3)]
    return out + ([side.both()] if arms == 'LR' else [side])


def guards(metal, trim, leg=True):
    """Plates over forearms or shins."""
    if leg:
        return [plate('leg', [(1.10, 0.040), (1.30, 0.034), (1.60, 0.031), (1.88, 0.032)], (-84, 84), metal, 'steel', 7, cup=0.006), plate('leg', [(0.90, 0.030), (1.02, 0.046), (1.13, 0.034)], (-64, 64), metal, 'steel', 5, cup=0.012)]
    return [plate('arm', [(1.38, 0.036), (1.60, 0.028), (1.88, 0.022)], (-108, 108), metal, 'steel', 6, cup=0.004), cord(arm_ring(1.39, 0.037, 12), 0.006, trim, 4, weight=lambda p: arm_w(1.4, 'L', p), strip='steel' if trim != BONE else 'plain')]
