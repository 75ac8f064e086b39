#!/usr/bin/env python3
"""Composes, plays, mixes and checks the music: assets/music/<name>.ogg; pictures of the sound go to build/art/.
    art/make music                    all six, and the forge
    art/make music valley:2           another performance of the same score, vale_2.ogg
    art/make music valley-flute,cello without these, vale_bed.ogg"""
import importlib
import os
import sys
from multiprocessing import Pool

HERE = os.path.dirname(os.path.abspath(__file__))
ROOT = os.path.dirname(os.path.dirname(HERE))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
from lib.music import check, mix, play  # noqa: E402

NAMES = {'valley': 'vale'}  # what the game calls them
ALL = 'valley jungle cyber tower crypt battle'.split()


def one(wanted):
    rest, _, without = wanted.partition('-')
    piece, _, take = rest.partition(':')
    play.TAKE, mix.Desk.without = int(take or 0), without.split(',')
    name = NAMES.get(piece, piece) + ('_' + take if take else '') + ('_bed' if without else '')
    m = importlib.import_module('pieces.' + piece)
    desk, score, leads = m.make()
    quieter = 4 if without else 0                        # the bed sounds as it does under the tune
    x = desk.master(**{**m.MASTER, 'lufs': m.MASTER['lufs'] - quieter})
    out = f'{ROOT}/assets/music/{name}.ogg'
    mix.save(x, out, m.QUALITY)
    return '\n'.join([f'== {name}', check.parts(score, leads),
                      *(check.room_for(desk, l) for l in leads if l in desk.stems and l not in desk.without),
                      check.late(desk, score), f'limiter at work {desk.limited:.2%} of the time',
                      check.sound(out, f'{ROOT}/build/art/{name}.png', score)])


if __name__ == '__main__':
    os.makedirs(f'{ROOT}/build/art', exist_ok=True)
    with Pool(4, maxtasksperchild=1) as pool:
        for text in pool.imap(one, sys.argv[1:] or ALL):
            print(text, flush=True)
