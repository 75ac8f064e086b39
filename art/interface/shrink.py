#!/usr/bin/python3
"""The rendered icons at their size in the game, with a palette of their own, into assets/items/icons/."""
import os
from PIL import Image

FROM, TO, SIZE = 'build/icons', 'assets/items/icons', 112
os.makedirs(TO, exist_ok=True)
for f in sorted(os.listdir(FROM)):
    im = Image.open(f'{FROM}/{f}').convert('RGBa').resize((SIZE, SIZE), Image.LANCZOS).convert('RGBA')
    im.quantize(200, Image.Quantize.FASTOCTREE, dither=Image.Dither.NONE).save(f'{TO}/{f}', optimize=True)
print(len(os.listdir(FROM)), 'icons in', TO)
