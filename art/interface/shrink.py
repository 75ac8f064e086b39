#!/usr/bin/python3
"""Rendered pictures at their size in the game, each with a palette of its own:   shrink.py FROM TO SIZE"""
import os, sys
from PIL import Image

FROM, TO, SIZE = sys.argv[1], sys.argv[2], int(sys.argv[3])
os.makedirs(TO, exist_ok=True)
for f in sorted(os.listdir(FROM)):
    im = Image.open(f'{FROM}/{f}').convert('RGBa').resize((SIZE, SIZE), Image.LANCZOS).convert('RGBA')
    im.quantize(200, Image.Quantize.FASTOCTREE, dither=Image.Dither.NONE).save(f'{TO}/{f}', optimize=True)
print(len(os.listdir(FROM)), 'pictures in', TO)
