#!/usr/bin/env python3
"""forge.py: a smith's and an enchantress's sounds, wholly made by rule.  Hot iron is soft: the blow is a dull
thock of long contact, the iron under the hammer damps the anvil, whose ring is short and
low at first; a little scale flies off.  Three blows on different places, and the quench."""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
ROOT = os.path.dirname(os.path.dirname(HERE))
sys.path.insert(0, os.path.dirname(HERE))
from lib.music import mix  # noqa: E402
from lib.music.voices import SR, band  # noqa: E402

ANVIL = np.concatenate([[612, 1043, 1391, 1987, 2604, 3310], 3700 * 1.075 ** np.arange(18)])


def blow(v, place, damp, seed):
    """v: force; place 0..1 along the face, changes which modes sound; damp: how much the
    hot iron chokes the ring."""
    r = np.random.default_rng(seed)
    t = np.arange(int(1.5 * SR)) / SR
    out = np.zeros(len(t))
    for i, f in enumerate(ANVIL):
        f *= r.uniform(.997, 1.003) if i < 6 else r.uniform(.97, 1.03)
        g = (.2 + abs(np.cos(np.pi * (i + 1) * place)) ** 1.5) * np.exp(-f / 4600 * (1.6 - v)) * (1 if i < 6 else .6)
        life = (.36 - .26 * damp) * (700 / f) ** .55 * r.uniform(.7, 1.3)
        for beat in (1, 1 + r.uniform(.0008, .004)):     # each mode is a pair, nearly in tune
            out += .85 * g * np.exp(-t / life) * np.sin(2 * np.pi * f * beat * t + r.uniform(0, 1))
    bar = r.uniform(.96, 1.04)                           # the bar itself: soft, gone at once
    for f, g, life in ((235, 1.0, .03), (410, 1.1, .026), (745, 1.0, .02)):
        out += v * g * np.exp(-t / life) * np.sin(2 * np.pi * f * bar * t)
    fall = 1 + .5 * np.exp(-t / .015)                    # stump and floor
    out += 1.1 * v * np.exp(-t / .045) * np.sin(2 * np.pi * np.cumsum(88 * fall) / SR)
    noise = r.normal(size=len(t))
    out += 1.6 * v * band(noise, 600, 5000) * np.exp(-t / .007) + 1.3 * v * band(noise, 5000, 14000) * np.exp(-t / .003)
    out *= 1 - np.exp(-t / .0007)                        # long contact: no needle at the front
    thump, k = np.sin(2 * np.pi * 80 * t) * np.clip(1 - t / .08, 0, 1) * (1 - np.exp(-t / .003)), int(.08 * SR)
    out += thump * .5 * out[:k].std() / thump[:k].std()  # the stump under the anvil, half as loud as its ring
    for _ in range(int(26 * v)):                         # scale: grains that fly and tick
        a = int((.015 + r.exponential(.09)) * SR)
        w = np.arange(int(.006 * SR)) / SR
        if a + len(w) < len(out):
            out[a:a + len(w)] += .10 * r.uniform(.2, 1) * np.sin(2 * np.pi * r.uniform(3500, 8500) * w) * np.exp(-w / .0012)
    return out * np.clip((1.5 - t) / .4, 0, 1)


def quench(seed=8):
    """Red iron into water: a crack of steam, a roar that sinks as the iron cools, bubbles
    that come singly at the end."""
    r = np.random.default_rng(seed)
    n = int(3.2 * SR)
    t = np.arange(n) / SR
    noise = r.normal(size=(2, n))
    rough = 1 + .5 * band(r.normal(size=n), 8, 60) / .045 * .2
    hiss = band(noise[0], 2500, 9000) * (np.exp(-t / .28) + .35 * np.exp(-t / .9))
    roar = band(noise[1], 350, 1900) * (1 - np.exp(-t / .05)) * np.exp(-t / .62)
    out = (1.0 * hiss + 1.5 * roar) * np.clip(rough, .2, 2)
    out += 2 * np.exp(-t / .05) * np.sin(2 * np.pi * np.cumsum(150 - 60 * np.minimum(t / .1, 1)) / SR) * (1 - np.exp(-t / .004))
    for _ in range(170):
        a = r.beta(1.3, 2.2) * 2.7
        life = r.uniform(.008, .03)
        w = np.arange(int(life * 5 * SR)) / SR
        f = r.uniform(380, 1500) * (1 + 4 * w)           # a bubble's note rises as it closes
        k = int(a * SR)
        s = .55 * r.uniform(.15, 1) * np.exp(-a / 1.5) * np.exp(-w / life) * np.sin(2 * np.pi * np.cumsum(f) / SR) * (1 - np.exp(-w / .001))
        out[k:k + len(s)] += s[:n - k]
    return out * np.clip((3.2 - t) / 1.2, 0, 1)


