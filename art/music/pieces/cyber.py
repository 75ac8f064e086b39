"""Cybercity.  A slow pulse of neon in G minor, and inside it the Valley's flute, heard as
from a window: the same call, now in strict time, which the city repeats in its own voice.

bars  1-4   pulse alone     5-12  chords open, arpeggio    13-20 cimbalom takes the call, echoes
     21-28  flute: the song  29-32 pulse stops, one breath  33-40 flute and city together
     41-44  the lights go out one by one
"""
from dataclasses import replace
import numpy as np
from scipy.ndimage import gaussian_filter1d
from lib.music import mix, play, voices
from lib.music.notation import Note, chords, lead, lines, melody

MASTER, QUALITY = dict(lufs=-18, peak=-2, swing=.1, air=3), 3.4
BARS = 44
LOOP = 'Gm:4 Gm:4 Ebmaj7:4 Ebmaj7:4 Bb/D:4 C:4 Gm:4 '
HARMONY = chords('G5:8 Gm7:8 ' + (LOOP + 'F:4 ') + (LOOP + 'Dm7:4 ') + 'Ebmaj7:4 F:4 Gm:4 Bb/D:4 Ebmaj7:4 F:4 Gm:4 C:4 ' +
                 'Ebmaj7:8 C:4 Dm7:4 ' + (LOOP + 'F:4 ') + 'Gm7:8 G5:8', BARS * 4)
CIMB = '''r:1 g4:.5 a4:.5 d5:2 | r:.5 e5:.5 c#5:.5 d5:1 r:1.5 | r:1 g4:.5 bb4:.5 d5:1.5 bb4:.5 | c5:.5 bb4:.5 g4:1 r:2 |
          r:1 f4:.5 bb4:.5 d5:1.5 c5:.5 | e5:.5 d5:.5 c5:1 g4:1 r:1 | r:.5 bb4:.5 a4:.5 g4:1 r:1.5 | r:4 |'''
FLUTE1 = '''r:1 g4:.5 bb4:.5 d5:2~ | {d5}c5:.75 a4:.25 c5:.5 {d5}c5:2k r:.5 | r:.5 g4:.5 bb4:.5 d5:.5 {f5}g5:2 | {g5}f5:.5 d5:.5 c5:.5 d5:2k r:.5 |
            r:1 g5:.5 f5:.5 {f5}d5:1.5 bb4:.5 | {d5}c5:1 a4:.5 bb4:.5 c5:1.5, r:.5 | bb4:.5 a4:.5 {bb4}g4:2.5k r:.5 | r:4 |'''
BREATH = 'r:2 g4:.75 a4:.75 {c#5}d5:5~ {e5}d5:.5 c5:.5 bb4:1 {a4 bb4}g4:2, r:.5 c5:.5 {d5}e5:1.5k r:1'
FLUTE2 = '''r:1 g4:.5 a4:.5 {c#5}d5:2~ | {e5}d5:.5 c#5:.5 d5:.5 f5:.5 d5:1.5k r:.5 | r:1 d5:.5 f5:.5 {a5}g5:2 | {g5}f5:.5 d5:.5 {d5}bb4:.5 c5:.5 d5:1.5, r:.5 |
            r:.5 d5:.5 f5:.5 d5:.5 {c5}bb4:2 | {d5}c5:.5 d5:.5 e5:1 c5:1.5k r:.5 | bb4:.5 c5:.25 bb4:.25 a4:.5 {a4 bb4}g4:2k r:.5 | r:4 |'''


def echo(x, seconds, back=.42, times=5, cross=True):
    """Repeats that wander between the sides and lose their treble."""
    out, y = x.copy(), x
    for i in range(times):
        y = mix.eq(np.roll(y, int(seconds * voices.SR), 0)[:, ::-1 if cross else 1], low=250, high=3500) * back
        out = out + y
    return out


