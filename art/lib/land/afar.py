"""Pictures of a tree from all sides, for where it is no more than a picture: its colours without any light, with holes, and
which way each spot faces (in the tree's own axes, as the game has them), so that the game lights the picture like the tree."""
import os
import numpy as np
from PIL import Image
from scipy import ndimage
from . import ASSETS
from .material import MATERIALS
from .model import shown
from .palette import linear_light, screen
from .shape import mesh

SIDES, COLUMNS, SIZE, OVER = 8, 4, (128, 256), 3                           # how many, how many in a row, pixels of each, finer while drawn


def twig(name, smaller=4):
    """A twig's picture, small as it will be seen: colour times alpha, and alpha."""
    a = np.asarray(Image.open(f'{ASSETS}/world/{name}').convert('RGBA'), float) / 255
    a = np.concatenate([linear_light(a[..., :3]) * a[..., 3:], a[..., 3:]], -1)
    h, w = (n // smaller for n in a.shape[:2])
    return a.reshape(h, smaller, w, smaller, 4).mean((1, 3))


def side(part, colour, twigs, half, lo, hi):
    """What one sees from -y without perspective: colour, facing, alpha."""
    W, H = SIZE[0] * OVER, SIZE[1] * OVER
    at = np.c_[(part.co[:, 0] + half) / (2 * half) * W, (hi - part.co[:, 2]) / (hi - lo) * H, part.co[:, 1]]
    near, rgb, face, full = np.full((H, W), 1e9), np.zeros((H, W, 3)), np.zeros((H, W, 3)), np.zeros((H, W))
    first = np.cumsum(part.n) - part.n
    for f, n, m in zip(first, part.n, part.mat):
        for tri in ([f, f + 1, f + 2], [f, f + 2, f + 3])[:n - 2]:
            a, b, c = at[tri]
            x0, y0 = np.maximum(np.floor(np.minimum(np.minimum(a, b), c)[:2]).astype(int), 0)
            x1, y1 = np.minimum(np.ceil(np.maximum(np.maximum(a, b), c)[:2]).astype(int), (W, H))
            area = (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0])
            if x0 >= x1 or y0 >= y1 or abs(area) < 1e-6:
                continue
            y, x = np.mgrid[y0:y1, x0:x1] + .5
            v = ((x - a[0]) * (c[1] - a[1]) - (y - a[1]) * (c[0] - a[0])) / area
            w = ((b[0] - a[0]) * (y - a[1]) - (b[1] - a[1]) * (x - a[0])) / area
            k = np.stack([1 - v - w, v, w], -1)
            deep = k @ at[tri, 2]
            here = (k.min(-1) >= 0) & (deep < near[y0:y1, x0:x1])
            if m in twigs:
                t = twigs[m]
                uv = k @ part.uv[tri]
                s = t[np.clip(((1 - uv[..., 1]) * t.shape[0]).astype(int), 0, t.shape[0] - 1), np.clip((uv[..., 0] * t.shape[1]).astype(int), 0, t.shape[1] - 1)]
                here &= s[..., 3] > MATERIALS[m]['leaf']
                paint = s[..., :3] / np.maximum(s[..., 3:], .01)
            else:
                paint = 1
            i = np.s_[y0:y1, x0:x1]
            near[i][here], full[i][here] = deep[here], 1
            rgb[i][here], face[i][here] = (paint * (k @ colour[tri]))[here], (k @ part.no[tri])[here]
    return rgb, face, full


