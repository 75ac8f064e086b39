"""Ada of the Academy, a picture of light: an old-fashioned gown, its lace a circuit, coiled braids, and from the knee down only what the lamp
still manages to draw."""
from ._folk import *

PALE, MIDDLE, DEEP, HAIR = '#93dbe6', '#5fb9cc', '#2f7f98', '#3f93a8'


def hair():
    parted = sculpt(combed(np.array((0, 1.775, -0.075)), 19, 0.004, 0.009, 0.010), 0.005, 400, HAIR, strip='hair')
    coils = [cord([(s * (0.086 + 0.006 * k), 1.640 + r * np.cos(a), -0.012 + r * np.sin(a)) for a in 2 * np.pi * np.arange(11) / 11], 0.0135, HAIR, 5, strip='hair') for s in (1, -1) for k, r in enumerate((0.033, 0.014))]
    crown = [cord([(0.070 * np.sin(a), 1.776 + 0.008 * np.sin(2 * a + p), -0.030 + 0.078 * np.cos(a)) for a in 2 * np.pi * np.arange(16) / 16], 0.0115, HAIR, 4, strip='hair') for p in (0, 1.6)]
    band = lit(cord([(0.080 * np.sin(a), 1.762 + 0.010 * np.cos(a), -0.022 + 0.094 * np.cos(a)) for a in np.linspace(-1.9, 1.9, 13)], 0.0034, '#ffffff', 3, False), 'wire')
    return join(parted, *coils, *crown, band).bone('head')


def remains():
    """The lowest part: squares that come loose and the ring they rise from."""
    r, out = np.random.RandomState(11), []
    for i in range(70):
        t = (i + 0.5) / 70
        a, y = 2.39996 * i, 0.03 + 0.46 * t ** 0.8
        far = (0.16 + 0.16 * r.rand()) * (0.75 + 0.35 * t)
        c, k = np.array((np.sin(a) * far, y, -0.01 + np.cos(a) * far)), 0.007 + 0.013 * t
        o = np.array((np.sin(a), 0, np.cos(a)))
        s = np.cross((0, 1, 0), o)
        q = Mesh([c - s * k - (0, k, 0), c + s * k - (0, k, 0), c + s * k + (0, k, 0), c - s * k + (0, k, 0)], [(0, 1, 2, 3)], colour=(PALE, MIDDLE, DEEP)[i % 3])
        q.uv[:] = spot('tech')
        out.append(lit(q, 'wire') if i % 3 == 0 else q)
    rings = [lit(cord([(np.sin(a) * R, 0.012, np.cos(a) * R) for a in 2 * np.pi * np.arange(28) / 28], 0.0050, '#ffffff', 3), 'wire') for R in (0.34, 0.27)]
    return join(*out, *rings).bone('root')


def pieces():
    figure(trunk=0.90, waist=0.76, hips=1.08, bust=0.026, limbs=0.82, shoulder=0.034)
    hang = pleats(0.030, 0.30, 1.0, 9, 5)
    skirt = [(0.380, (0.150, 0.140, 0.165), 'circuit', '#ffffff'), (0.435, (0.143, 0.134, 0.158)), (0.55, (0.124, 0.118, 0.138)), (0.70, (0.092, 0.090, 0.104)), (0.84, (0.058, 0.060, 0.066)), (0.93, 0.032), (1.00, 0.014)]
    dress = top(skirt + [(1.06, 0.006), (1.12, 0.005), (1.19, 0.009), (1.265, 0.010)], shoulder=(0.010, 0.012, 0.005), collar=[(0.012, 0.0), (0.034, 0.03)], colour=PALE, strip='silk', fold=hang, sleeve_fold=crumple(0.008, 0.6, 0.5),
                sleeve=[(0.04, 0.022), (0.20, 0.050), (0.42, 0.062), (0.62, 0.050), (0.76, 0.020, 'circuit', '#ffffff'), (0.90, 0.013), (1.30, 0.012), (1.62, 0.011), (1.72, 0.012)], cuff=0.007)
    cape_ = mantle([(1.290, 0.236, 0.150, 0.150, 'circuit', '#ffffff'), (1.335, 0.228, 0.146, 0.146), (1.42, 0.206, 0.136, 0.136), (1.485, 0.142, 0.108, 0.112), (1.515, 0.092, 0.078, 0.090)], MIDDLE, 'silk')
    sash = tube('trunk', [(0.985, 0.028), (1.050, 0.016)], DEEP, 'silk')
    R = dress.rings
    lines = [seam(dress, [q[i] for q in R[1:9]], 'wire', 0.0034, 0.004, skirt_w) for i in (0, 5, N // 2, N - 5)]
    brooch = join(lit(sculpt(ball((0, 1.500, 0.082), (0.013, 0.016, 0.008)), 0.005, 30), 'wire'), cord([(0.019 * np.sin(a), 1.500 + 0.022 * np.cos(a), 0.082) for a in 2 * np.pi * np.arange(10) / 10], 0.0030, DEEP, 3)).bone('chest')
    out = {
        'p_head': join(face('woman', skin=PALE, brow=DEEP, iris='#1f8aa0', lip='#7cc4d0'), hair()),
        'p_armour': join(dress, cape_, sash, *lines, brooch),
        'p_gloves': hand(PALE, swell=-0.0018).both(),
        'p_boots': remains(),
    }
    figure()
    return out
