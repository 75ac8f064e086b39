"""Battle.  A dance in seven, 2+2+3, on D with the step of hijaz (D Eb F# G A Bb C); its
second tune is in the Valley's G minor with the raised fourth.  The tunes are the Valley's
call at speed: up to the fifth, turn round it, fall back.  The beat is the short step.

bars   1-8    drums, then bass and cimbalom
       9-24   tune A: fiddle; again with the reed a third below
      25-40   tune B: reed; fiddle holds a line above, then takes over
      41-44   drums alone
      45-60   the call itself, one note a bar or more, horns and choir over running drums
      61-76   tune A a fifth down, dark: fiddle and reed answer each other
      77-84   blows together, runs between them
      85-100  tune B, all
     101-112  tune A; the last bars thin out into the first
"""
from lib.music import mix, play, voices
from lib.music.notation import chords, lead, lines, melody, shift, strokes, under

MASTER, QUALITY = dict(lufs=-16.5, peak=-1.5), 3.2
BARS, BAR = 112, 7
HIJAZ, MINOR = {2, 3, 6, 7, 9, 10, 0}, {7, 9, 10, 1, 2, 4, 5}

A1 = '''a5:2> a5:1 bb5:1 a5:1> g#5:1 a5:1 | a5:1 g5:1 f#5:1 g5:1 {bb5}a5:3> | bb5:1> a5:1 g5:1 f#5:1 g5:1> f#5:1 eb5:1 | f#5:2 eb5:2 {eb5}d5:3> |
        a5:2> a5:1 bb5:1 a5:1> g#5:1 a5:1 | {bb5}c6:2> bb5:1 a5:1 bb5:1> a5:1 g5:1 | f#5:1 g5:1 a5:1 g5:1 f#5:1> eb5:1 f#5:1 | {eb5}d5:4> d5:2' r:1 |'''
A2 = '''a5:.5> bb5:.5 a5:1 a5:1 bb5:1 a5:1> g#5:1 a5:1 | g5:1 a5:1 f#5:1 g5:1 {bb5}a5:3> | bb5:.5 c6:.5 bb5:1 a5:1 g5:1 f#5:.5> g5:.5 f#5:1 eb5:1 | d5:1 f#5:1 a5:2 {bb5}a5:3m |
        d6:2> c6:1 bb5:1 a5:1> bb5:1 c6:1 | bb5:2 a5:1 g5:1 a5:1> g5:1 f#5:1 | g5:1 f#5:1 eb5:1 f#5:1 g5:1> f#5:1 eb5:1 | d5:2> a4:2 d5:2'> r:1 |'''
B1 = '''d5:4s g5:3 | {a5}g5:2 f5:1 e5:1 d5:3 | e5:1> d5:1 c#5:1 d5:1 e5:2 f5:1 | d5:4m r:3 |
        bb4:2 c#5:2 d5:3> | e5:2 d5:1 c#5:1 d5:1> c#5:1 bb4:1 | a4:1 bb4:1 c#5:1 bb4:1 a4:1> g4:1 a4:1 | {a4}g4:4 r:3 |'''
B2 = '''g5:4s bb5:3 | {c#6}bb5:2 a5:1 g5:1 a5:3 | bb5:1> a5:1 g5:1 a5:1 g5:1> f5:1 e5:1 | d5:4 e5:1 f5:1 g5:1 |
        a5:2> g5:1 f5:1 e5:2 f5:1 | g5:1 f5:1 e5:1 d5:1 c#5:3> | d5:1 e5:1 f5:1 e5:1 d5:1> c#5:1 bb4:1 | {bb4}a4:4 r:3 |'''
B_ABOVE = 'd6:7 | c#6:4 bb5:3 | a5:7 | r:4 a5:1 bb5:1 c#6:1 | d6:7 | c#6:7 | e6:4 c#6:3 | d6:4 r:3 |'
CALL = '''d4:7 a4:14 bb4:4 a4:3 g#4:2 a4:12 r:7  c5:7 bb4:4 a4:3 a4:4 g4:3 f#4:14 a4:7 {bb4}d5:14 c5:4 bb4:3'''
RUNS = ['r:4 a5:1 bb5:1 c6:1', 'd6:.5 c6:.5 bb5:.5 a5:.5 bb5:.5 a5:.5 g5:.5 f#5:.5 g5:1 f#5:1 eb5:1',
        'r:4 f#5:1 g5:1 a5:1', 'bb5:.5 a5:.5 g5:.5 f#5:.5 g5:.5 f#5:.5 eb5:.5 d5:.5 eb5:1 f#5:1 g5:1',
        'r:4 a5:1 g#5:1 a5:1', 'bb5:.5 a5:.5 bb5:.5 c6:.5 d6:1 c6:1 bb5:1 a5:1 g5:1',
        'f#5:.5 g5:.5 a5:.5 g5:.5 f#5:1 eb5:1 f#5:1 eb5:1 d5:1', 'd5:2> d5:2> d5:3>']