def fail(seed=21):
    """The piece gives way: a dull crack without a ring, and the heat leaves it with a short sour hiss."""
    r = np.random.default_rng(seed)
    n = int(1.5 * SR)
    t = np.arange(n) / SR
    noise = r.normal(size=(2, n))
    out = 1.5 * np.exp(-t / .07) * np.sin(2 * np.pi * np.cumsum(74 * (1 + .6 * np.exp(-t / .02))) / SR)
    out += 2.4 * band(noise[0], 300, 2600) * np.exp(-t / .012)
    for f, life in ((311, .11), (329, .09), (467, .06), (1213, .02)):                  # two that quarrel: cracked iron doesn't sing
        out += .42 * np.exp(-t / life) * np.sin(2 * np.pi * f * t)
    for a in (.055, .11):                                                               # it splits a little further
        k = int(a * SR)
        out[k:] += (1.1 * band(noise[1], 900, 5200) * np.exp(-t / .006))[:n - k]
    hiss = band(noise[1], 2200, 7500) * (1 - np.exp(-t / .09)) * np.exp(-t / .3)
    return (out + .9 * hiss) * np.clip((1.5 - t) / .5, 0, 1)


def charm(notes, gap, life, seed, struck=0):
    """Small bells over a breath of air, as a thread is spun: the enchantress's table.
    struck: how hard a clapper hits the last one."""
    r = np.random.default_rng(seed)
    n = int((gap * len(notes) + 2.6) * SR)
    t = np.arange(n) / SR
    out = .5 * band(r.normal(size=n), 1800, 6500) * np.sin(np.pi * np.minimum(t / (gap * len(notes) + .5), 1)) ** 2 * .3
    for i, f in enumerate(notes):
        k, w = int(i * gap * SR), t[:n - int(i * gap * SR)]
        for part, g in ((1, 1), (2.01, .45), (2.76, .3), (5.4, .12)):                   # a bell's parts, none of them in tune
            out[k:] += g * np.exp(-w / (life / part ** .7)) * np.sin(2 * np.pi * f * part * w) * (1 - np.exp(-w / .002))
    k = int(gap * (len(notes) - 1) * SR)
    out[k:] += struck * band(r.normal(size=n), 2500, 9000)[:n - k] * np.exp(-t[:n - k] / .005)
    return out * np.clip((t[-1] - t) / .8, 0, 1)


PEAKS = dict(quench_0=-6, charm_0=-8.5, charm_keep_0=-10)  # decibels, else -3: what lasts is no louder than the hammer


def place_in_smithy(x, peak):
    """A small hard room around the sound; a soft end; a fixed peak. One channel: the game puts it where the smith stands."""
    x = np.concatenate([x, np.zeros(SR // 2)])
    y = np.stack([x, x], 1)
    early, late = mix.room(.7, 5, .4, .008)
    y = mix.eq(y + .22 * mix.around(y, early) + .16 * mix.around(y, late), low=45).mean(1)
    y *= 1 - np.linspace(0, 1, len(y)) ** 8
    y[:44] *= np.linspace(0, 1, 44)                      # a millisecond: it begins without a click
    return y * 10 ** (peak / 20) / np.abs(y).max()


if __name__ == '__main__':
    light = np.zeros_like(last := blow(1., .12, .55, 3))  # the hammer falls back once on the bare face
    k = int(.21 * SR)
    light[k:] = .22 * blow(.35, .6, .05, 4)[:-k] * np.linspace(1, 0, len(last) - k)
    sounds = dict(anvil_0=blow(.85, .23, .45, 1), anvil_1=blow(.7, .41, .7, 2), anvil_2=last + light, quench_0=quench(), fail_0=fail(),
                  charm_0=charm([587.3, 698.5, 880, 1174.7, 1396.9], .085, .8, 31), charm_keep_0=charm([587.3, 880, 1760], .035, 1.5, 32, struck=5))
    os.makedirs(f'{ROOT}/assets/sfx/forge', exist_ok=True)
    for name, x in sounds.items():
        mix.save(place_in_smithy(x, PEAKS.get(name, -3)), f'{ROOT}/assets/sfx/forge/{name}.ogg', 5)
