"""Makes old prints of photos: what time has done to them, and where it can be seen."""
import io
import numpy as np
from PIL import Image, ImageDraw, ImageFont
from scipy.ndimage import gaussian_filter, zoom

FINE = 3  # Damage is drawn so much larger, for its soft edges.


def smooth(rng, shape, reach):
    """Random values around 0 that change over so many pixels, by 1 in the mean."""
    small = rng.standard_normal([max(2, int(np.ceil(s / reach)) + 2) for s in shape])
    full = zoom(small, [(s + 2 * reach) / n for s, n in zip(shape, small.shape)], order=3 if min(small.shape) > 3 else 1)
    out = full[tuple(slice(int(reach / 2), int(reach / 2) + s) for s in shape)]
    return out / 0.7


def way(rng, size, length, bend, start=None, angle=None):
    """Points of a curve that wanders."""
    step = 4.0
    count = max(3, int(length / step))
    angle = rng.uniform(0, 2 * np.pi) if angle is None else angle
    turns = gaussian_filter(rng.standard_normal(count), 4, mode="reflect") * bend
    angles = angle + np.cumsum(turns)
    moves = np.stack([np.cos(angles), np.sin(angles)], 1) * step
    points = np.cumsum(moves, 0)
    start = rng.uniform(-0.1, 1.1, 2) * size if start is None else start
    return points - points[rng.integers(count)] + start


def stroke(rng, draw, points, width, strength, gaps=0.0, rough=0.35):
    """Draws a curve whose width and strength change."""
    count = len(points)
    reach = rng.uniform(3, 14)
    wide = np.clip(1 + rough * gaussian_filter(rng.standard_normal(count), reach) * np.sqrt(reach) * 2, 0.25, 2.2) * width
    strong = np.clip(1 + 0.35 * gaussian_filter(rng.standard_normal(count), reach) * np.sqrt(reach) * 2, 0.15, 1.2) * strength
    if gaps:
        strong = strong * (gaussian_filter(rng.standard_normal(count), 3) * 3 > -1.5 + 2.4 * gaps)
    if rng.random() < 0.5:  # It ends thin.
        ends = np.minimum(np.arange(count), np.arange(count)[::-1]) / max(1, count * 0.2)
        wide = wide * np.clip(ends, 0.2, 1)
    for at in range(count - 1):
        value = int(255 * min(1, strong[at]))
        if value < 8:
            continue
        thick = wide[at] * FINE
        a, b = points[at] * FINE, points[at + 1] * FINE
        draw.line([*a, *b], fill=value, width=max(1, int(round(thick))))
        if thick > 3:
            r = thick / 2
            draw.ellipse([b[0] - r, b[1] - r, b[0] + r, b[1] + r], fill=value)


def blob(rng, draw, middle, size, strength, rough=0.4):
    count = int(rng.integers(5, 16))
    angles = np.sort(rng.uniform(0, 2 * np.pi, count))
    radii = size * np.clip(1 + rough * rng.standard_normal(count), 0.2, 2)
    squeeze = rng.uniform(0.4, 1)
    turn = rng.uniform(0, np.pi)
    x, y = np.cos(angles) * radii, np.sin(angles) * radii * squeeze
    points = np.stack([x * np.cos(turn) - y * np.sin(turn), x * np.sin(turn) + y * np.cos(turn)], 1) + middle
    draw.polygon([tuple(p) for p in points * FINE], fill=int(255 * strength))


def layer(rng, shape, paint):
    """How much of each pixel something covers, from 0 to 1."""
    height, width = shape
    image = Image.new("L", (width * FINE, height * FINE))
    paint(ImageDraw.Draw(image))
    return np.asarray(image.resize((width, height), Image.BOX), np.float32) / 255


def tone(rng, isLight):
    if isLight:
        value = rng.uniform(205, 255)
        warm = rng.uniform(-4, 34)
        color = np.array([value, value - warm * 0.35, value - warm])
        if rng.random() < 0.2:  # The upper layers are gone, the lowest is left.
            color = np.array([rng.uniform(150, 255), rng.uniform(150, 255), rng.uniform(90, 230)])
        return color
    value = rng.uniform(0, 75)
    return np.array([value + rng.uniform(0, 25), value + rng.uniform(0, 12), value])