def pictures(name, part):
    """Writes name_far.png and name_facing.jpg; gives the card they are shown on."""
    half = np.hypot(part.co[:, 0], part.co[:, 1]).max() * 1.02
    lo, hi = -.1, part.co[:, 2].max() * 1.01
    leaf = {m for m in part.mat if MATERIALS[m].get('leaf')}
    twigs = {m: twig(MATERIALS[m]['picture']) for m in sorted(leaf)}
    is_leaf = np.array([m in leaf for m in part.mat])[part.face()][:, None]
    colour = np.where(is_leaf, shown(part), np.clip(part.col * part.dim, 0, 1))
    rows = []
    for k in range(SIDES):
        p = part.copy().turn(z=-360 * k / SIDES)
        rgb, face, full = side(p, colour, twigs, half, lo, hi)
        a = np.radians(360 * k / SIDES)                                    # back into the tree's own axes, then the game's
        x, y = face[..., 0] * np.cos(a) - face[..., 1] * np.sin(a), face[..., 0] * np.sin(a) + face[..., 1] * np.cos(a)
        rows.append((rgb, np.stack([x, face[..., 2], -y], -1), full))
    sheet = [np.concatenate([np.concatenate([r[i] for r in rows[j:j + COLUMNS]], 1) for j in range(0, SIDES, COLUMNS)]) for i in range(3)]
    full = sheet[2]
    edge = ndimage.distance_transform_edt(full < .5, return_distances=True, return_indices=True)
    calm = np.clip((edge[0] - 2 * OVER) / (4 * OVER), 0, 1)[..., None]     # far from the tree nothing is seen: small files

    def filled(a):
        return a[edge[1][0], edge[1][1]] * (1 - calm) + a[full > .5].mean(0) * calm

    def small(a):
        return a.reshape(a.shape[0] // OVER, OVER, a.shape[1] // OVER, OVER, -1).mean((1, 3))
    rgba = np.concatenate([screen(small(filled(sheet[0]))), small(full)], -1)
    Image.fromarray((np.clip(rgba, 0, 1) * 255 + .5).astype(np.uint8)).save(f'{ASSETS}/world/{name}_far.png', optimize=True)
    n = small(filled(sheet[1]))
    n /= np.linalg.norm(n, axis=-1, keepdims=True) + 1e-9
    Image.fromarray((n * 127.5 + 128).astype(np.uint8)).save(f'{ASSETS}/world/{name}_facing.jpg', quality=80, subsampling=0, optimize=True)
    q = [(-half, 0, lo), (half, 0, lo), (half, 0, hi), (-half, 0, hi)]
    card = mesh(q, [(0, 1, 2, 3)], (1, 1, 1), f'{name}_far', 0, uv=[(0, 0), (1, 0), (1, 1), (0, 1)])
    card.uv = np.array([(0, 0), (1, 0), (1, 1), (0, 1)], float)
    return card


def front(path, part, wide, high, low, aside):
    """One picture of a tree from its front, for three crossed planes of a fixed size that are lit like the ground under them: so
    its own light from above is painted in. wide, high: metres; low: its lower edge; aside: its middle."""
    leaf = {m for m in part.mat if MATERIALS[m].get('leaf')}
    twigs = {m: twig(MATERIALS[m]['picture']) for m in sorted(leaf)}
    is_leaf = np.array([m in leaf for m in part.mat])[part.face()][:, None]
    colour = np.where(is_leaf, shown(part), np.clip(part.col * part.dim, 0, 1))
    p = part.copy().at(-aside, 0, 0)
    rgb, face, full = side(p, colour, twigs, wide / 2, low, low + high)
    rgb = rgb * (.80 + .30 * face[..., 2:] - .06 * face[..., :1])
    edge = ndimage.distance_transform_edt(full < .5, return_distances=True, return_indices=True)
    calm = np.clip((edge[0] - 2 * OVER) / (4 * OVER), 0, 1)[..., None]
    rgb = rgb[edge[1][0], edge[1][1]] * (1 - calm) + rgb[full > .5].mean(0) * calm

    def small(a):
        return a.reshape(a.shape[0] // OVER, OVER, a.shape[1] // OVER, OVER, -1).mean((1, 3))
    rgba = np.concatenate([screen(small(rgb)), small(full)], -1)
    os.makedirs(os.path.dirname(path), exist_ok=True)
    Image.fromarray((np.clip(rgba, 0, 1) * 255 + .5).astype(np.uint8)).resize((256, 320), Image.LANCZOS).save(path, optimize=True)
