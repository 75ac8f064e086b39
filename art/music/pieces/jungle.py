"""The jungle.  A slow rolling five, 2+3, over C in the bright mode (F#, Bb), which the Valley
only touches.  Wooden figures of different lengths (20, 15 and 35 steps) turn against each
other, so the weave is never quite the same; the Valley's call is passed between two flutes,
one near, one deep in the trees.  The beat is the short step; 84 bars.

bars  1-12 weave grows   13-28 calls, answered   29-40 the floor sinks to A; drums come closer
     41-56 longer song of the flute   57-68 only wood and drum   69-84 calls fade, the weave thins
"""
import re
from dataclasses import replace
from lib.music import mix, play, voices
from lib.music.notation import Note, chords, lead, lines, melody, pitch

MASTER, QUALITY = dict(lufs=-19, peak=-2, swing=.1, air=3), 3.6
BARS, BAR = 84, 5
HARMONY = chords('C:40 C6:20 D/C:20 C:20 Gm/C:20 D/C:20 Am:20 Am7:20 D/A:20 C:20 Am7:20 C:20 D/C:20 C:20 Am:20 C6:20 Gm/C:20 C:20 D/C:20 C5:20', BARS * BAR)

CALLS = [(13, 'r:2 c5:1 d5:1 {f#5}g5:6~ {a5}g5:1 f#5:1 g5:1 a5:2k r:5'), (21, 'r:1 g4:1 a4:1 c5:1 {d5}e5:5 {f#5}e5:1 d5:1 c5:1 d5:4, r:4'),
         (41, '''r:2 e5:1 f#5:1 {a5}g5:6~ a5:1 g5:1 f#5:1 e5:1 f#5:1 d5:4, r:1  r:1 d5:1 e5:1 f#5:1 g5:1 {bb5}a5:5 g5:1 f#5:1 {g5}e5:2 f#5:1 e5:5k'''),
         (49, '''r:2 c5:1 d5:1 {f#5}g5:4 bb5:2 a5:1 g5:1 {a5}g5:2 e5:1 d5:4, r:1  r:1 g4:1 a4:1 bb4:1 c5:1 {e5}d5:4 c5:1 bb4:1 a4:1 {bb4}c5:7k r:1'''),
         (69, 'r:2 c5:1 d5:1 {f#5}g5:7~ {a5}g5:1 f#5:1 g5:6k r:1')]
FAR = [(17, 'r:3 g5:1 a5:1 {c6}bb5:4 a5:1 g5:1 a5:4k r:5'), (25, 'r:2 e5:1 g5:1 {b5}a5:6 g5:1 a5:4k r:5'),
       (33, 'r:5 a5:1 e5:1 {g5}a5:5k r:8'), (62, 'r:3 g5:1 a5:1 {c6}bb5:4 a5:1 g5:5k r:5'), (74, 'r:3 g5:1 a5:1 {c6}g5:6k r:9')]

# wood: step, rung, weight.  The rungs are five notes that suit the chord, so that the figures
# walk instead of breaking chords; lengths 20, 15 and 35 steps
KALIMBA = '0,4,.9 2,6,.7 3,5,.6 5,4,.8 8,2,.6 10,4,.9 12,7,.7 13,6,.55 14,5,.5 15,4,.8 17,3,.5 18,5,.6'
MARIMBA = '0,0,1 2,2,.7 3,3,.6 5,1,.85 7,3,.55 8,2,.6 10,0,.9 12,4,.7 13,3,.5'
HIGH = '1,7,.6 3,8,.5 4,9,.65 11,7,.55 13,6,.5 21,8,.6 23,9,.5 24,7,.6 33,6,.5'
RUNGS = {'C': 'CDEGA', 'C6': 'CDEGA', 'C5': 'CDEGA', 'D/C': 'CDEF#A', 'Gm/C': 'CDFGBb', 'Gm/Bb': 'CDFGBb', 'Am': 'CDEGA',
         'Am7': 'CDEGA', 'D/A': 'CDEF#A'}


