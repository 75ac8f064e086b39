#!/usr/bin/python3
"""Renews docs/art/outfits.jpg, gear.jpg and items.jpg: the outfits in the game's own light (build/tools_screen_gallery takes them), the icons in a table."""
import glob, os, subprocess
from PIL import Image

os.chdir(os.path.dirname(os.path.abspath(__file__)) + '/../..')
os.makedirs('build/art', exist_ok=True)
subprocess.run(['build/tools_screen_gallery', '--shots=build/art', '--page=wardrobe'], env={**os.environ, 'SDL_VIDEODRIVER': 'offscreen'}, check=True)
for name, pages in (('outfits', ('classes', 'kinds', 'villagers')), ('gear', ('orcs', 'nightwalkers', 'gear', 'legends'))):
    rows = [Image.open(f'build/art/wardrobe-{p}.png').convert('RGB').crop((0, 60, 1280, 690)).resize((1100, 541), Image.LANCZOS) for p in pages]
    sheet = Image.new('RGB', (1100, 541 * len(rows)))
    for i, row in enumerate(rows):
        sheet.paste(row, (0, 541 * i))
    sheet.save(f'docs/art/{name}.jpg', quality=76, optimize=True)

icons = sorted((f for f in glob.glob('assets/items/icons/*.png') if '/sk_' not in f), key=lambda f: ('wsh'.find(os.path.basename(f)[0]) % 9, f))
wide, cell = 12, 104
sheet = Image.new('RGB', (wide * cell, -(-len(icons) // wide) * cell), (26, 23, 20))
for i, f in enumerate(icons):
    icon = Image.open(f).convert('RGBA').resize((cell - 6, cell - 6), Image.LANCZOS)
    sheet.paste(icon, (i % wide * cell + 3, i // wide * cell + 3), icon)
sheet.save('docs/art/items.jpg', quality=84, optimize=True)
