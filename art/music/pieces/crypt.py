"""The crypt.  Nearly still: a breath of low fifths that swells every half minute or so, and
single notes of the call, so far apart that it is felt rather than heard.  No beat: times are
in seconds.  Nothing comes suddenly; the longest silence of the foreground is ten seconds."""
import numpy as np
from lib.music import mix, voices
from lib.music.notation import Note, pitch

MASTER, QUALITY = dict(lufs=-22, peak=-3), 3.2
LENGTH = 150.
DRONE = [(0, 34, 'd2 a2 d3'), (30, 32, 'd2 a2 e3'), (58, 34, 'c2 g2 d3'), (88, 30, 'd2 a2 f3'), (114, 40, 'd2 a2 d3')]
VOICES = [(18, 13, 'a3 d4'), (27, 11, 'bb3 d4'), (35, 12, 'a3 e4'), (66, 14, 'g3 d4'), (76, 12, 'bb3 eb4'), (86, 14, 'a3 d4'), (122, 14, 'a3 f4'), (132, 13, 'a3 d4')]
DROPS = [(6, 'd5', .4), (7.9, 'a5', .5), (14.5, 'bb5', .33), (16.3, 'a5', .3), (17.4, 'g#5', .25), (19, 'a5', .36), (41, 'd4', .4), (42.6, 'a4', .42), (49.5, 'g4', .32),
         (51.2, 'f4', .3), (53.4, 'd4', .36), (62, 'd5', .3), (70.5, 'g5', .36), (72, 'a5', .28), (81, 'eb5', .3), (83.3, 'd5', .34), (96, 'd5', .38), (98, 'a5', .46),
         (99.3, 'bb5', .3), (100.1, 'a5', .26), (103, 'f5', .32), (105.4, 'e5', .28), (109, 'd5', .34), (118, 'a4', .34), (127.5, 'd4', .36), (129, 'a4', .34), (140, 'd5', .26)]
FLUTE = [(90.5, 'a4', 5.5, .36), (110.5, 'd5', 3.2, .36), (113.7, 'c5', .5, .32), (114.2, 'a4', 4.8, .32)]


def make():
    r = np.random.default_rng(4)
    held = lambda rows, v: [Note(t + r.normal() * .15, d, pitch(p), v) for t, d, ps in rows for p in ps.split()]
    drone, choir = held(DRONE, .5), held(VOICES, .42)
    drops = [Note(t + r.normal() * .05, 5, pitch(p), v) for t, p, v in DROPS]
    flute = [Note(t, d, pitch(p), v, '~' if d > 3 else '-') for t, p, d, v in FLUTE]
    low = [Note(t, d, pitch(ps.split()[0]), .5) for t, d, ps in DRONE]
    rumble = [(t, 'o', v) for t, v in ((24.5, .3), (25.4, .2), (57, .35), (87, .3), (134, .25))]

    desk = mix.Desk(LENGTH, mix.room(6.5, 20, .75, .05))
    desk.add('drops', voices.cimbalom(drops, LENGTH, ring=4), -3, .2, .85, low=200, high=5000)
    desk.add('drone', voices.sampled('slowstrings', drone, LENGTH, (.45, 1, .45)), 0, -.1, .75, 1.2, low=50, high=1500)
    desk.add('air', voices.neon(low, LENGTH, 8, 4, 2.2, 0, 0, 1), -7, 0, .5, 1.3, low=45, high=700)
    desk.add('choir', voices.sampled('oohs', choir, LENGTH, (.08, .9, .05)), -7, 0, 1., 1.2, low=140, high=2600)
    desk.add('flute', voices.sing(flute, LENGTH, breath=1.5, dark=.8), -7, -.3, 1., low=250, high=3000)
    desk.add('rumble', voices.drums(rumble, LENGTH), -10, .1, 1., low=30, high=300)
    return desk, dict(drops=drops, strings=drone, choir=choir, flute=flute), ['flute']
