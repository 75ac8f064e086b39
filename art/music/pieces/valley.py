"""The Valley.  G minor as it is sung here: the fourth step moves (C falling, C# turning
round D), the sixth is bright (E) and darkens only in the song (Eb).

The call, root of all six pieces: up to the fifth, hold it, turn round it with the raised
fourth (d e c# d), fall back by step.

bars  1-4   first light: open fifth, drops of the cimbalom with the call's turn
      5-12  doina, first verse: flute alone over held strings; ends open (A), then home (G)
     13-16  the cimbalom finds a pulse
     17-24  song: the cello makes a steady tune of the call, in B flat
     25-28  the flute sings above it, the cello moves against it
     29-40  doina, second verse: the call a fourth higher (C with F#: the bright mode),
            the highest note once, then the call at half speed over the cello, and home
     41-44  last light: the fifth again, the turn far away
"""
from lib.music import mix, play, voices
from lib.music.notation import chords, lead, lines, melody, shift

MASTER, QUALITY = dict(lufs=-19, peak=-2, swing=.15, air=7), 3.6
BARS = 44
HARMONY = chords('''
    G5:8 C/G:4 G5:4 |
    Gm:8 Dm:4 F/A:4 | Bb:4 C/G:4 Gm:2 F:2 Gm:4 |
    Gm:4 C/G:4 Dm:4 F:4 |
    Bb:4 F/A:4 Gm:4 Dm:4 | Eb:4 Bb/D:4 C:2 F/A:2 D:4 |
    Gm:4 C/G:4 Bb/F:4 F/A:4 |
    C:8 Gm/Bb:4 C:4 | C/G:4 Dm:4 Bb:4 F/A:4 | Gm:4 Bb:4 F:4 Gm:4 |
    Gm:4 C/G:4 Gm:4 G5:4''', BARS * 4)

VERSE1 = [
    'r:1 g4:.5 a4:.5 {c#5}d5:4 {e5}d5:.5 c#5:.5 d5:.5 e5:.5  f5:1 {e5 f5}e5:.5 d5:2k r:.5  c5:.5 {d5}bb4:.5 a4:.5 bb4:.25 g4:.25 a4:1.5, r:.5',
    'r:.5 a4:.25 bb4:.25 {c5}d5:1.5 e5:.5 {g5}f5:1  {f5}g5:2.5~ f5:.5 e5:.5 f5:.25 d5:.25  {e5}d5:1 c5:.5 bb4:.5 {d5}c5:1 bb4:.5 a4:.5  {a4 bb4}a4:.5 g4:3k r:.5']
SONG = '''bb3:1 c4:.5 d4:.5 f4:2 | {g4}f4:.75 e4:.25 f4:.5 g4:.5 c4:2 | bb3:.5 c4:.5 d4:1 g4:1.5 f4:.5 | f4:.5 e4:.5 d4:2 r:1 |
          eb4:1 d4:.5 c4:.5 bb3:1 g3:1 | bb3:.5 c4:.5 d4:1.5 c4:.5 bb3:1 | c4:1 {d4}c4:.5 bb3:.5 a3:1.5 g3:.5 | a3:3 r:1 |'''
ABOVE = '''r:1 {f5}g5:1 f5:.5 d5:1.5 | e5:1.5 f5:.25 e5:.25 d5:.5 c5:1.5, | r:.5 bb4:.5 c5:.5 d5:.5 {g5}f5:2 | {f5}e5:.5 d5:.5 c5:.5 d5:.25 bb4:.25 a4:1.5k r:.5 |'''
LAST = 'r:2 bb3:1 a3:1 | g3:1.5 a3:.5 bb3:2 | a3:2 c4:1.5 a3:.5 | bb3:3 r:1 |'
AGAINST = 'bb3:2 g3:2 | g3:1 a3:1 c4:2 | d4:3 c4:1 | a3:3 r:1 |'
VERSE2 = [
    'r:1 c5:.5 d5:.5 {f#5}g5:4~ {a5}g5:.5 f#5:.5 g5:.5 a5:.5  {c6}bb5:2 a5:.5 g5:.5 {a5}g5:.5 f5:.5  e5:.5 {g5}f5:.5 e5:.25 d5:.25 e5:2k r:.5',
    'r:1 e5:.25 f5:.25 {a5}g5:1.5 f5:.5 e5:.5  f5:.5 {g5}f5:.25 e5:.25 d5:2.5t, r:.5  r:.5 d5:.5 {e5}d5:.5 c#5:.5 d5:.5 e5:.5 {g5}f5:1  e5:.5 d5:.5 {d5}c5:.5 bb4:.5 a4:1.5, r:.5',
    'r:1 g4:1 a4:1 {c#5}d5:5~  {e5}d5:1 c5:1 {c5}bb4:1 a4:.5 {bb4}a4:.5  g4:3.5k r:.5']