def weave(text, length, a, b, v, rest, seed, floor=60):
    """A figure from bar a to bar b; it follows the chords, and strokes drop out."""
    r, out, t0 = play.rng(seed), [], (a - 1) * BAR
    while t0 < (b - 1) * BAR:
        for s in text.split():
            step, rung, w = (float(x) for x in s.split(','))
            t = t0 + step
            if t >= (b - 1) * BAR or r.random() < rest * (1.35 - w):
                continue
            name = next(n for at, d, n in HARMONY if at <= t < at + d)
            classes = [pitch(n.lower() + '4') % 12 for n in re.findall('[A-G][#b]?', RUNGS[name])]
            ladder = [p for p in range(floor, floor + 30) if p % 12 in classes]
            out.append(Note(t, 2, ladder[int(rung)], v * w * r.uniform(.85, 1.1)))
        t0 += length
    return out


def make():
    tempo = play.Tempo(198, BARS * BAR, [(i * 60, i * 60 + 60, .03) for i in range(7)], drift=.01, seed=6)
    four = lead(HARMONY, [(36, 47), (52, 62), (57, 67), (62, 72)])
    at = lambda bar: (bar - 1) * BAR

    def calls(rows, v, seed):
        out = []
        for bar, text in rows:
            n = melody(text, at(bar), v)
            end = n[-1].t + n[-1].d + 1
            out += play.parlando(play.arch(n, at(bar), end, .7, 1.12, .5), at(bar), end, 1.1)
        return play.ornament(play.perform(out, tempo, .02, .02, hold=1., seed=seed), .07, seed)
    near, far = calls(CALLS, .62, 2), calls(FAR, .58, 3)

    kal = weave(KALIMBA, 20, 1, 29, .55, .3, 1) + weave(KALIMBA, 20, 41, 83, .5, .35, 2)
    mar = weave(MARIMBA, 15, 5, 41, .55, .3, 3, 48) + weave(MARIMBA, 15, 44, 79, .55, .25, 4, 48)
    top = weave(HIGH, 35, 17, 31, .4, .2, 5) + weave(HIGH, 35, 53, 75, .42, .2, 6)
    kal = [replace(n, v=n.v * min(1, .5 + n.t / 80)) for n in kal]      # comes out of the leaves
    wood = lambda n, s: play.perform(play.metre(n, (2, 3), 1.12, 1.05, .9), tempo, .009, 0, .09, seed=s)
    kal, mar, top = wood(kal, 4), wood(mar, 5), wood(top, 6)
    beds = [play.perform(l, tempo, .06, 0, .05, 1.05, 20 + i) for i, l in enumerate(lines(HARMONY, four, longest=40, suspend=0))]

    B = lambda rows, bar, n, loud, seed: voices.beat(rows, at(bar), n, 1, tempo, BAR, .008, seed, loud)
    soft = ["F..f'./x'.x'.x'", "F...f'/x'.x'x'.", "F..f'f'/x'.x'.x'", "..f.f'/x'.x'.x'"]
    full = ["O.f.f'/x.x'.x'", "O..ff'/x.x'x'.", "O.f'.f/x.x'.x'", "o'.f.ff'/x.x'.x'"]
    hits = (B(soft, 9, 20, .55, 1) + B(full, 29, 12, .62, 2) + B(soft, 41, 12, .55, 3) + B(full, 53, 16, .66, 4) + B(soft, 69, 10, .5, 5))

    L = tempo.length
    desk = mix.Desk(L, mix.room(1.9, 22, .8, .025))
    desk.add('flute', voices.sing(near, L, breath=1.7, dark=.3), 0, -.1, .3, low=200)
    desk.add('far flute', voices.sing(far, L, breath=1.2, dark=.6, seed=9), -7, .6, 1., low=300, high=3500)
    desk.add('kalimba', voices.sampled('kalimba', kal, L), -7, -.45, .25, low=120)
    desk.add('marimba', voices.sampled('marimba', mar, L), -6, .4, .3, low=90)
    desk.add('bells', voices.cimbalom(top, L, 'harp'), -11, .15, .5, low=300)
    desk.add('strings', voices.sampled('slowstrings', beds[1] + beds[2], L, (.6, 1, .6)), -13, 0, .8, 1.2, low=150, high=4000)
    desk.add('floor', voices.sampled('cello', beds[0], L, (.6, 1, .7)), -10, .1, .5, .6, low=50, high=1800)
    desk.add('drums', voices.drums([h for h in hits if h[1] != 'x'], L), -8, .1, .4, low=45)
    desk.add('shaker', voices.drums([h for h in hits if h[1] == 'x'], L, 2), -21, -.3, .4, high=9000)
    return desk, dict(flute=near, flute_far=far, kalimba=kal, marimba=mar, bells=top, floor=beds[0]), ['flute']