HA1, HA2 = 'D D Gm D D Cm D D', 'D D Gm D Gm Gm Cm D'
HB1, HB2 = 'Gm Gm A D5 Gm A A Gm', 'Gm Gm C Dm F A Gm D'
UP = dict(D='G', Gm='Cm', Cm='Fm')
HARMONY = chords(' '.join(f'{c}:7' for c in ' '.join([
    'D D D D D Cm D D', HA1, HA2, HB1, HB2, 'D D D D',
    'D5 D5 D5 Gm D5 D5 D5 Cm', 'Gm D D D5 D5 Gm Gm D',
    ' '.join(UP[c] for c in (HA1 + ' ' + HA2).split()), 'D Gm D Cm D Gm D D', HB1, HB2, HA1, 'D Cm D D']).split()), BARS * BAR)

# drum rows, one character a step; o big drum, z its cymbal, d t k goblet drum, x shaker
BASIC = ["O...o../T.t'.T.t'/x.x.x.x", "O...o.o'/T.t'.T.t'/x.x.x.x", "O...o../T.t't'T.k/x.x.x.x", "O.o'.o../T.t'.Tkt/x.x.xxx"]
FULL = ["O.t.O.t/D.tkD.t/z.z.z.z", "O.t.O.o/D.tkDkt/z.z.z.z", "O.t.O.t/D.tkD.k/z.z.z.z", "O.o.Ot't/DktkDtk/z.z.zzz"]
DARK = ["O....../..t'k'..t'/x'.x'.x'.x'", "....o../..t'k'.k't'/x'.x'.x'.x'"]
BLOWS = ["O.O.O../Z.Z.Z..", "O...../d.k.D.t/x.x.x.x"]
ALONE = ["O..oO../D.tkD.t", "O..oO.o/DktkD.t", "O..oO../D.t.Dkk", "O.o.Ooo/DtktDDD"]


