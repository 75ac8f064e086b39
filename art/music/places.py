#!/usr/bin/env python3
"""places.py: what is heard in the crypt and in the demon tower beside their music, wholly made by rule.  Water that falls
into the dark, a chain that nobody moves, fire that breathes; iron far below, and a drum that waits on the roof."""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
ROOT = os.path.dirname(os.path.dirname(HERE))
sys.path.insert(0, os.path.dirname(HERE))
from lib.music import mix  # noqa: E402
from lib.music.voices import SR, band  # noqa: E402

time = lambda seconds: np.arange(int(seconds * SR)) / SR


def drop(f, seed):
    """A tick as it meets the pool, then the bubble that it shuts in: its note rises as it closes.  A small one follows."""
    r = np.random.default_rng(seed)
    t = time(.6)
    out = .25 * band(r.normal(size=len(t)), 3000, 9000) * np.exp(-t / .002)
    for at, g, k in ((.012, 1, 1), (.15 + r.uniform(0, .05), .22, 1.5)):
        w = np.maximum(t - at, 0)
        out += g * (t > at) * np.exp(-w / .035) * (1 - np.exp(-w / .001)) * np.sin(2 * np.pi * np.cumsum(f * k * (1 + 5 * w)) / SR)
    return out


def chain(seed=5):
    """Heavy links that settle, one on the other, and then hang still again."""
    r = np.random.default_rng(seed)
    t = time(2.4)
    out = np.zeros(len(t))
    for at, v in zip(np.cumsum([.05, .31, .17, .12, .42, .09, .38]), (.5, .8, .6, 1, .35, .45, .2)):
        w = np.maximum(t - at, 0)
        for f in np.array([540, 1130, 1720, 2480, 3390, 4600]) * r.uniform(.9, 1.12):
            out += (t > at) * v * r.uniform(.3, 1) * (900 / f) ** .4 * np.exp(-w / (.11 * (900 / f) ** .5)) * np.sin(2 * np.pi * f * w)
        out += (t > at) * v * .8 * band(r.normal(size=len(t)), 500, 4000) * np.exp(-w / .006)
    return out


def breath(seed=11):
    """Cold fire: air that is drawn in and let go, with a thin note in it.  It rises out of silence and sinks into it."""
    r = np.random.default_rng(seed)
    t = time(5)
    swell = np.sin(np.pi * t / 5) ** 1.5
    flutter = 1 + 1.6 * band(r.normal(size=len(t)), 1.5, 9) / .02 * .3
    note = band(r.normal(size=len(t)), 640, 700, 1) * 2.2 * swell + band(r.normal(size=len(t)), 1240, 1320, 1) * swell ** 2
    return swell * np.clip(flutter, .3, 2) * (1.5 * band(r.normal(size=len(t)), 90, 420) + .35 * band(r.normal(size=len(t)), 900, 2600)) + .35 * note


def fire(seed=17):
    """A bowl of it: a low flutter, and resin that cracks."""
    r = np.random.default_rng(seed)
    t = time(4.6)
    flutter = np.clip(1 + band(r.normal(size=len(t)), 3, 14) / .03 * .45, .15, 2.4)
    out = flutter * (2.4 * band(r.normal(size=len(t)), 45, 260) + .30 * band(r.normal(size=len(t)), 500, 2400))
    for _ in range(46):
        k, life, v = int(r.uniform(.2, 4.3) * SR), r.uniform(.0008, .005), r.exponential(.5)
        w = time(life * 7)
        out[k:k + len(w)] += min(v, 2) * r.normal(size=len(w)) * np.exp(-w / life) * 1.5
    return out * np.sin(np.pi * t / 4.6) ** .5


def iron(seed=23):
    """A gate, or what beats on it, many floors below: only what is low comes up the shaft."""
    r = np.random.default_rng(seed)
    t = time(4.5)
    out = np.zeros(len(t))
    for at, v in ((.02, 1), (1.15, .55)):
        w = np.maximum(t - at, 0)
        for f, g, life in ((58, 1, .9), (97, .9, 1.3), (163, .8, 1.1), (229, .7, .9), (341, .5, .7), (487, .35, .5), (702, .2, .3)):
            for beat in (1, 1 + r.uniform(.002, .009)):
                out += (t > at) * v * g * np.exp(-w / life) * (1 - np.exp(-w / .004)) * np.sin(2 * np.pi * f * beat * w + r.uniform(0, 1))
    return out


def drum(seed=29):
    """A hide as wide as a door, struck, and answered more softly: a slow heart."""
    r = np.random.default_rng(seed)
    t = time(1.6)
    out = np.zeros(len(t))
    for at, v in ((.01, 1), (.62, .5)):
        w = np.maximum(t - at, 0)
        fall = 1 + .45 * np.exp(-w / .05)
        for f, g, life in ((46, 1, .42), (73, .55, .26), (105, .35, .17)):
            out += (t > at) * v * g * np.exp(-w / life) * np.sin(2 * np.pi * np.cumsum(f * fall * (t > at)) / SR)
        out += (t > at) * v * 1.2 * band(r.normal(size=len(t)), 120, 900) * np.exp(-w / .018)
    return out


def within(x, seconds, t60, size, wet, peak, high=None):
    """The hall around it, as long as one hears it; a fixed peak. One channel: the game puts it where it comes from."""
    x[len(x) * 3 // 4:] *= np.linspace(1, 0, len(x) - len(x) * 3 // 4)
    x = np.concatenate([x, np.zeros(max(0, int(seconds * SR) - len(x)) + int(t60 * SR))])
    early, late = mix.room(t60, size, .5, .03)
    y = np.stack([x, x], 1)
    y = mix.eq(y + .5 * wet * mix.around(y, early) + wet * mix.around(y, late), low=35, high=high).mean(1)[:int(seconds * SR)]
    y *= 1 - np.linspace(0, 1, len(y)) ** 6
    y[:88] *= np.linspace(0, 1, 88)
    return y * 10 ** (peak / 20) / np.abs(y).max()


SOUNDS = {
    'crypt/drop_0': lambda: within(drop(830, 1), 3.2, 3.4, 26, .5, -8), 'crypt/drop_1': lambda: within(drop(1140, 2), 3.0, 3.4, 26, .5, -10),
    'crypt/chain_0': lambda: within(chain(), 4.4, 3.4, 26, .5, -9), 'crypt/fire_0': lambda: within(breath(), 5, 1.2, 20, .1, -8),
    'tower/fire_0': lambda: within(fire(), 4.6, .8, 20, .08, -6), 'tower/iron_0': lambda: within(iron(), 6, 4.5, 30, .6, -5, high=700), 'tower/drum_0': lambda: within(drum(), 3, 2.2, 24, .3, -3, high=1200)}

if __name__ == '__main__':
    for name, make in SOUNDS.items():
        mix.save(make(), f'{ROOT}/assets/{name}.ogg', 2)
