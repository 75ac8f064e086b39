"""The sky by day, painted all round: blender -b --python heaven.py

A gradient with a warm foot, high thin wisps, and heaped clouds built of balls: each ball is lit by the sun from where it
stands, so every cloud of the sky agrees with the light on the ground. clouds.png keeps the same clouds without their
light, for a sky whose sun moves: red and green the way they bulge (right and up), blue how high in the cloud, alpha how
deep inside its edge (half: on it)."""
import functools
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
import bpy
import numpy as np
from scipy import ndimage
from land import ASSETS, SHEETS, picture, tex

W, H = 2048, 1024
SUN = np.array((.377, .742, -.554))                                        # the way to the game's sun; y up
TOP, MIDDLE, LOW, FOOT = (.085, .235, .60), (.22, .47, .86), (.62, .78, .90), (1.02, .86, .66)
WHITE, CREAM, SHADE, DEEP = (1.42, 1.36, 1.24), (1.16, 1.05, .95), (.52, .62, .80), (.34, .44, .64)

v, u = np.mgrid[0:H, 0:W]
up, way = (.5 - (v + .5) / H) * np.pi, ((u + .5) / W - .5) * 2 * np.pi      # radians above the horizon; from +z toward +x
look = np.stack([np.cos(up) * np.sin(way), np.sin(up), np.cos(up) * np.cos(way)], -1)
near = np.clip(look @ SUN, 0, 1)[..., None]
dice = np.random.default_rng(42)
shape = np.zeros((H // 2, W, 4)) + (.5, .5, .5, 0)                          # clouds.png


def blend(t, *colours):
    """Colours along 0..1, at even steps."""
    t = np.clip(t, 0, 1)[..., None] * (len(colours) - 1)
    return sum(np.asarray(c) * np.clip(1 - np.abs(t - i), 0, 1) for i, c in enumerate(colours))


def air():
    h = np.clip(np.sin(up), 0, 1)
    c = blend(1 - np.exp(-h * 2.6), LOW, MIDDLE, TOP)
    foot = np.exp(-h * 13)[..., None]
    c = c * (1 - foot * .85) + np.array(FOOT) * foot * .85
    return c + np.array((1.0, .82, .55)) * (near ** 6 * .10 + near ** 60 * .35 + near ** 700 * 1.2)


@functools.cache
def noise(seed, size, rough, stretch=1.0):
    return tex.noise(seed, size, rough, stretch)


def wisps(c):
    """Ice high up, combed by the wind, in a few loose fields."""
    at = look[..., (0, 2)] / (np.abs(look[..., 1:2]) + .30) * .16 @ np.array([(.8, .6), (-.6, .8)])
    n = lambda *a: ndimage.map_coordinates(noise(*a), [at[..., 1] * tex.N, at[..., 0] * tex.N], order=1, mode='grid-wrap')
    fields, threads = n(302, 4, .3), n(301, 14, .75, .22) + .5 * n(303, 30, .8, .3)
    a = tex.step(.35, 1.9, fields) * tex.step(-.6, 2.2, threads) * tex.step(.16, .50, np.sin(up)) * .50
    return c + (np.array((1.15, 1.15, 1.12)) - c) * a[..., None]


def heap(at, high, wide, tall, seed):
    """The balls of one cloud: (along, up, deep, radius) in radians round its foot. Large ones in the middle, smaller on them."""
    g, balls = np.random.default_rng(seed), []
    for i in range(int(5 + wide * 26)):
        x = g.uniform(-1, 1)
        r = wide * (.30 - .16 * abs(x)) * g.uniform(.75, 1.15)
        balls.append((x * wide * .8, r * .55 + tall * (1 - abs(x) ** 1.5) * g.uniform(0, .62), g.normal(0, .25) * r, r))
    for ring in (.46, .30):                                                # ever smaller ones bulge out of them
        for x, y, z, r in list(balls):
            for _ in range(4):
                a, q = g.uniform(-.5, np.pi + .5), r * g.uniform(ring * .8, ring * 1.25)
                balls.append((x + np.cos(a) * r * .80, max(y + np.sin(a) * r * .80, q * .35), z + g.uniform(-.2, .7) * r, q))
    return np.array(balls)


def cloud(c, at, high, wide, tall, seed, thick=1.0):
    """Paints one cloud over the picture. at, high: where its foot is, degrees; wide, tall: half its width and its height."""
    at, high, wide, tall = np.radians((at, high, wide, tall))
    m = wide * 1.35
    rows = np.arange(max(0, int((.5 - (high + tall * 1.5 + m) / np.pi) * H)), min(H // 2, int((.5 - (high - .03) / np.pi) * H) + 1))
    span = m / np.cos(high + tall * .6)                                    # degrees are narrower higher up
    cols = np.arange(int(((at - span) / 2 / np.pi + .5) * W), int(((at + span) / 2 / np.pi + .5) * W) + 1)
    on = np.ix_(rows, cols % W)
    y = up[on] - high
    x = ((cols + .5) / W - .5) * 2 * np.pi - at
    x = x[None] * np.cos(up[on])
    fuzz = lambda s, size: noise(s, size, .75)[(rows * 1)[:, None] % tex.N, (cols * 1)[None] % tex.N]
    x, y = x + .010 * wide * 2.5 * fuzz(311, 26) , y + .010 * wide * 2.5 * fuzz(312, 26)
    front, normal = np.full(x.shape, -9.0), np.zeros((*x.shape, 3))
    cover, deep = np.zeros(x.shape), np.full(x.shape, -9.0)
    for bx, by, bz, r in heap(at, high, wide, tall, seed):
        dx, dy = (x - bx) / r, (y - by) / r
        d2 = dx * dx + dy * dy
        cover = np.maximum(cover, np.clip((1.06 - np.sqrt(d2)) * r / (.0045 + .05 * wide * .3), 0, 1))
        deep = np.maximum(deep, (1 - np.sqrt(d2)) * r)
        rise = np.sqrt(np.clip(1 - d2, 0, 1))
        far = bz + rise * r
        win = (d2 < 1) & (far > front)
        front = np.where(win, far, front)
        normal[win] = np.stack([dx, dy, rise], -1)[win]
    soft = lambda a, s: ndimage.gaussian_filter(a, s)
    px = wide / np.pi * H
    w = soft((front > -9) * 1.0, px * .020) + 1e-3
    n = np.stack([soft(normal[..., k], px * .020) / w for k in range(3)], -1)
    n = .7 * n + .3 * np.stack([soft(normal[..., k], px * .10) / (soft((front > -9) * 1.0, px * .10) + 1e-3) for k in range(3)], -1)
    inside = np.minimum(deep, (y - .012 - .02 * wide) * .6) / (.012 + .05 * wide) * .5 + .5       # soft, cut sharp where it is drawn
    old, m = shape[on], tex.step(.25, .5, inside)[..., None] * thick
    shape[on] = np.concatenate([old[..., :3] * (1 - m) + np.stack([n[..., 0] * .5 + .5, n[..., 1] * .5 + .5, np.clip(y / (tall + wide * .3), 0, 1)], -1) * m,
                                np.maximum(old[..., 3:], np.clip(inside, 0, 1)[..., None] * (.8 + .2 * thick))], -1)
    side = np.arctan2(SUN[0], SUN[2]) - at
    flat = np.hypot(SUN[0], SUN[2])
    light = n @ np.array((np.sin(side) * flat, SUN[1], -np.cos(side) * flat * .6))
    high_up = np.clip(y / (tall + wide * .3), 0, 1)
    t = .33 + .56 * light + .24 * high_up - .24 * np.exp(-np.clip(y, 0, 9) / (wide * .10))
    body = blend(t, DEEP, SHADE, CREAM, WHITE)
    through = near[on] ** 5
    edge = np.clip(1 - cover * 1.0, 0, 1)[..., None]
    body = body + np.array((1.0, .85, .6)) * through * (.15 + .5 * edge)
    haze = np.exp(-np.clip(np.sin(up[on]), 0, 1) * 8)[..., None] * .80     # what stands low stands far
    body = body * (1 - haze) + c[on] * haze
    a = (tex.step(0, 1, cover) * tex.step(-.004, .03 + wide * .06, y + .01 * fuzz(313, 12) * wide * 3) * thick)[..., None]
    c[on] = c[on] * (1 - a) + body * a


def paint():
    c = wisps(air())
    for i in range(46):                                                    # far ones stand in rows above the mountains
        cloud(c, dice.uniform(-180, 180), dice.uniform(3, 10), dice.uniform(3, 8), dice.uniform(.8, 2.4), 400 + i, .85)
    for i, (at, high, wide, tall) in enumerate(((-165, 14, 21, 12), (-118, 22, 14, 7), (-72, 13, 27, 17), (-26, 25, 13, 6), (10, 15, 23, 14), (50, 26, 15, 7),
                                                (90, 14, 26, 16), (133, 23, 15, 8), (-142, 38, 14, 6), (-100, 50, 11, 4.5), (-50, 44, 17, 7.5), (-8, 52, 10, 4),
                                                (30, 43, 14, 6), (72, 51, 12, 5), (108, 42, 16, 7), (150, 50, 11, 4.5), (176, 36, 13, 5.5))):  # these look over the mountains
        cloud(c, at, high, wide, tall, 500 + i)
    c = np.where(up[..., None] < 0, np.array(FOOT) * .42 + np.zeros_like(c), c)     # under the land: one quiet colour
    return np.maximum(c, 0)


if __name__ == '__main__':
    c = paint()
    picture.Image.fromarray((np.clip(shape, 0, 1) * 63 + .5).astype(np.uint8) * 4).save(ASSETS + '/world/clouds.png', optimize=True)
    print('clouds.png', os.path.getsize(ASSETS + '/world/clouds.png') // 1024, 'KB')
    picture.save(f'{SHEETS}/sky.png', picture.tone(c[:H // 2 + 20], .8, 1.25))
