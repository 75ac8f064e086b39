#!/usr/bin/env python3
"""Writes down which models people and monsters are drawn with: assets/figures.txt. Servers know by it who can be seen, without
having the models. art/make does it after whatever it makes."""
import glob, os

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../assets')
FOLDERS = ['', 'outfits', 'monsters', 'district77', 'subnet', 'expeditions', 'camps']
LIST = f'{ASSETS}/figures.txt'


def figures():
    found = [os.path.relpath(f, ASSETS)[:-4] for folder in FOLDERS for f in glob.glob(f'{ASSETS}/{folder}/*.glb')]
    return ''.join(f + '\n' for f in sorted(found))


if __name__ == '__main__':
    open(LIST, 'w').write(figures())