# cimbalom: drops (bars 1-4, 41-44), answers in the flute's breaths, and moving figures
DROPS = 'r:2 g4:2 d5:1.5 e5:.5 c#5:.5 d5:3.5 r:1 g4:1 e5:.5 d5:.5 c5:1 d5:2'
ANSWERS = [(27.3, 'd4:.35 f4:.35 a4:.35 c5:.35 a4:1.5'), (31.4, 'a4:.35 c5:.35 d5:1.2'),
           (48.3, 'd4:.4 g4:.4 bb4:.4 a4:.4 g4:2'), (111.4, 'c5:.35 d5:.35 e5:.35 g5:1.2'),
           (127.4, 'g4:.35 e5:.35 c5:.35 bb4:.35 c5:1.5'),
           (135.4, 'a4:.3 f5:.3 e5:.3 d5:1.5'), (143.4, 'f4:.35 a4:.35 c5:.35 bb4:.35 a4:1')]
STILL = ['0,0,.9 .04,1,.6 .08,2,.6 2.5,3,.35', '0,0,.9 .05,2,.55 1.5,3,.4', '0,0,.9 .04,1,.5 .09,3,.5 3,2,.3']
FLOW = ['0,0,1 .5,2,.55 1,3,.7 1.5,2,.5 2,4,.8 2.5,3,.5 3,2,.6 3.5,3,.45',
        '0,0,1 .5,1,.5 1,2,.7 1.5,3,.55 2,1,.75 2.5,3,.5 3,4,.65',
        '0,0,1 1,2,.6 1.5,3,.6 2,5,.8 2.5,4,.5 3,3,.55 3.5,2,.45',
        '0,0,1 .5,2,.5 1,4,.75 2,1,.7 2.5,2,.5 3,3,.6 3.5,4,.5']


def make():
    phrases = [(16, 32, .16), (32, 48, .18), (64, 80, .07), (80, 96, .09), (96, 112, .10),
               (112, 128, .16), (128, 144, .16), (144, 160, .20), (160, 176, .08)]
    tempo = play.Tempo(62, BARS * 4, phrases, seed=4)

    # flute: each phrase swells and falls, and speaks rather than counts
    speak = lambda notes, at: play.parlando(play.arch(notes, at, at + 16, .7, 1.12, .5), at, at + 16)
    flute = []
    for at, text in zip((16, 32), VERSE1):
        flute += speak(melody(text, at, .62, 16), at)
    flute += play.arch(melody(ABOVE, 96, .55, 16, 4), 96, 112)
    for at, text, v in zip((112, 128, 144), VERSE2, (.61, .6, .56)):
        flute += speak(melody(text, at, v, 16), at)
    flute = play.ornament(play.perform(flute, tempo, timing=.022, lean=.03, hold=1., seed=5), .078, 6)

    # cello: the song, then a line against the flute
    cello = play.arch(melody(SONG, 64, .62, 32, 4), 64, 80) + play.arch(melody(AGAINST, 96, .5, 16, 4), 96, 112)
    cello += play.arch(melody(LAST, 144, .46, 16, 4), 144, 160)
    cello = play.arch(cello, 80, 96)
    cello = play.ornament(play.perform(cello, tempo, timing=.016, lean=.015, hold=1.02, seed=7), .09, 8)

    # strings: four voices below the flute; bows change a little apart
    quartet = lead(HARMONY, [(38, 50), (48, 60), (53, 65), (58, 70)])
    beds = [[], []]
    for i, line in enumerate(lines(HARMONY, quartet, seed=3)):
        for a, b, _ in phrases:                          # the bows lean into each phrase
            line = play.arch(line, a, b, .8, 1.2, .6)
        beds[i > 0] += play.perform(line, tempo, timing=.05, lean=-.02, hold=1.07, seed=10 + i)

    # cimbalom
    still, flow = [], []
    for h, q in zip(HARMONY, quartet):
        (flow if 56 <= h[0] < 112 else still).append((h, q))
    cim = melody(DROPS, 0, .42) + shift(melody(DROPS, 0, .34), 160)
    for at, text in ANSWERS:
        cim += melody(text, at, .42)
    s = [x for x in still if 16 <= x[0][0] < 160]
    cim += play.figure([h for h, _ in s], [q for _, q in s], STILL, .42, 21, .25)
    f = play.figure([h for h, _ in flow], [q for _, q in flow], FLOW, .47, 22, .18)
    cim += play.arch(play.arch(f, 56, 88, .6), 88, 112, .8, 1.05, .3)
    cim = play.strum(play.perform(cim, tempo, timing=.013, loud=.11, hold=1.3, seed=23), .02, 24)

    L = tempo.length
    desk = mix.Desk(L, mix.room(2.6, 16, .55, .03))
    desk.add('flute', voices.sing(flute, L, breath=1.3), 0, -.12, .38, low=220)
    desk.add('cello', voices.sampled('cello', cello, L, (.55, 1, .6)), -1.5, .28, .3, low=60)
    desk.add('strings', voices.sampled('slowstrings', beds[1], L, (.72, 1, .74)), -6.5, .1, .65, 1.2, under='flute', by=3.5, low=130,
             high=13000, dips=[(1100, -3, 1.5)])
    desk.add('bass', voices.sampled('slowstrings', beds[0], L, (.75, 1, .75)), -9.5, .15, .5, .6, high=2500)
    desk.add('cimbalom', voices.cimbalom(cim, L), -6.5, -.38, .3, .9, under='flute', by=3, low=90)
    return desk, dict(flute=flute, cello=cello, strings=beds[1], bass_strings=beds[0], cimbalom=cim), ['flute', 'cello']