def make():
    tempo = play.Tempo(386, BARS * BAR, [(i * 56, i * 56 + 56, .012) for i in range(14)] + [(420, 770, .08)], drift=.004, seed=2,
                       lilt=((0, 2, 4, 7), (0, 1.97, 3.94, 7)))
    at = lambda bar: (bar - 1) * BAR
    tune = lambda text, bar, v=.7, up=0: melody(text, at(bar), v, None, BAR, up)
    swing = lambda notes: play.metre(notes, (2, 2, 3))

    fiddle = (tune(A1, 9) + tune(A2, 17, .74) + tune(B_ABOVE, 25, .35) + tune(B2, 33, .74) +
              tune(A1, 61, .74, -7)[:15] + tune(A2, 69, .78, -7) + tune(B1, 85, .76) + tune(B2, 93, .78) + tune(A1, 101, .74))
    for i, text in enumerate(RUNS):
        fiddle += melody(text, at(77 + i), .74, BAR)
    reed = (under(tune(A2, 17, .5), HIJAZ) + tune(B1, 25, .7) + under(tune(B2, 33, .48), MINOR) +
            tune(A1, 61, .7, -7)[15:] + under(tune(A2, 69, .52, -7), {(p + 5) % 12 for p in HIJAZ}) +
            under(tune(B1, 85, .52), MINOR) + under(tune(B2, 93, .52), MINOR) + under(tune(A1, 101, .45), HIJAZ))
    fiddle = play.ornament(play.perform(swing(fiddle), tempo, .006, -.004, .05, .97, 31), .045, 32, bow=True)
    reed = play.ornament(play.perform(swing(reed), tempo, .007, .006, .05, .95, 33), .045, 34)

    call = play.arch(melody(CALL, at(45), .75, 16 * BAR), at(45), at(61), .7)
    horns = play.perform(call, tempo, .012, 0, .04, 1., 35)
    choir = play.perform(shift(call, 0, -12, .8) + shift(call, 0, 0, .6), tempo, .03, .02, .04, 1., 36)

    band = lead(HARMONY, [(38, 50), (53, 64), (57, 69), (60, 74)])
    calm = lambda h: at(45) <= h[0] < at(61)
    bass, contra, cim = [], [], []
    both = list(zip(HARMONY, band))
    for k, (h, v) in enumerate(both):
        bar = k + 1
        if bar in (1, 2, 3, 4, 41, 42, 43, 44):
            continue
        root, fifth = v[0], v[0] + 7 if v[0] < 43 else v[0] - 5
        if calm(h):
            bass += strokes(h[0], root, '0,7,.8')
        elif 77 <= bar < 84:
            bass += strokes(h[0], root, '0,1.5,.9 2,1.5,.9 4,2,.9' if bar % 2 else '0,3,.7 4,3,.6')
        else:
            bass += strokes(h[0], root, '0,1.6,.9') + strokes(h[0], fifth if k % 4 != 3 else root, '4,1.8,.75' if k % 2 else '4,2.5,.75')
            if k % 4 == 1:
                bass += strokes(h[0], fifth, '2,1.2,.6')
            if bar > 8:
                for b, w in ((1, .55), (3, .6), (5, .5), (6, .62)):
                    if not (b == 5 and k % 2):
                        contra += [n for p in v[1:] for n in strokes(h[0], p, f'{b},.4,{w}')]
    moving = [(h, v) for k, (h, v) in enumerate(both) if k + 1 > 4 and not 41 <= k + 1 <= 44 and not calm(h) and not 77 <= k + 1 < 84]
    TZ = ['0,0,1 1,3,.6 2,1,.8 3,3,.6 4,2,.95 5,3,.6 6,1,.65', '0,0,1 1,2,.6 2,3,.8 3,2,.55 4,1,.95 5,2,.6 6,3,.7',
          '0,0,1 1,3,.6 2,2,.8 2.5,3,.5 3,2,.6 4,1,.95 5,3,.6 6,2,.65']
    cim = play.figure([h for h, _ in moving], [v for _, v in moving], TZ, .5, 41, .08)
    sweep = [(h, v) for h, v in both if calm(h)]
    cim += play.figure([h for h, _ in sweep], [v for _, v in sweep], ['0,0,1 1,1,.5 2,2,.55 3,3,.6', '4,3,.5 5,2,.45 6,1,.45', '0,0,1'], .42, 42)
    bass = play.perform(bass, tempo, .005, -.004, .05, .95, 43)
    contra = play.perform(contra, tempo, .007, .004, .08, .9, 44)
    cim = play.strum(play.perform(cim, tempo, .006, 0, .09, .9, 45), .008, 46)
    low = lines([h for h, _ in sweep], [v for _, v in sweep], longest=14, suspend=0)
    trem = [n for i, l in enumerate(low) for n in play.perform(l, tempo, .02, 0, .05, 1.02, 47 + i)]

    B = lambda rows, bar, n, loud=1., seed=1: voices.beat(rows, at(bar), n, 1, tempo, BAR, .004, seed, loud)
    hits = (B(ALONE, 1, 4, .8, 1) + B(BASIC, 5, 4, .85, 2) + B(BASIC, 9, 8, .9, 3) + B(BASIC, 17, 8, .95, 4) +
            B(BASIC, 25, 8, .85, 5) + B(FULL, 33, 8, .9, 6) + B(ALONE, 41, 4, 1, 7) + B(DARK, 45, 8, .8, 8) +
            B(DARK[:1] + BASIC[:1], 53, 8, .85, 9) + B(FULL, 61, 16, .92, 10) + B(BLOWS, 77, 7, 1, 11) + B(BLOWS[:1], 84, 1, 1, 12) +
            B(FULL, 85, 16, 1, 13) + B(BASIC, 101, 8, .95, 14) + B(BASIC, 109, 4, .8, 15))
    for bar in (9, 25, 45, 61, 85, 101):
        hits.append((tempo(at(bar)), 'c', .6))
    small = [h for h in hits if h[1] in 'xzc']
    big, hands = [h for h in hits if h[1] == 'o'], [h for h in hits if h[1] in 'dtk']

    L = tempo.length
    desk = mix.Desk(L, mix.room(1.3, 10, .55, .015))
    desk.add('fiddle', voices.sing(fiddle, L, 'fiddle', seed=3), 0, -.2, .18, low=200)
    desk.add('reed', voices.sing(reed, L, 'reed', seed=4), -2, .25, .22, low=180, high=9000)
    desk.add('horns', voices.sampled('frenchhorn', horns, L, (.7, 1, .8)), -1.5, -.1, .5)
    desk.add('choir', voices.sampled('choir', choir, L, (.6, 1, .7)), -5, .1, .7, low=150)
    desk.add('trem', voices.sampled('trem', trem, L, (.6, 1, .8)), -6, .0, .45, low=60)
    desk.add('bass', voices.sampled('acoustic', bass, L), -5, .05, .12, .5, low=45, high=3000, dips=[(75, -3, 1)])
    desk.add('contra', voices.sampled('accordion', contra, L), -9, .45, .25, low=220, dips=[(1500, -3, 1.5)])
    desk.add('cimbalom', voices.cimbalom(cim, L, ring=.25), -6, -.5, .2, .8, low=120)
    desk.add('drum', voices.drums(big, L), -4, 0, .2, low=48, dips=[(68, -5, .8)])
    desk.add('hands', voices.drums(hands, L, 3), -4, -.15, .2, low=110)
    desk.add('cymbals', voices.drums(small, L, 2), -9, .3, .25, low=2500, high=11000)
    score = dict(fiddle=fiddle, reed=reed, horns=horns, bass=bass, contra=contra, cimbalom=cim, trem=trem)
    return desk, score, ['fiddle']
