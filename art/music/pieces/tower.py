"""The tower.  D with the low second (Eb), low strings and choir.  The cellos carry the call
turned upside down, as a ground that comes round every four bars and is never quite whole;
the choir answers it; one great drum far below.

bars  1-8   ground alone, basses     9-16  violas against it, choir enters
     17-24  choir: the call, slow    25-28 all stops; a bell, a held second
     29-36  full: call above, ground below, drum   37-40 the ground goes down the stairs
"""
from lib.music import mix, play, voices
from lib.music.notation import chords, lead, lines, melody

MASTER, QUALITY = dict(lufs=-19, peak=-2, swing=.12, air=6), 3.6
BARS = 40
TURN = 'Dm:4 Eb/D:4 Cm:4 Dm:4 '
HARMONY = chords('D5:8 D5:8 ' + TURN + TURN + 'Dm:4 Gm/D:4 Eb:4 D5:4 ' + 'Bb:4 Cm:4 Gm:4 D5:4 ' + 'Gm:4 Eb:4 Cm:4 Dm:4 ' +
                 'D5:8 Eb/D:4 D5:4 ' + TURN + 'Bb:4 Cm:4 Eb:4 D:4 ' + 'Gm/D:4 Cm:4 Eb/D:4 D5:4', BARS * 4)
GROUND = ['d3:1.5 c3:.5 a2:2 | bb2:1 {bb2}a2:.5 g2:2.5 | c3:1 d3:.5 eb3:.5 c3:2 | d3:3 r:1 |',
          'd3:1.5 c3:.5 a2:1.5 bb2:.5 | bb2:1 a2:.5 bb2:.5 g2:2 | g2:.5 a2:.5 c3:1 eb3:2 | d3:2.5 r:1.5 |']
GROUND2 = ['d3:2 f3:1 d3:1 | g2:1.5 a2:.5 bb2:2 | d3:1.5 c3:.5 bb2:2 | a2:3 r:1 |',
           'bb2:2 d3:2 | c3:1.5 bb2:.5 g2:2 | bb2:1 a2:1 g2:2 | a2:3 r:1 |']
DOWN = 'd3:1.5 bb2:.5 g2:2 | c3:1.5 g2:.5 eb2:2 | eb3:1 d3:1 bb2:2 | a2:1 d2:3 |'
CALL = 'r:1 d4:1 f4:2 | {a4}g4:4 | bb4:1.5 a4:.5 g4:2 | a4:3 r:1 | r:1 d4:1 g4:2 | {f4}g4:3 f4:1 | eb4:2 c4:2 | d4:3 r:1 |'
HIGH = 'r:1 d4:1 a4:2 | bb4:2.5 a4:.5 g4:1 | g4:1 bb4:1 c5:2 | a4:3 r:1 | bb4:2 d5:2 | c5:2 g4:2 | g4:1 f4:1 eb4:2 | f#4:3 r:1 |'
VIOLA = 'f4:3 g4:1 | eb4:4 | eb4:2 g4:2 | f4:3 r:1 | a3:1 d4:3 | d4:2 bb3:2 | bb3:2 eb4:1 c4:1 | d4:3 r:1 |'


def make():
    at = lambda bar: (bar - 1) * 4
    tempo = play.Tempo(60, BARS * 4, [(i * 16, i * 16 + 16, .10) for i in range(10)], drift=.012, seed=9)
    four = lead(HARMONY, [(36, 47), (50, 58), (53, 63), (57, 67)])
    up = lambda text, bar, v: melody(text, at(bar), v, None, 4)

    ground = []
    for i, bar in enumerate((1, 5, 9, 13)):
        ground += play.arch(up(GROUND[i % 2], bar, .52 + .03 * i), at(bar), at(bar + 4))
    for bar, text in ((17, GROUND2[0]), (21, GROUND2[1]), (29, GROUND[0]), (33, GROUND2[1]), (37, DOWN)):
        ground += play.arch(up(text, bar, .6), at(bar), at(bar + 4))
    ground = play.ornament(play.perform(ground, tempo, .018, hold=1.03, seed=2), .1, 3)
    viola = play.ornament(play.perform(play.arch(up(VIOLA, 9, .5), at(9), at(17)), tempo, .02, .02, hold=1.03, seed=4), .1, 5)
    sung = play.arch(up(CALL, 17, .62), at(17), at(25)) + play.arch(up(HIGH, 29, .72), at(29), at(37), .8, 1.1, .6)
    sung = play.perform(play.ornament(sung, .25, 6), tempo, .03, .0, hold=1.04, seed=7)
    beds = [play.perform(l, tempo, .06, 0, .05, 1.06, 10 + i) for i, l in enumerate(lines(HARMONY, four, suspend=.25, seed=5))]
    choir = [n for l in beds[1:] for n in l if tempo(at(13)) <= n.t < tempo(at(25)) - .2 or tempo(at(29)) - .2 <= n.t < tempo(at(39))]
    strings = [n for l in beds[1:] for n in l if n.t > tempo(at(5)) - .2]
    trem = [n for l in beds[1:3] for n in l if tempo(at(25)) - .2 <= n.t < tempo(at(33))]

    bell = play.perform(melody('d4:8 r:4 eb4:4', at(25), .5) + melody('d4:4', at(37), .35) + melody('a3:4', at(9), .3), tempo, .02, seed=8)
    hits = [(tempo(at(b) + o), 'o', v) for b, o, v in
            [(5, 0, .4), (9, 0, .5), (13, 0, .5), (15, 2, .35), (17, 0, .6), (21, 0, .6), (24, 2.5, .4), (25, 0, .75), (29, 0, .8), (30, 2.5, .45), (31, 0, .6),
             (32, 2, .4), (32, 3, .55), (33, 0, .85), (34, 2.5, .45), (35, 0, .6), (36, 2, .45), (37, 0, .7), (39, 0, .4)]]

    L = tempo.length
    desk = mix.Desk(L, mix.room(4.2, 26, .6, .04))
    desk.add('cello', voices.sampled('cello', ground, L, (.6, 1, .6)), 0, .25, .3, low=50)
    desk.add('viola', voices.sampled('viola', viola, L, (.5, 1, .55)), -3, -.3, .45, low=120)
    desk.add('choir', voices.sampled('choir', sung, L, (.6, 1, .6)), -1, -.1, .65, low=150, high=9000)
    desk.add('oohs', voices.sampled('oohs', choir, L, (.45, 1, .5)), -8, .15, .9, 1.2, under='choir', by=3, low=130, high=4000)
    desk.add('strings', voices.sampled('slowstrings', strings, L, (.65, 1, .7)), -8, 0, .7, 1.2, under='cello', by=2, low=110, high=8000)
    desk.add('trem', voices.sampled('trem', trem, L, (.25, .9, .3)), -12, -.2, .7, low=120, high=5000)
    desk.add('basses', voices.sampled('slowstrings', beds[0], L, (.6, 1, .65)), -7, .2, .5, .5, low=35, high=1600)
    desk.add('bell', voices.cimbalom(bell, L, 'plate', ring=6), -9, .35, .9, low=150, high=4000)
    desk.add('drum', voices.drums(hits, L), -5, 0, .8, low=30, high=900)
    score = dict(cello=ground, viola=viola, choir=sung, oohs=choir, strings=strings, bass_strings=beds[0], bells=bell)
    return desk, score, ['cello', 'choir']
