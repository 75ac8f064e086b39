"""Makes the files of people, outfits and things in the hand. Called by art/people/make, which tells how."""
import importlib, os, sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
from lib.people import look, model, rig, tex
from lib.people.mesh import flush, join, shade_corners
from lib.people.move import hang
import moves

asked = [a for a in sys.argv[sys.argv.index('--') + 1 :] if a != 'sheet']


def pages(folder):
    """The names of the pages in a folder here: each makes one thing, named as it is."""
    return sorted(f[:-3] for f in os.listdir(f'{HERE}/{folder}') if f.endswith('.py') and f[0] != '_')


def gear():
    """What the pages of gear make besides a man's: the same for orcs and Night-walkers, and their forms: {name: (page, *arguments)}."""
    out = {}
    for page in pages('outfits'):
        text = open(f'{HERE}/outfits/{page}.py').read()
        for who in ('man', 'orc', 'nw') if 'def pieces(who' in text else ():
            for form in ('', '_a', '_l') if 'form=' in text else ('',):
                out[f"set_{'' if who == 'man' else who + '_'}{page[4:]}{form}"] = (page, who, form) if form else (page, who)
    return out


GEAR = gear()
# Foes of far lands: each function of a page there makes one.
FOES = {name: f for p in pages('foes') for name, f in importlib.import_module('foes.' + p).OUTFITS.items()}


def outfit(name):
    """The shaded pieces of an outfit's page, or of the bare hero's."""
    page, *how = GEAR.get(name, (name,))
    P = FOES[name]() if name in FOES else importlib.import_module('warrior' if name == 'warrior' else 'outfits.' + page).pieces(*how)
    P = {n: m for n, m in P.items() if m is not None}
    for m in shade_corners(list(P.values())):
        flush(m)
    return P


class Things(dict):
    """What hands hold and heads wear, by name, as its parts: each a function of a page in items/, made when it is first asked for."""

    PAGES = [vars(importlib.import_module('items.' + p)) for p in pages('items')]
    WORKS = {n: f for page in PAGES for n, f in (page | page.get('THINGS', {})).items() if n[:2] in ('w_', 's_', 'h_') or n in page.get('THINGS', {})}

    def __missing__(s, name):
        made = s.WORKS[name]()
        parts = {part or name: m for part, m in (made if isinstance(made, dict) else {'': made}).items()}
        s[name] = dict(zip(parts, shade_corners(list(parts.values()), drop=False)))
        return s[name]


look.clear()
os.makedirs(model.SHEET, exist_ok=True)
tex.make(model.SHEET)

OUTFITS = sorted({*pages('outfits'), *GEAR, *FOES})
for name in OUTFITS if not asked else [a for a in asked if a in OUTFITS]:
    model.write(f'outfits/{name}.glb', outfit(name), rig.MAN)
things = Things()
for name in things.WORKS if not asked else [a for a in asked if a in things.WORKS]:
    model.write(f"{'mutations' if name[:4] == 'mut_' else 'items'}/{name}.glb", things[name])
if not asked or 'warrior' in asked:
    P = outfit('warrior')
    body, sword = join(*P.values()), hang(things['w_iron']['w_iron'], 'right')
    model.write('warrior.glb', {'body': body, 'sword': sword}, rig.MAN, moves.made())
unknown = set(asked) - {'warrior', *OUTFITS, *things.WORKS}
if unknown:
    sys.exit('nothing here is called ' + ', '.join(sorted(unknown)))
