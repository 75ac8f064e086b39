"""Pictures that hang in the other world: advertisements, shop signs, a maker's marks; and the forts' flag. /usr/bin/python3 posters.py [name ...]

What the village weaves in wool these draw in light: a picture is a chart of stitches, each one a small cross."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + '/../lib']
import numpy as np
from PIL import Image, ImageDraw, ImageFilter, ImageFont
from land import ASSETS, ROOT
from land.palette import C, linear, screen

CYAN, VIOLET, RED, AMBER, WHITE, INK = '#2de2ff', '#a04bff', '#ff2f45', '#ffb02e', '#fff4ea', '#0b0618'
CELL, FINE = 6, 8                                                           # pixels of a stitch; how much finer its chart is drawn


def rgb(c):
    return np.array([int(c[i:i + 2], 16) for i in (1, 3, 5)], float) if isinstance(c, str) else np.asarray(c, float)


def blend(a, b, t):
    return tuple((rgb(a) * (1 - t) + rgb(b) * t).astype(int))


class Chart:
    """Stitches, w x h. Places are counted in stitches from the upper left."""

    def __init__(s, w, h, top=INK, low=INK):
        s.w, s.h = w, h
        s.ground = np.linspace(0, 1, h)[:, None, None] * (rgb(low) - rgb(top)) + rgb(top) + np.zeros((h, w, 3))
        s.im = Image.new('RGBA', (w * FINE, h * FINE), (0, 0, 0, 0))
        s.d = ImageDraw.Draw(s.im)

    def poly(s, points, c):
        s.d.polygon([(x * FINE, y * FINE) for x, y in points], fill=(*map(int, rgb(c)), 255))

    def disc(s, x, y, r, c, ry=None):
        ry = ry or r
        s.d.ellipse([(x - r) * FINE, (y - ry) * FINE, (x + r) * FINE, (y + ry) * FINE], fill=(*map(int, rgb(c)), 255))

    def line(s, points, wide, c):
        p = [(x * FINE, y * FINE) for x, y in points]
        s.d.line(p, fill=(*map(int, rgb(c)), 255), width=int(wide * FINE), joint='curve')
        for x, y in (p[0], p[-1]):
            r = wide * FINE / 2
            s.d.ellipse([x - r, y - r, x + r, y + r], fill=(*map(int, rgb(c)), 255))

    def romb(s, x, y, r, c, ry=None):
        ry = ry or r
        s.poly([(x - r, y), (x, y - ry), (x + r, y), (x, y + ry)], c)

    def hem(s, y, c, heart=INK):
        """The border that all of them share: diamonds between two lines."""
        s.line([(-2, y - 3.5), (s.w + 2, y - 3.5)], 1, c); s.line([(-2, y + 3.5), (s.w + 2, y + 3.5)], 1, c)
        n = round(s.w / 8)
        for i in range(n):
            x = (i + .5) * s.w / n
            s.romb(x, y, 3.4, c, 2.5); s.romb(x, y, 1.5, heart, 1.0); s.romb(x + s.w / n / 2, y, .8, c)

    def sewn(s, glow=.55):
        """The finished cloth as an array of screen values."""
        small = np.asarray(s.im.resize((s.w, s.h), Image.BOX), float)
        on = small[..., 3:] / 255 > .5
        whole = np.where(on, small[..., :3] / np.maximum(small[..., 3:] / 255, .01), s.ground)
        k = np.arange(CELL) - (CELL - 1) / 2
        cross = np.clip(1.7 - np.minimum(abs(k[:, None] - k), abs(k[:, None] + k)), 0, 1)
        edge = np.clip(2.95 - np.maximum(abs(k[:, None]), abs(k)), .25, 1)
        tile = np.tile(cross * edge, (s.h, s.w))[..., None]
        big = lambda a: np.repeat(np.repeat(a, CELL, 0), CELL, 1)
        lit = big(np.where(on, whole, 0) * 1.0)
        cloth = big(s.ground) * (.82 + .30 * tile) * (1 - big(on * 1.0)) + lit * (.50 + .62 * tile)
        halo = np.asarray(Image.fromarray(np.clip(lit, 0, 255).astype(np.uint8)).filter(ImageFilter.GaussianBlur(11)), float)
        return np.clip(cloth + halo * glow * (1 - .6 * big(on * 1.0)), 0, 255)


def words(picture, text, y, size, colour, face='Cinzel', x=None, spread=0, strong=0):
    """Letters like a tube of light: white inside, their colour round them. y: their middle."""
    h, w = picture.shape[:2]
    font = ImageFont.truetype(f'{ROOT}/ui/fonts/{face}.ttf', size)
    long = sum(font.getlength(c) + spread for c in text) - spread
    im = Image.new('L', (w, h), 0)
    d, at = ImageDraw.Draw(im), (w - long) / 2 if x is None else x
    for c in text:
        d.text((at, y), c, fill=255, font=font, anchor='lm', stroke_width=strong)
        at += font.getlength(c) + spread
    a = np.asarray(im, float)[..., None] / 255
    near, far = (np.asarray(im.filter(ImageFilter.GaussianBlur(r)), float)[..., None] / 255 for r in (size * .05, size * .28))
    dark = np.clip(far * 1.9, 0, .72)
    out = picture * (1 - dark) + rgb(colour) * np.clip(near * .9 + far * .55, 0, 1)
    return np.clip(out * (1 - a) + (rgb(colour) * .30 + 255 * .70) * a, 0, 255)


def save(name, picture, quality=78):
    path = f'{ASSETS}/{name}'
    os.makedirs(os.path.dirname(path), exist_ok=True)
    im = Image.fromarray(np.clip(picture + .5, 0, 255).astype(np.uint8))
    im.save(path, **(dict(quality=quality, optimize=True) if name.endswith('.jpg') else dict(optimize=True)))
    print(name, im.size, os.path.getsize(path))


# ------------------------------------------------------------------------------------------------- advertisements

def drink():
    """Elder flowers in a bottle, as cold as light."""
    c = Chart(64, 102, '#5a0f4c', '#12062e')
    for x, y, r in ((13, 36, 8), (51, 32, 9), (53, 64, 7), (11, 68, 7.5)):                              # umbels
        c.line([(x, y + r * .6), (32, y + 20)], .9, '#2f8f5a')
        for i in range(19):
            a, q = i * 2.4, r * (i / 19) ** .5
            c.disc(x + np.cos(a) * q, y + np.sin(a) * q * .7, 1.25, WHITE if i % 3 else '#ffe08a')
    c.poly([(27, 25), (37, 25), (37, 35), (44, 43), (44, 82), (20, 82), (20, 43), (27, 35)], '#5ff0d2')
    c.poly([(28.5, 26), (31, 26), (31, 36), (24, 44), (24, 80), (22, 80), (22, 43.5), (28.5, 35)], '#d8fff2')
    c.poly([(26, 22), (38, 22), (38, 26), (26, 26)], RED)
    c.poly([(20, 50), (44, 50), (44, 70), (20, 70)], WHITE)
    for i in range(8):
        a = i * np.pi / 4
        c.romb(32 + np.sin(a) * 5.4, 60 - np.cos(a) * 5.4, 2.3, RED if i % 2 else VIOLET)
    c.romb(32, 60, 2.2, AMBER)
    c.hem(6, CYAN, '#5a0f4c'); c.hem(96, CYAN, '#12062e')
    p = words(c.sewn(), 'SOCATĂ', 86, 64, '#ff5fc0', strong=1)
    return words(p, 'rece ca lumina', 532, 35, CYAN, 'Inter-SemiBold')


def girl():
    """A blouse out of light. One sees her from behind: what is sold is what she wears."""
    c = Chart(64, 102, '#07223f', '#2b0734')
    c.disc(32, 34, 17, '#123d66'); c.disc(32, 34, 14.5, '#0b2a4c')
    c.poly([(4, 83), (8, 62), (19, 51), (45, 51), (56, 62), (60, 83)], WHITE)                          # sleeves and back
    c.poly([(27, 42), (37, 42), (38, 54), (26, 54)], '#f0b08c')
    c.disc(32, 34, 9.6, '#3a1a24', 11); c.disc(32, 30, 10, '#4b2230', 8)
    for i in range(8):                                                                                  # her plait
        c.romb(32 + (-1) ** i * .9, 44 + 4.1 * i, 3.3, '#4b2230' if i % 2 else '#6a3344', 3.0)
    c.romb(32, 80, 3.2, RED, 3.2)
    c.line([(23, 26), (41, 26)], 2.4, RED)
    for i in range(5):
        c.romb(24.5 + 3.75 * i, 26, 1.3, AMBER)
    for s in (-1, 1):                                                                                   # the shoulders' field, then slanting rows
        for k in range(3):
            for i in range(4):
                c.romb(32 + s * (14.2 + 3.5 * i), 57 + 4.4 * k + 1.6 * i, 1.9, (RED, CYAN, VIOLET)[k])
        for i in range(5):
            c.romb(32 + s * (11 + .5 * i), 62 + 4 * i, 1.6, RED if i % 2 else CYAN)
            c.line([(32 + s * (24 + .55 * i), 70 + 2.3 * i), (32 + s * (17 + .6 * i), 72 + 2.3 * i)], .9, RED if i % 3 else INK)
    c.hem(6, RED, '#07223f'); c.hem(96, RED, '#2b0734')
    p = words(c.sewn(), 'IA TA', 84, 66, CYAN, strong=1)
    return words(p, 'din lumină', 527, 38, '#ff6a78', 'Inter-SemiBold')


def corp():
    """Whoever made all this remembers you."""
    c = Chart(104, 65, '#04101f', '#0a1c3a')
    for i, r in enumerate((18, 14.5, 11, 7.5)):                                                       # diamonds within each other, each open at another corner
        a = [(51 - r * 1.5, 25), (51, 25 - r), (51 + r * 1.5, 25), (51, 25 + r)]
        a = a[i % 4:] + a[:i % 4]
        c.line(a + [tuple(np.add(a[3], (np.subtract(a[0], a[3])) * .62))], 1.5, CYAN if i % 2 == 0 else '#7fb8ff')
    c.romb(51, 25, 4.6, WHITE, 3.4); c.romb(51, 25, 1.7, '#04101f', 1.3)
    for s in (-1, 1):
        for i in range(6):
            c.romb(51 + s * (32 + 3.2 * i), 25, 1.5 - .15 * i, '#7fb8ff')
    c.hem(60, CYAN, '#0a1c3a')
    p = words(c.sewn(), 'VOSTREL', 274, 58, CYAN, spread=10, strong=1)
    return words(p, 'noi ținem minte', 317, 25, '#9fd0ff', 'Inter-SemiBold')


def noodle():
    """Open all night."""
    c = Chart(64, 102, '#6d0d10', '#18040f')
    for i, x in enumerate((16, 27, 38, 49)):                                                            # steam, as zigzag
        c.line([(x + 2.6 * (-1) ** k, 50 - 3.6 * k) for k in range(6)], 1.3, blend('#ff9d8c', '#6d0d10', .25 + .1 * (i % 2)))
    c.line([(36, 55), (58, 25)], 1.9, WHITE); c.line([(31, 55), (52, 22)], 1.9, WHITE)
    for i in range(5):
        c.line([(30 + 2.6 * i, 40 - .3 * i), (28 + 2.4 * i, 48), (31 + 2.2 * i, 56)], 1.4, '#ffdf8a')
    c.disc(32, 57, 25, '#ffcf6a', 5)
    for i in range(9):
        c.line([(11 + 4.6 * i, 57), (15 + 4.6 * i, 54.5), (19 + 4.6 * i, 57)], 1.1, '#fff0b8' if i % 2 else '#e89a3a')
    c.disc(20, 55, 5, WHITE, 3.4); c.disc(20, 55, 2.5, '#ff9a2a', 1.8)
    c.poly([(6, 58), (58, 58), (54, 70), (46, 79), (41, 81), (23, 81), (18, 79), (10, 70)], WHITE)
    for i in range(7):
        c.romb(12.5 + 6.5 * i, 65.5, 2.9, RED if i % 2 else '#2b6fd0', 3.1)
    c.line([(8, 60.5), (56, 60.5)], 1, RED); c.line([(13, 71), (51, 71)], 1, RED)
    c.poly([(24, 81), (40, 81), (38, 85), (26, 85)], '#e8c9b0')
    c.hem(6, AMBER, '#6d0d10'); c.hem(96, AMBER, '#18040f')
    p = words(c.sewn(), 'TĂIȚEI', 88, 66, AMBER, strong=1)
    return words(p, 'non-stop', 538, 44, '#ff6a50', 'Inter-SemiBold')


def implant():
    """New eyes while you wait."""
    c = Chart(104, 65, '#03282b', '#0e0524')
    for i in range(13):                                                                                 # lashes like the rays of a carved sun
        a = np.radians(-66 + 11 * i)
        c.poly([(51 + np.sin(a - .05) * 27, 30 - np.cos(a - .05) * 17), (51 + np.sin(a) * 39, 31 - np.cos(a) * 27), (51 + np.sin(a + .05) * 27, 30 - np.cos(a + .05) * 17)], CYAN if i % 2 else VIOLET)
    t = np.linspace(0, np.pi, 25)
    c.poly([*zip(51 - np.cos(t) * 33, 29 - np.sin(t) * 14.5), *zip(51 + np.cos(t) * 33, 29 + np.sin(t) * 12)], WHITE)
    c.disc(51, 28, 12.4, '#3a1590', 12.2)
    for i in range(12):
        a = i * np.pi / 6
        c.romb(51 + np.sin(a) * 8.6, 28 + np.cos(a) * 8.6, 2.3, CYAN if i % 2 else '#b58cff')
    c.romb(51, 28, 5.8, '#05030f'); c.romb(53.5, 25, 1.7, WHITE)
    c.hem(60, VIOLET, '#0e0524')
    p = words(c.sewn(), 'OCHI NOI', 278, 54, VIOLET, spread=4, strong=1)
    return words(p, 'în nouă minute', 317, 25, CYAN, 'Inter-SemiBold')


def koi():
    """An inn's sign."""
    c = Chart(64, 102, '#032347', '#040818')
    for k in range(5):
        for i in range(9):
            x, y = 4 + 7.6 * i + 3.8 * (k % 2), 27 + 13.5 * k
            c.line([(x - 3, y + 1.5), (x, y - 1), (x + 3, y + 1.5)], .9, '#0f5a86')
    t = np.linspace(0, 1, 60)                                                                           # its back is a bow
    x, y = 25 + 15 * np.sin(t * 3.6 + .1), 26 + 47 * t
    wide = 11.5 * np.sin(np.pi * np.clip(t * .92 + .09, 0, 1)) ** .8
    n = np.c_[np.gradient(y), -np.gradient(x)]; n /= np.linalg.norm(n, axis=1, keepdims=True)
    for s, i in ((1, 20), (-1, 24)):                                                                    # fins
        c.poly([(x[i] + s * n[i, 0] * wide[i] * .8, y[i]), (x[i] + s * n[i, 0] * (wide[i] + 9), y[i] + 9), (x[i + 9] + s * n[i + 9, 0] * wide[i + 9] * .7, y[i + 9])], '#ff7a2e')
    c.poly([(x[54], y[54]), (x[-1] - 11, 83), (x[-1] - 2, 79), (x[-1] + 10, 83)], '#ff7a2e')
    c.poly([*zip(x + n[:, 0] * wide, y + n[:, 1] * wide), *zip((x - n[:, 0] * wide)[::-1], (y - n[:, 1] * wide)[::-1])], AMBER)
    for i in range(13, 54, 5):                                                                          # scales
        for k in np.arange(-2, 3):
            q = k * .36 * wide[i]
            if abs(k) * .36 < .95:
                c.romb(x[i] + n[i, 0] * q, y[i] + n[i, 1] * q + 1.2 * (k % 2), 1.9, ('#ff3b2e', '#fff0c8', '#ff8a2a')[(i // 5 + k) % 3], 2.1)
    c.poly([*zip((x + n[:, 0] * wide)[:12], (y + n[:, 1] * wide)[:12]), *zip((x - n[:, 0] * wide)[:12][::-1], (y - n[:, 1] * wide)[:12][::-1])], WHITE)
    for s in (-1, 1):
        c.disc(x[6] + s * 4.3, y[6] + .5, 1.4, INK)
        c.line([(x[1] + s * 2, y[1]), (x[1] + s * 8, y[1] - 3.4)], .8, AMBER)
    c.hem(6, AMBER, '#032347'); c.hem(96, AMBER, '#040818')
    p = words(c.sewn(), 'CRAPUL', 88, 60, AMBER, strong=1)
    return words(p, 'DE AUR', 536, 56, AMBER, strong=1)


# ------------------------------------------------------------------------------------------------- the rest of the city

def signs():
    """Blades that stand out over the shops' doors, side by side: each word from above to below."""
    def blade(text, colour, hue):
        c = Chart(16, 80, '#0b0618', '#160a2a')
        for y in (3, 77):
            c.romb(8, y, 2.4, colour); c.romb(8, y, .9, INK)
        c.line([(1, 1), (1, 79)], .8, hue); c.line([(15, 1), (15, 79)], .8, hue)
        p = c.sewn(.3)
        step = min(62, 400 / len(text))
        for i, letter in enumerate(text):
            p = words(p, letter, 240 + (i - (len(text) - 1) / 2) * step, int(min(58, step * .98)), colour, strong=1)
        return p
    return np.concatenate([blade(*b) for b in (('CEAI', AMBER, RED), ('CIPURI', CYAN, VIOLET), ('AMANET', RED, AMBER), ('VISE', '#ff5fc0', CYAN), ('SUPĂ', AMBER, RED),
                                               ('NON-STOP', '#7dffb0', CYAN), ('FARMACIE', '#7dffb0', '#7dffb0'), ('TERMINAL', VIOLET, VIOLET))], 1)


# ------------------------------------------------------------------------------------------------- District 77

def mark(size, colour=255, over=4):
    """The maker's mark: V77 in a ring of diamonds. Its cover, 0 to 1."""
    n = size * over
    im = Image.new('L', (n, n), 0)
    d, r = ImageDraw.Draw(im), n / 2
    at = lambda p: [(r + x * r, r + y * r) for x, y in p]
    for q, w in ((.985, .022), (.70, .016)):
        d.ellipse([r - q * r, r - q * r, r + q * r, r + q * r], outline=colour, width=int(w * r))
    for i in range(24):
        a = i * np.pi / 12
        s, c = np.sin(a), np.cos(a)
        romb = lambda u, v: at([(s * (.84 + p) + c * q, -c * (.84 + p) + s * q) for p, q in ((-v, 0), (0, u), (v, 0), (0, -u))])
        d.polygon(romb(.082, .098), fill=colour)
        d.polygon(romb(.034, .042), fill=0)
    t = .105
    d.polygon(at([(-.56, -.29), (-.56 + t * 1.25, -.29), (-.315, .14), (-.20 + t * .02, -.29), (-.20 + t * 1.2, -.29), (-.27, .31), (-.36, .31)]), fill=colour)
    for x in (-.02, .30):
        d.polygon(at([(x, -.29), (x + .28, -.29), (x + .28, -.20), (x + .10, .31), (x - .025, .31), (x + .145, -.18), (x, -.18)]), fill=colour)
    d.polygon(at([(-.56, .40), (.56, .40), (.56, .435), (-.56, .435)]), fill=colour)
    return np.asarray(im.resize((size, size), Image.BOX), float)[..., None] / 255


def outline(on, fine, reach):
    """How far each point is from a form's outline, which so stays sharp from near: 0 to 1 over `reach` pixels to either side. `on` is so many times as fine."""
    from scipy.ndimage import distance_transform_edt as away
    if not on.any():
        return np.zeros((on.shape[0] // fine, on.shape[1] // fine))
    d = np.clip(.5 + (away(on) - away(~on)) / (2 * reach * fine), 0, 1) * 255
    return d.reshape(on.shape[0] // fine, fine, on.shape[1] // fine, fine).mean((1, 3))


def logo():
    return outline(mark(1536, over=1)[..., 0] > .5, 4, 4)


LETTERS = ''.join(map(chr, range(32, 127))) + 'ăâîșțĂÂÎȘȚ·█…'         # as the game counts them


def letters():
    """A sheet of 16 x 8 letters."""
    w, h, fine = 40, 80, 6                                                  # a cell's pixels
    font = ImageFont.truetype(f'{ROOT}/ui/fonts/DejaVuSansMono-Bold.ttf', round(w * fine / .602))
    sheet = np.zeros((8 * h, 16 * w))
    for i, letter in enumerate(LETTERS):
        im = Image.new('L', (w * fine, h * fine), 0)
        ImageDraw.Draw(im).text((w * fine / 2, h * fine * .74), letter, font=font, fill=255, anchor='ms')
        sheet[i // 16 * h:, i % 16 * w:][:h, :w] = outline(np.asarray(im) > 127, fine, 5)
    return sheet


def badge():
    """Grandfather Root's: a card on a clip, his face in stitches."""
    w, h, over = 192, 252, 4
    im = Image.new('L', (w * over, h * over), 0)
    d = ImageDraw.Draw(im)
    d.rounded_rectangle([3 * over, 14 * over, (w - 3) * over, (h - 3) * over], 14 * over, fill=255)
    d.rounded_rectangle([66 * over, 2 * over, 126 * over, 34 * over], 7 * over, fill=255)
    d.rounded_rectangle([80 * over, 18 * over, 112 * over, 26 * over], 4 * over, fill=0)
    cover = np.asarray(im.resize((w, h), Image.BOX), float)[..., None]
    c = Chart(32, 42, '#e9e2d2', '#d9d0bd')
    c.poly([(0, 0), (32, 0), (32, 10), (0, 10)], '#1a2233')
    c.poly([(5, 35), (8, 28), (24, 28), (27, 35)], '#3a4356')
    c.disc(16, 20, 5.6, '#c98f6a', 6.4); c.poly([(10, 21), (22, 21), (20, 30), (16, 32), (12, 30)], '#f4f2ee')       # a beard
    c.disc(16, 15, 6, '#f4f2ee', 2.6); c.line([(11.5, 19), (20.5, 19)], 1.2, '#20242c')
    p = c.sewn(0)
    p = p * (.88 + .12 * cover / 255)
    im = Image.fromarray(p.astype(np.uint8)); d = ImageDraw.Draw(im)
    font = lambda f, n: ImageFont.truetype(f'{ROOT}/ui/fonts/{f}.ttf', n)
    d.rectangle([0, 34, w, 62], fill=(26, 34, 51)); d.text((w / 2, 48), 'V77', font=font('Cinzel', 26), fill=(45, 226, 255), anchor='mm', stroke_width=1)
    d.rectangle([0, 212, w, h], fill=(26, 34, 51)); d.text((w / 2, 230), 'ROOT', font=font('DejaVuSansMono-Bold', 26), fill=(255, 184, 71), anchor='mm')
    return np.concatenate([np.asarray(im, float), cover], -1)


def card():
    """A memory card's face in greys: the game gives it the colour of its rank."""
    w, h = 428, 270
    im = Image.new('L', (w * 2, h * 2), 26)
    d = ImageDraw.Draw(im)
    box = lambda a, b, c, e, **k: d.rounded_rectangle([a * 2, b * 2, c * 2, e * 2], 10, **k)
    g = np.random.default_rng(7)
    for i in range(26):                                                     # traces that lead to the chip
        y = 30 + i * 8.4
        bend = 150 + 6 * abs(i - 13)
        d.line([(112 * 2, (135 + (i - 13) * 3.2) * 2), (bend * 2, (135 + (i - 13) * 3.2) * 2), ((bend + 44) * 2, y * 2), (g.integers(250, 400) * 2, y * 2)], fill=62 + 24 * (i % 3 == 0), width=3)
    box(38, 92, 116, 178, fill=200)
    for k in range(1, 4):
        d.line([(38 * 2, (92 + 21.5 * k) * 2), (116 * 2, (92 + 21.5 * k) * 2)], fill=70, width=4)
    d.line([(77 * 2, 184), (77 * 2, 356)], fill=70, width=4)
    for y in (17, 253):
        for i in range(25):
            x = 14 + (i + .5) * 16
            d.polygon([((x - 7) * 2, y * 2), (x * 2, (y - 7) * 2), ((x + 7) * 2, y * 2), (x * 2, (y + 7) * 2)], fill=215)
            d.polygon([((x - 2.6) * 2, y * 2), (x * 2, (y - 2.6) * 2), ((x + 2.6) * 2, y * 2), (x * 2, (y + 2.6) * 2)], fill=26)
        for s in (-1, 1):
            d.line([(14 * 2, (y + s * 10) * 2), ((w - 14) * 2, (y + s * 10) * 2)], fill=150, width=3)
    p = np.asarray(im.resize((w, h), Image.BOX), float)[..., None].repeat(3, 2)
    m = mark(150)
    on = p[60:210, 250:400]
    dark = np.asarray(Image.fromarray((m[..., 0] * 255).astype(np.uint8)).filter(ImageFilter.GaussianBlur(7)), float)[..., None] / 255
    p[60:210, 250:400] = (on * (1 - np.clip(dark * 2, 0, .9)) + 22 * np.clip(dark * 2, 0, .9)) * (1 - m) + 245 * m
    return p[..., 0]


# ------------------------------------------------------------------------------------------------- the forts

def flag():
    """Undyed linen; the game dyes it for whoever holds the fort. A tower under a star, between two firs."""
    c, dark = Chart(64, 91, '#e4dfd2', '#d4cdbd'), '#241d1c'
    c.hem(6.5, dark, '#e4dfd2'); c.hem(84, dark, '#d4cdbd')
    for s in (-1, 1):
        for k in range(4):
            c.poly([(32 + s * 20 - 6.5 + k, 66 - 7.5 * k), (32 + s * 20, 55 - 8 * k), (32 + s * 20 + 6.5 - k, 66 - 7.5 * k)], dark)
        c.line([(32 + s * 20, 64), (32 + s * 20, 70)], 1.6, dark)
    c.poly([(25, 70), (26.5, 47), (37.5, 47), (39, 70)], dark)
    c.poly([(22, 47), (22, 41), (42, 41), (42, 47)], dark)
    c.poly([(20.5, 41), (32, 26), (43.5, 41)], dark)
    c.poly([(29.6, 70), (29.6, 62), (32, 59.5), (34.4, 62), (34.4, 70)], '#d8d1c2')
    for x in (26, 32, 38):
        c.romb(x, 44, 1.5, '#dcd5c7')
    for i in range(8):
        a = i * np.pi / 4
        c.poly([(32 + np.sin(a) * 1.2, 18 - np.cos(a) * 1.2), (32 + np.sin(a - .3) * 4, 18 - np.cos(a - .3) * 4), (32 + np.sin(a) * 7, 18 - np.cos(a) * 7), (32 + np.sin(a + .3) * 4, 18 - np.cos(a + .3) * 4)], dark)
    return c.sewn(0)


PICTURES = {**{f'cyber/ads/ad_{f.__name__}.jpg': f for f in (drink, girl, corp, noodle, implant, koi)}, 'cyber/ads/signs.jpg': signs,
            'district77/v77_logo.png': logo, 'district77/v77_badge.png': badge, 'district77/letters.png': letters, 'district77/dec_card_face.png': card, 'outposts/flag.jpg': flag}

if __name__ == '__main__':
    for name, make in PICTURES.items():
        if not sys.argv[1:] or os.path.basename(name).split('.')[0] in sys.argv[1:]:
            save(name, make())