def scratches(rng, size, span):
    kind = rng.random()
    def paint(draw):
        strength = rng.uniform(0.35, 1.1)
        if kind < 0.5:
            for _ in range(rng.integers(1, 5)):
                stroke(rng, draw, way(rng, size, rng.uniform(0.05, 1.5) * span, rng.choice([0.004, 0.03, 0.08])),
                       rng.uniform(0.7, 3.2) if rng.random() < 0.85 else rng.uniform(3, 8), strength, rng.choice([0, 0, 0.4, 0.8]))
        elif kind < 0.62:  # Rubbed: many beside each other.
            angle, start = rng.uniform(0, 7), rng.uniform(0, 1, 2) * size
            for _ in range(rng.integers(4, 16)):
                stroke(rng, draw, way(rng, size, rng.uniform(0.05, 0.5) * span, 0.01, start + rng.normal(0, 20, 2), angle + rng.normal(0, 0.07)),
                       rng.uniform(0.5, 1.5), strength * rng.uniform(0.3, 1), 0.3)
        elif kind < 0.85:  # Hairs and threads.
            for _ in range(rng.integers(1, 5)):
                stroke(rng, draw, way(rng, size, rng.uniform(20, 160), rng.uniform(0.1, 0.5)), rng.uniform(0.8, 2.4), strength, 0, 0.1)
        else:  # Cracks.
            points = way(rng, size, rng.uniform(0.3, 1.5) * span, 0.05)
            points = points + rng.normal(0, rng.uniform(0.5, 2.5), points.shape)
            stroke(rng, draw, points, rng.uniform(0.8, 4), strength, rng.choice([0, 0.3]))
            for _ in range(rng.integers(0, 8)):
                start = points[rng.integers(len(points))]
                stroke(rng, draw, way(rng, size, rng.uniform(10, 80), 0.2, start), rng.uniform(0.6, 2), strength)
    return paint


def dust(rng, size):
    many = int(np.exp(rng.uniform(0, 5)))
    largest = rng.choice([1.2, 2, 4, 7])
    strength = rng.uniform(0.4, 1.1)
    def paint(draw):
        for _ in range(many):
            blob(rng, draw, rng.uniform(0, 1, 2) * size, rng.uniform(0.5, largest), min(1, strength * rng.uniform(0.5, 1.1)))
    return paint


def peeled(rng, size):
    def paint(draw):
        for _ in range(rng.integers(1, 4)):
            middle = rng.uniform(0, 1, 2) * size
            for _ in range(rng.integers(1, 6)):
                blob(rng, draw, middle + rng.normal(0, 12, 2), rng.uniform(4, 22), 1)
    return paint


