"""Raiders of the northern ridge: a mammoth's tusk over each shoulder, the face white with stolen flour."""
from ._flesh import *
from .set_orc import pieces as orc


def tusk():
    """Bound to his left shoulder with red rope, its point above his ear."""
    way = [(0.150, 1.430, -0.130), (0.250, 1.520, -0.135), (0.390, 1.660, -0.090), (0.430, 1.840, -0.010), (0.360, 1.990, 0.060)]
    m = sculpt(strand(way, [0.046, 0.050, 0.043, 0.030, 0.003]), 0.011, 190, '#dccfae')
    m.wash('#7d6440', 0.7 * smooth(1.60 - m.p[:, 1], 0, 0.12))
    d = np.subtract(way[2], way[1]) / np.linalg.norm(np.subtract(way[2], way[1]))
    u = np.cross(d, (0, 0, 1.0))
    u /= np.linalg.norm(u)
    v = np.cross(d, u)
    ropes = [cord([np.array(way[1]) + d * t + (u * np.cos(a) + v * np.sin(a)) * 0.053 for a in 2 * np.pi * np.arange(9) / 9], 0.009, '#8e211b', 3) for t in (0.0, 0.022, 0.044)]
    notch = [cord([np.array(way[2]) + d * t + (u * np.cos(a) + v * np.sin(a)) * 0.0435 for a in np.linspace(0, 4, 6)], 0.005, '#5c4630', 3, False) for t in (0.01, 0.035, 0.060)]
    return join(m, *ropes, *notch)


def pieces():
    P = orc('#7a6253', '#3c3a3e', 'wolf')
    head_ = P['p_head']
    x, y, z = head_.p.T
    flour = smooth(z, 0.015, 0.060) * smooth(y, 1.535, 1.56) * (0.78 + 0.22 * np.sin(60 * x + 20 * y))
    skin = np.zeros(len(head_.p), bool)
    skin[head_.f[(head_.tint == linear('#7a6253')).all(1)].ravel()] = True
    light = linear('#e6ddcb') / linear('#7a6253')
    head_.col = np.where((skin & (flour > 0))[:, None], head_.col * (1 + flour[:, None] * (light - 1)), head_.col)
    t = tusk()
    t.w = {'chest': np.full(len(t.p), 0.75), 'shoulder_L': np.full(len(t.p), 0.25)}
    P['p_armour'] = join(P['p_armour'], t.both())
    return P
