"""All moves of people: each family is a file here with `clips()` -> {name: Clip} and HELD, what his hands carry in its pictures."""
import importlib, os
import numpy as np

from lib.people.clip import FPS
from lib.people.move import HELD as HANGS, J
from lib.people.strip import glance, strips, worn

FAMILIES = sorted(f[:-3] for f in os.listdir(os.path.dirname(__file__)) if f.endswith('.py') and f[0] != '_')
MODULES = {f: importlib.import_module('moves.' + f) for f in FAMILIES}
CLIPS = {f: m.clips() for f, m in MODULES.items()}
FAMILY = {name: f for f, clips in CLIPS.items() for name in clips}


def made():
    """Every clip, by name."""
    return {name: c for clips in CLIPS.values() for name, c in clips.items()}


def names(asked):
    """The clips of the asked clips and families."""
    return [n for a in asked for n in CLIPS.get(a, [a])]


FLESH = {  # where a thing must not be: bones from and to, and how thick what lies between them is
    'right thigh': ('thigh_R', 'shin_R', 0.07), 'left thigh': ('thigh_L', 'shin_L', 0.07), 'right shin': ('shin_R', 'foot_R', 0.05), 'left shin': ('shin_L', 'foot_L', 0.05),
    'trunk': ('spine', 'neck', 0.11), 'head': ('head', None, 0.08), 'right arm': ('upperarm_R', 'forearm_R', 0.04), 'left arm': ('upperarm_L', 'forearm_L', 0.04),
}  # fmt: skip


def buried(thing, frames):
    """How deep a thing in the hand goes into the ground or into him: (metres, where, frame, share of the frames)."""
    worst, bad = (0.0, '', 0), 0
    rest = np.vstack([a['p'] for a, _ in worn('items/' + thing[0], thing[1])])
    bone = HANGS[thing[1]][0]
    rest = rest[np.linalg.norm(rest - HANGS[thing[1]][2], axis=1) > 0.12] - J[bone]  # but for what the fist holds
    for i, T in enumerate(frames):
        p = T[bone][1] + rest @ T[bone][0].T
        deep = {'ground': -0.02 - p[:, 1].min()}
        for where, (a, b, thick) in FLESH.items():
            if where[0] == bone[-1].lower() and where.endswith('arm'):
                continue
            a, b = T[a][1], T[b][1] if b else T[a][1] + T[a][0] @ (0, 0.14, 0)
            t = np.clip((p - a) @ (b - a) / ((b - a) @ (b - a)), 0, 1)
            deep[where] = thick - np.linalg.norm(p - a - t[:, None] * (b - a), axis=1).min()
        where = max(deep, key=deep.get)
        worst = max(worst, (deep[where], where, i))
        bad += deep[where] > 0.015
    return *worst, bad / len(frames)


def measure(asked):
    """Prints what the eye misses: how far feet slide that stand, whether a loop closes, what he runs into himself or the ground."""
    clips = made()
    for n in names(asked):
        c, T = clips[n], clips[n].frames()
        slide = 0
        for s in 'RL':
            b = np.array([f['toe_' + s][1] for f in T])
            stands = (b[1:, 1] < 0.034) & (b[:-1, 1] < 0.034)
            step = np.linalg.norm((np.diff(b, axis=0) + c.speed / FPS)[:, (0, 2)], axis=1) * stands
            slide = max(slide, step.max())
        shut = max(np.linalg.norm(T[0][b][1] - T[-1][b][1]) for b in T[0]) if c.loop else 0
        for thing in carried(n):
            deep, where, i, share = buried(thing, T)
            if deep > 0.015:
                print(f'{n}: {thing[0]} is {deep * 100:.0f} cm deep in the {where} at {i / FPS:.2f} s, and not clear for {share * 100:.0f}% of the time')
        low = min(f[b][1][1] for f in T for b in ('hand_R', 'hand_L', 'head', 'pelvis', 'foot_R', 'foot_L'))
        print(f'{n}: {c.n} frames, feet slide {slide * 1000:.0f} mm a frame' + (f', loop closes to {shut * 1000:.0f} mm' if c.loop else '') + (f', {low:.2f} m low' if low < 0.05 else ''))


def carried(name):
    """What may be in his hands during a clip."""
    module = MODULES[FAMILY[name]]
    return module.HELD.get(name, module.HELD['']) + (getattr(module, 'ALSO', []) if name not in module.HELD else [])


def dressed(names):
    """For each clip the pieces of a man who holds what it needs."""
    body, held = worn('outfits/set_red'), {}
    for n in names:
        things = MODULES[FAMILY[n]].HELD
        yield body + [p for t in things.get(n, things['']) for p in held.setdefault(t, worn('items/' + t[0], t[1]))]


def sheet(path):
    """All clips at a glance."""
    clips = made()
    glance(path, [(pieces, clips[n], n) for n, pieces in zip(clips, dressed(clips))])


def pictures(asked, folder):
    """Strips of the asked clips or families, three on a sheet, each from behind and from the side."""
    clips, todo = made(), names(asked)
    for i in range(0, len(todo), 3):
        rows = []
        for n, pieces in zip(todo[i : i + 3], dressed(todo[i : i + 3])):
            rows += [(pieces, clips[n], yaw, f'{n}  {clips[n].n}' if yaw == 180 else '') for yaw in (180, -75)]
        path = f'{folder}/{"_".join(todo[i : i + 3])}.png'
        strips(path, rows)
        print(path)