def fold(rng, size, span):
    """Cracked all along, with pieces missing, and a shadow beside it."""
    points = way(rng, size, 3 * span, 0.0015, rng.uniform(0.1, 0.9, 2) * size)
    wide = rng.uniform(1, 6)
    def paint(draw):
        stroke(rng, draw, points + rng.normal(0, 0.5, points.shape), wide, rng.uniform(0.6, 1.1), rng.choice([0, 0, 0.5]), 0.6)
        for point in points:
            if rng.random() < 0.25:
                blob(rng, draw, point + rng.normal(0, wide * 0.6, 2), rng.uniform(0.6, 1.6 * wide), 1)
            if rng.random() < 0.04:
                stroke(rng, draw, way(rng, size, rng.uniform(8, 50), 0.2, point), rng.uniform(0.6, 1.6), 0.9)
    middle, along = points[len(points) // 2], points[-1] - points[0]
    along = along / np.hypot(*along)
    return paint, middle, along


def stain(rng, shape):
    """What it lets through, for each colour: 1 where there is none."""
    height, width = shape
    y, x = np.mgrid[:height, :width].astype(np.float32)
    size = rng.uniform(0.12, 0.7) * max(shape)
    middle = rng.uniform(-0.1, 1.1, 2) * (width, height)
    far = np.hypot(x - middle[0], (y - middle[1]) * rng.uniform(0.7, 1.4)) / size
    far = far + 0.16 * smooth(rng, shape, int(size / 2) + 4) + 0.03 * smooth(rng, shape, int(size / 8) + 3)
    edge = rng.choice([0.01, 0.03, 0.12])
    inside = 1 / (1 + np.exp(np.clip((far - 1) / edge, -30, 30)))
    rim = np.exp(-(((far - 1 + 2 * edge) / (edge + 0.03)) ** 2)) * rng.choice([0, 0.5, 1.2])
    amount = (inside * rng.uniform(0.3, 1) + rim) * rng.uniform(0.08, 0.5)
    tint = np.array([rng.uniform(0.1, 0.6), rng.uniform(0.5, 0.9), 1.0]) if rng.random() < 0.85 else np.array([1, 1, 1.0])
    if rng.random() < 0.12:  # Washed out instead.
        amount = -0.5 * amount
    return np.exp(-amount[..., None] * tint).astype(np.float32)


def scenery(rng, photo, size, span):
    """Wires, whiskers, chains and stripes: thin, but of the photo itself."""
    dark, bright = np.percentile(photo, [4, 96])
    color = np.array(photo.reshape(-1, 3)[rng.integers(photo.size // 3)]) if rng.random() < 0.5 else np.full(3, rng.choice([dark, bright]))
    shape = photo.shape[:2]
    angle, kind = rng.uniform(0, 7), rng.random()
    width = rng.uniform(0.7, 4)
    def paint(draw):
        if kind < 0.3:  # Wires, rigging.
            for _ in range(rng.integers(1, 6)):
                points = way(rng, size, 3 * span, 0.0, None, angle + rng.choice([0, 0, rng.normal(0, 0.5)]))
                draw.line([tuple(p) for p in (points * FINE)], fill=255, width=max(1, int(width * FINE)))
        elif kind < 0.7:  # Whiskers, strands.
            root = rng.uniform(0.1, 0.9, 2) * size
            for _ in range(rng.integers(3, 12)):
                points = way(rng, size, rng.uniform(30, 220), rng.choice([0.004, 0.02]), None, angle + rng.normal(0, 0.3))
                points = points - points[0] + root + rng.normal(0, 9, 2)
                for at in range(len(points) - 1):
                    draw.line([*(points[at] * FINE), *(points[at + 1] * FINE)], fill=255, width=max(1, int(width * FINE * (1 - at / len(points)))))
        elif kind < 0.85:  # Stripes.
            apart = rng.uniform(5, 30)
            across = np.array([np.cos(angle), np.sin(angle)])
            along = np.array([-across[1], across[0]])
            middle = rng.uniform(0.2, 0.8, 2) * size
            half = rng.uniform(30, 200)
            for at in np.arange(-half, half, apart):
                a, b = middle + at * across - half * along, middle + at * across + half * along
                draw.line([*(a * FINE), *(b * FINE)], fill=255, width=max(1, int(width * 0.6 * FINE)))
        else:  # Buttons, pearls, lights.
            for _ in range(rng.integers(1, 14)):
                x, y = rng.uniform(0, 1, 2) * size * FINE
                r = rng.uniform(1, 6) * FINE
                draw.ellipse([x - r, y - r, x + r, y + r], fill=255)
    cover = layer(rng, shape, paint)
    if kind > 0.85 and rng.random() < 0.5:  # Lamps at night glow.
        cover = np.maximum(cover, np.clip(gaussian_filter(cover, rng.uniform(2, 9)) * rng.uniform(1, 4), 0, 1))
    cover = cover[..., None] * rng.uniform(0.5, 1)
    return photo * (1 - cover) + color * cover


def fade(rng, photo):
    """Layers of colour grow pale, the cyan one first; the paper yellows."""
    kind = rng.random()
    if kind < 0.45:  # Black and white, or brown.
        grey = photo @ np.array([0.3, 0.59, 0.11])
        warm = rng.choice([0, rng.uniform(0, 1)])
        photo = np.stack([grey * (1 + 0.06 * warm), grey * (1 - 0.03 * warm), grey * (1 - 0.22 * warm)], -1)
    low = rng.uniform(0, 75) * rng.choice([0, 1]) + np.array([rng.uniform(0, 45), rng.uniform(0, 15), rng.uniform(0, 15)]) * (kind > 0.6)
    high = np.array([255, rng.uniform(225, 255), rng.uniform(180, 255)]) - rng.uniform(0, 35)
    gamma = rng.uniform(0.75, 1.3)
    return low + (np.clip(photo, 0, 255) / 255) ** gamma * (high - low)


def border(rng, photo):
    """The white rim of a print, often wavy, and the scanner's lid beyond it."""
    height, width = photo.shape[:2]
    sides = rng.random(4) < 0.45
    y, x = np.mgrid[:height, :width].astype(np.float32)
    far = np.full((height, width), 1e3, np.float32)
    wave = rng.choice([0, 1.5, 3]) * np.sin((x + y) / rng.uniform(2, 7)) + rng.choice([0, 1]) * smooth(rng, (height, width), 12)
    for on, away in zip(sides, [x, y, width - 1 - x, height - 1 - y]):
        if on:
            far = np.minimum(far, away)
    rim = rng.uniform(8, 60)
    beyond = rng.uniform(0, 0.7) * rim
    paper = np.array([1, rng.uniform(0.95, 1), rng.uniform(0.82, 1)]) * rng.uniform(215, 252)
    lid = np.full(3, rng.choice([rng.uniform(0, 50), rng.uniform(225, 255)]))
    share = np.clip(rim - far + 0.5, 0, 1)[..., None]
    photo = photo * (1 - share) + paper * share
    if rng.random() < 0.5:
        share = np.clip(beyond - far + wave + 0.5, 0, 1)[..., None]
        photo = photo * (1 - share) + lid * share
    return photo


def stamp(rng, photo):
    """A date or a word, as cameras and people write them."""
    height, width = photo.shape[:2]
    image = Image.new("L", (width, height))
    text = rng.choice(["'87 8 14", "12. 3.91", "JUL 62", "Anna 1954", "98 12 24", "Oma + Opa"])
    font = ImageFont.load_default(int(rng.uniform(12, 44)))
    ImageDraw.Draw(image).text((rng.uniform(0, 0.7) * width, rng.uniform(0, 0.9) * height), str(text), 255, font)
    cover = np.asarray(image, np.float32)[..., None] / 255 * rng.uniform(0.6, 1)
    color = np.array([[255, 150, 40], [240, 240, 240], [20, 20, 60], [255, 90, 60]][rng.integers(4)])
    return photo * (1 - cover) + color * cover


def old_print(rng, photo):
    """Gives the scan, where its damage can be seen, and what stains and folds let through, as logarithms."""
    shape = photo.shape[:2]
    if rng.random() < 0.2:  # Not old at all: its wires, whiskers and lights stay.
        return photo, np.zeros(shape, np.float32), np.zeros((*shape, 3), np.float32)
    photo = photo.astype(np.float32)
    size = np.array([shape[1], shape[0]])
    span = float(max(shape))
    for _ in range(rng.choice([0, 0, 0, 1, 1, 2])):
        photo = scenery(rng, photo, size, span)
    if rng.random() < 0.06:
        photo = stamp(rng, photo)
    blur = rng.choice([0, 0.5, 0.9, 1.4])
    if blur:
        photo = gaussian_filter(photo, (blur, blur, 0))
    photo = fade(rng, photo)
    grain = rng.choice([0, 1, 1]) * rng.uniform(1, 14)
    if grain:
        noise = rng.standard_normal((*shape, 1 if rng.random() < 0.7 else 3))
        reach = rng.uniform(0.3, 1.1)
        noise = gaussian_filter(noise, (reach, reach, 0))
        photo = photo + noise / noise.std() * grain
    if rng.random() < 0.08:  # Paper with a texture, or a printed screen.
        y, x = np.mgrid[:shape[0], :shape[1]]
        angle, apart = rng.uniform(0, 1.6), rng.uniform(2.5, 8)
        wave = np.sin((x * np.cos(angle) + y * np.sin(angle)) * 2 * np.pi / apart) * np.sin((y * np.cos(angle) - x * np.sin(angle)) * 2 * np.pi / apart)
        photo = photo * (1 + wave[..., None] * rng.uniform(0.02, 0.16))
    if rng.random() < 0.3:
        photo = border(rng, photo)
    whole = np.clip(photo, 0, 255)
    scan = whole.copy()
    through = np.ones((*shape, 3), np.float32)
    if rng.random() < 0.3:
        for _ in range(rng.integers(1, 4)):
            through *= stain(rng, shape)
        scan = scan * through
    free = np.clip(scan, 0, 255)
    scan = free.copy()
    def lay(paint, color):
        nonlocal scan
        cover = layer(rng, shape, paint)[..., None]
        scan = scan * (1 - cover) + color * cover
    if rng.random() < 0.85:
        many = rng.integers(1, 5)
        for _ in range(many):
            isLight = rng.random() < 0.55
            lay(scratches(rng, size, span), tone(rng, isLight))
        for _ in range(rng.integers(0, 3)):
            lay(dust(rng, size), tone(rng, rng.random() < 0.5))
        if rng.random() < 0.1:
            lay(peeled(rng, size), tone(rng, rng.random() < 0.85))
        if rng.random() < 0.2:
            paint, middle, along = fold(rng, size, span)
            y, x = np.mgrid[:shape[0], :shape[1]]
            away = (x - middle[0]) * along[1] - (y - middle[1]) * along[0]
            reach = rng.uniform(4, 40)
            shade = (np.exp(-np.abs(away) / reach) * np.sign(away) * rng.uniform(-0.2, 0.2))[..., None]
            free, scan, through = free * (1 + shade), scan * (1 + shade), through * (1 + shade)
            lay(paint, tone(rng, rng.random() < 0.85))
        if rng.random() < 0.05:  # A corner is gone.
            corner = rng.integers(0, 2, 2) * size
            color = tone(rng, rng.random() < 0.7)
            lay(lambda draw: blob(rng, draw, corner, rng.uniform(20, 0.4 * span), 1, 0.2), color)
    seen = np.abs(scan - free).max(-1)
    damage = (seen > 9).astype(np.float32)
    soft = rng.choice([0, 0.4, 0.7])
    if soft:
        scan = gaussian_filter(scan, (soft, soft, 0))
    scan = scan + rng.standard_normal(scan.shape) * rng.uniform(0, 3)
    scan = np.clip(scan, 0, 255).astype(np.uint8)
    if rng.random() < 0.5:
        file = io.BytesIO()
        Image.fromarray(scan).save(file, "JPEG", quality=int(rng.integers(70, 97)))
        scan = np.asarray(Image.open(file))
    return scan, damage, np.log(through)
