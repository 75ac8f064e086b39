"""Going in place: the ground runs back under him, and a foot that stands runs with it."""
import numpy as np


def feet(p, t, seconds, speed, way=(0, 1), duty=0.6, fore=0.5, lift=0.09, heel=16, push=46, out=(0.0, 0.0), turn=(8, 8), late=0.5, drag=0.0):
    """Sets the feet of pose p at t (0..1) of a cycle that lasts so many seconds.

    way: sideways and forward; duty: share of the cycle that a foot stands; fore: share of its path that lies ahead;
    lift: how high it is carried; heel, push: degrees of the foot when it meets and leaves the ground; out: metres that
    the right and left foot stand farther out; turn: degrees they point out; late: by how much of a cycle the left foot
    follows the right; drag: how long a foot trails before it is carried."""
    way = np.array((way[0], 0.0, way[1]))
    span, air = speed * seconds * duty, speed * seconds * (1 - duty)
    for s, k, ph in (('R', 0, t % 1), ('L', 1, (t - late) % 1)):
        side = -1 if s == 'R' else 1
        if ph < duty:
            u = ph / duty
            go, up = fore * span - span * u, 0.0
            pitch = -heel * max(0, 1 - u / 0.16) + push * max(0, (u - 0.55) / 0.45) ** 1.6
        else:
            u = (ph - duty) / (1 - duty)
            m = -air * (0.55 - 0.3 * drag)  # it leaves and meets the ground going back with it
            go = (fore - 1) * span + span * u * u * (3 - 2 * u) + m * (2 * u**3 - 3 * u * u + u)
            up = lift * np.sin(np.pi * u) ** 1.1 * (1.25 - 0.5 * u)
            pitch = np.interp(u, (0, 0.18, 0.55, 0.85, 1), (push, push * 1.2, push * 0.35, -heel * 0.9, -heel))
        p['F' + s] = way * go + (side * out[k], up, 0)
        p['F' + s + 'r'] = np.array((pitch, side * turn[k], 0.0))
    return p
