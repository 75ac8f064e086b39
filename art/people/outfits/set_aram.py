"""The copper armour: coins sewn edge to edge like a bride's necklace, row under row, green where the rain got in."""
from ._sets import *

COPPER, BRIGHT, GREEN_, WINE = '#b4683a', '#d58a50', '#5d8a72', '#5c2424'


def coins(rows, n, w, weight=trunk_w, r=0.025):
    """Hanging coins round the shoulders: rows of (height, half width, depth in front, depth behind)."""
    out = []
    for k, (y, wide, f, b) in enumerate(rows):
        for i in range(n):
            a = 2 * np.pi * (i + 0.5 * (k % 2)) / n
            t = 2 * np.pi * np.arange(8) / 8
            m = Mesh([(0, 0, 0.006), *np.column_stack([np.sin(t) * r, np.cos(t) * r, 0 * t])], [(0, q + 1, (q + 1) % 8 + 1, -1) for q in range(8)], colour=(COPPER, BRIGHT, COPPER, GREEN_)[(i * 3 + k) % 4])
            m.uv[:] = spot('brass')
            out.append(m.turn(turn((0, 1, 0), np.degrees(a))).move(np.sin(a) * wide * w, y, np.cos(a) * (f if np.cos(a) > 0 else b) * w - 0.012))
    return weigh(join(*out), weight)


def pieces(who='man'):
    w = Wearer(who)
    coat = w.coat(WINE, 'hem', 0.56)
    mail, trims = w.shell(COPPER, 'scale', skirt=0.660)
    necklace = coins([(1.462, 0.172, 0.128, 0.148), (1.424, 0.196, 0.142, 0.162), (1.384, 0.205, 0.154, 0.172)], 20, w.wide)
    big = patch(mail, (0, 1.200, -0.1), (0, 0.03, -1), 0.128, 'coin', off=0.006, weight=trunk_w)
    arm_ = join(pauldron(COPPER, 'scale', w.trim if w.trim == BRASS else None, 1.16), *w.lames(BRIGHT, 'brass'))
    return w.done([*coat, mail, *trims, necklace, big, w.sides(arm_), *w.belt('#4a2a1c', BRIGHT)], '#5a3424', COPPER, 'brass')
