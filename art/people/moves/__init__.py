"""All moves of people: each family is a file here with `clips()` -> {name: Clip} and HELD, what his hands carry in its pictures."""
import importlib, os

from lib.people.move import hang
from lib.people.strip import strips

FAMILIES = sorted(f[:-3] for f in os.listdir(os.path.dirname(__file__)) if f.endswith('.py') and f[0] != '_')
MODULES = {f: importlib.import_module('moves.' + f) for f in FAMILIES}
CLIPS = {name: f for f, m in MODULES.items() for name in m.clips()}


def made():
    """Every clip, by name."""
    return {name: c for m in MODULES.values() for name, c in m.clips().items()}


def pictures(asked, outfit, things, folder):
    """Strips of the asked clips or families: each from behind and from the side, six clips on a sheet."""
    body = list(outfit.values())
    names = [n for a in asked for n in (MODULES[a].clips() if a in MODULES else [a])]
    clips, held = made(), {}
    rows = []
    for n in names:
        what = MODULES[CLIPS[n]].HELD
        what = what.get(n, what['']) if isinstance(what, dict) else what
        for thing, how in what:
            held.setdefault((thing, how), hang(things[thing], how))
        rows += [(body + [held[w] for w in what], clips[n], yaw) for yaw in (180, -75)]
    for i in range(0, len(rows), 8):
        part = names[i // 2 : i // 2 + 4]
        strips(f'{folder}/{"_".join(part)}.png', rows[i : i + 8])
        print(f'{folder}/{"_".join(part)}.png')