def make():
    bpm = 78
    tempo = play.Tempo(bpm, BARS * 4, drift=0)
    at = lambda bar: (bar - 1) * 4
    L = tempo.length
    four = lead(HARMONY, [(34, 45), (50, 60), (55, 66), (60, 71)])
    chord_at = lambda t: next((h, v) for h, v in zip(HARMONY, four) if h[0] <= t < h[0] + h[1])
    quiet = lambda t: at(29) <= t < at(33)

    pulse, arp = [], []
    r = np.random.default_rng(3)
    for i in range(BARS * 8):                            # eighths
        t = i / 2
        _, v = chord_at(t)
        if not quiet(t) and t < at(43):
            accent = (1, .5, .72, .55, .85, .5, .72, .62)[i % 8]
            octave = 12 if i % 8 in (3, 6) and (i // 8) % 2 else 0
            pulse.append(Note(tempo(t), .27, v[0] + octave, .6 * accent * (.86 + .14 * np.sin(2 * np.pi * t / 48))))
    order = (1, 2, 3, 5, 2, 3, 6, 3, 1, 3, 2, 5, 3, 6, 2, 3)
    for i in range(BARS * 16):
        t = i / 4
        _, v = chord_at(t)
        on = at(5) <= t < at(29) or at(33) <= t < at(43)
        if on and r.random() > (.25 if i % 4 else .05) + .25 * (at(21) <= t < at(29)):
            k = order[(i + 3 * (i // 32)) % 16]
            swell = .55 + .3 * np.sin(2 * np.pi * t / 32 - 1.2)
            arp.append(Note(tempo(t) + r.normal() * .003, .12, v[k % 4] + 12 * (k // 4) + 12, .5 * swell * (1.15 if i % 4 == 0 else .85)))
    pad = [n for i, l in enumerate(lines(HARMONY, four, suspend=.4, seed=2)) if i for n in play.perform(l, tempo, .02, hold=1., seed=i)
           if n.t < tempo(at(43))]
    pad = [replace(n, v=.5) for n in pad]

    cim = play.strum(play.perform(melody(CIMB, at(13), .55, 32, 4) + melody(CIMB, at(33), .4, 32, 4), tempo, .010, .006, .1, 1.2, 5))
    line = []
    for text, bar, n in ((FLUTE1, 21, 32), (BREATH, 29, None), (FLUTE2, 33, 32)):
        m = melody(text, at(bar), .6, n, 4 if n else None)
        for a in range(at(bar), at(bar) + 32, 16):
            m = play.arch(m, a, a + 16, .75, 1.1, .5)
        line += m
    flute = play.ornament(play.perform(line, tempo, .016, .03, hold=1., seed=6), .075, 7)

    B = lambda rows, bar, n, loud, seed: voices.beat(rows, at(bar), n, .25, tempo, 4, .003, seed, loud)
    rows = ["O.........o'...../....T.......T.../x'.x.x'.x.x'.x.x'.x.", "O.......o'.o...../....T.......T..t'/x'.x.x'.x.x'.x.x'xx."]
    hits = B([rows[0].split('/')[0]], 3, 2, .6, 1) + B(rows, 5, 8, .6, 2) + B(rows, 13, 16, .66, 3) + B(rows, 33, 8, .7, 4) + B([rows[0].split('/')[0]], 41, 2, .55, 5)

    duck = np.ones(round(L * voices.SR))                 # the pad gives way to each big drum
    for t, k, v in hits:
        if k == 'o':
            a, w = int(max(t, 0) * voices.SR), np.arange(int(.5 * voices.SR)) / voices.SR
            w = 1 - .45 * v * np.exp(-w / .16)
            duck[a:a + len(w)] *= w[:len(duck) - a]
    duck = gaussian_filter1d(duck, .008 * voices.SR)

    desk = mix.Desk(L, mix.room(2.8, 18, .35, .035))
    beat = 60 / bpm
    desk.add('flute', echo(np.repeat(voices.sing(flute, L, seed=8)[:, None], 2, 1), beat * .75, .3, 4), 0, .08, .4, low=250)
    desk.add('cimbalom', echo(voices.cimbalom(cim, L, ring=1.), beat * .75, .45), -3.5, -.25, .35, low=160)
    desk.add('pulse', voices.neon(pulse, L, .006, .07, 5, .9, .003, 2, sub=.8), -7.5, 0, .08, .5, under='flute', by=2, low=32, high=2500)
    above = [replace(n, p=n.p + 12, v=.8 * n.v) for n in pulse]   # what a phone can play of it
    desk.add('pulse above', voices.neon(above, L, .004, .06, 4, 1.6, .003, 2), -8.5, .1, .15, .8, under='flute', by=3, low=200, high=6000)
    desk.add('pad', voices.neon(pad, L, .9, 1., 5.5, 0, .007, 4) * duck[:, None], -7.5, 0, .6, 1.4, under='flute', by=2.5, low=160, high=4000, dips=[(900, -3, 1.5)])
    desk.add('arp', echo(voices.neon(arp, L, .004, .12, 4, 1.5, .004, 2), beat * .5, .35, 3), -11, .3, .4, 1.2, under='flute', by=4, low=300, high=6000)
    desk.add('drums', voices.drums([h for h in hits if h[1] == 'o'], L), -8.5, 0, .1, low=38)
    desk.add('clap', voices.drums([h for h in hits if h[1] == 't'], L), -14, .1, .7, low=250, high=5000)
    desk.add('ticks', voices.drums([h for h in hits if h[1] == 'x'], L), -22, -.3, .25, high=9500)
    return desk, dict(flute=flute, cimbalom=cim, pulse=pulse, arp=arp, pad=pad), ['flute']
