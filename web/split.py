#!/usr/bin/env python3
"""Divides the program in two, so that the door shows before the rest is here: split.py build-web

The second part holds the larger functions that are defined only in rooms which one enters in the world. What is called before it
has come makes the page wait for it (web/page.js), so a wrong guess here costs time, and nothing else."""
import collections, os, re, subprocess, sys

LATER = re.compile(r"/src/game/(academy|camps|company|fight|land|operator|people|tales|things|trials|hub/(measure|performance)|ui/(combos|hud|maps|settings|touch|tracker))/|/door/screen/chooser|"
                   r"/engine/(physics/|window/blocks|draw/(figure|model|particles|pick|thinner|tiers)\.)|/(vorbis|zstd|meshoptimizer)\.dir/")
LEAST = 150  # bytes: the linker makes one of equal small ones, and the door may use it by another's name
# As the program starts it declares what is remembered of a character, and some compilers leave these alone that others build into their callers.
AT_ONCE = re.compile(r"(keep_\w+|\w+::join)\(Main&\)|(forms::light|known_blocks|Numbers::share|draw::ShippedTiers::ShippedTiers)\(")
SHARED = re.compile(r"(?!.*__function::__func<.*::operator\(\)\()[^(]*<"  # so may it those of templates, and what compilers write by themselves
                    r"|.*::~|(.*\b(\w+))::\2\((\1 (const&|&&))?\)")
# Of WebAssembly. With reference types, too, the functions to come would have a table of their own; web/page.js asks the program's.
USED = "bulk-memory exception-handling multivalue mutable-globals nontrapping-float-to-int sign-ext".split()


def functions(wasm):
    """The number of bytes of each function that has a name."""
    at = 8

    def number():
        nonlocal at
        value = shift = 0
        while True:
            byte = wasm[at]
            at += 1
            value |= (byte & 127) << shift
            shift += 7
            if byte < 128:
                return value

    sizes, names, imported = [], {}, 0
    while at < len(wasm):
        kind = wasm[at]
        at += 1
        size = number()
        end = at + size
        if kind == 2:
            for _ in range(number()):
                for _ in ("module", "name"):
                    length = number()
                    at += length
                thing = wasm[at]
                at += 1
                if thing == 0:
                    imported += 1
                    number()
                else:
                    sys.exit("split.py: the program imports more than functions")
        if kind == 10:
            for _ in range(number()):
                sizes.append(number())
                at += sizes[-1]
        if kind == 0:
            length = number()
            if wasm[at:at + length] == b"name":
                at += length
                while at < end:
                    part = wasm[at]
                    at += 1
                    rest = number() + at
                    for _ in range(number() if part == 1 else 0):
                        function, length = number(), number()
                        names[function] = wasm[at:at + length].decode()
                        at += length
                    at = rest
        at = end
    return {names[i + imported]: size for i, size in enumerate(sizes) if i + imported in names}


build = sys.argv[1]
objects = [os.path.join(folder, f) for folder, _, files in os.walk(build + "/CMakeFiles/") for f in files if f.endswith(".o")]
defined = collections.defaultdict(list)
for line in subprocess.run(["emnm", "-A", "-C", "--defined-only", *objects], capture_output=True, text=True, check=True).stdout.splitlines():
    place, _, symbol = line.partition(".o: ")
    defined[symbol.split(None, 2)[-1]].append(bool(LATER.search(place)))
later = []
with open(build + "/ulmaro.wasm", "rb") as file:
    for name, size in functions(file.read()).items():
        known = defined.get(re.sub(r" \(\.(resume|destroy|cleanup)\)$", "", name))
        if size >= LEAST and known and all(known) and not SHARED.match(name) and not AT_ONCE.match(name):
            later.append(re.sub(r"[^\w!#$%&'*+\-./:<=>?@^`|~]", lambda c: f"\\{ord(c[0]):02x}", name))
with open(build + "/later", "w") as file:
    file.write("\n".join(later))
subprocess.run(["wasm-split", *("--enable-" + f for f in USED), build + "/ulmaro.wasm", "--split-funcs=@" + build + "/later", "--export-prefix=%",
                "-o1", build + "/door.wasm", "-o2", build + "/world.wasm"], check=True, stdout=subprocess.DEVNULL)
