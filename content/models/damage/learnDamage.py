"""Learns to tell the damage of old prints from what they show, and writes the model.

    torchrun --standalone --nproc-per-node 3 content/models/damage/learnDamage.py PHOTOS MINUTES

PHOTOS is any folder of unharmed photos, people above all: oldPrints.py makes old prints of them.
Needs Python's torch, onnx, numpy, scipy and pillow. What it has learnt so far lies beside the
photos' folder, and the next run goes on with it."""
import os
import subprocess
import sys
import time
from pathlib import Path

import numpy as np
import torch
import torch.distributed as dist
import torch.nn.functional as F
from oldPrints import old_print
from PIL import Image
from torch import nn

SIDE, BATCH = 224, 7
MODEL = Path(__file__).parent / "../../shipped/assets/models/damage.onnx"


def load(folder):
    photos = []
    for path in sorted(folder.iterdir()):
        image = Image.open(path).convert("RGB")
        image.thumbnail((2200, 2200))
        photos.append(np.asarray(image))
    return photos


def ground_of(rng, photos):
    """Often the finest of several: on grass, sand and masonry damage is hardest to tell."""
    crops = [crop_of(rng, photos) for _ in range(rng.choice([1, 3]))]
    return max(crops, key=lambda crop: np.abs(np.diff(crop[::2, :, 1].astype(np.int16))).mean())


def crop_of(rng, photos):
    photo = photos[rng.integers(len(photos))]
    height, width = photo.shape[:2]
    # Between as finely as it was taken and as a scan of 1400 pixels shows it.
    whole = 1400 / max(height, width)
    scale = np.exp(rng.uniform(np.log(min(1, whole) * 0.8), np.log(min(2.2, max(1, whole) * 1.1))))
    scale = max(scale, SIDE / min(height, width))
    across = int(SIDE / scale)
    top, left = rng.integers(0, height - across + 1), rng.integers(0, width - across + 1)
    part = Image.fromarray(photo[top : top + across, left : left + across])
    part = np.asarray(part.resize((SIDE, SIDE), Image.BICUBIC if scale > 0.5 else Image.BOX))
    if rng.random() < 0.5:
        part = part[:, ::-1]
    return np.rot90(part, rng.integers(4) if rng.random() < 0.3 else 0)


class Prints(torch.utils.data.IterableDataset):
    def __init__(self, folder):
        self.photos = load(folder)

    def __iter__(self):
        torch.set_num_threads(1)
        rng = np.random.default_rng()
        seen = []
        while True:
            scan, damage, through = old_print(rng, ground_of(rng, self.photos))
            planes = [np.moveaxis(scan, 2, 0), damage[None], np.moveaxis(through, 2, 0)]
            new = tuple(torch.from_numpy(np.ascontiguousarray(each, each.dtype)).float() for each in planes)
            seen = seen[-200:] + [new]
            yield new
            # Seen again, turned over: that is quicker than a new one.
            again = seen[rng.integers(len(seen))]
            yield tuple(each.transpose(1, 2).flip(int(rng.integers(1, 3))).contiguous() for each in again)


def block(a, b, step=1):
    return nn.Sequential(nn.Conv2d(a, b, 3, step, 1, bias=False), nn.BatchNorm2d(b), nn.ReLU(True))


class Eye(nn.Module):
    """Looks at half the size, with all pixels in it, and ever further around."""

    def __init__(self, wide=(16, 32, 48, 64, 64)):
        super().__init__()
        self.first = nn.Sequential(block(12, wide[0]), block(wide[0], wide[0]))
        self.down = nn.ModuleList(
            nn.Sequential(block(a, b, 2), block(b, b), *([block(b, b)] if b >= 48 else []))
            for a, b in zip(wide, wide[1:])
        )
        self.up = nn.ModuleList(nn.Sequential(block(a + b, b), block(b, b)) for b, a in zip(wide, wide[1:]))
        self.damage = nn.Conv2d(wide[0], 4, 3, 1, 1)
        self.stain = nn.Conv2d(wide[1], 3, 3, 1, 1)

    def forward(self, picture):
        x = self.first(F.pixel_unshuffle(picture - 0.5, 2))
        levels = [x]
        for down in self.down:
            levels.append(down(levels[-1]))
        x = levels.pop()
        for up in reversed(self.up):
            if len(levels) == 1:
                stain = self.stain(x)
            x = up(torch.cat([F.interpolate(x, scale_factor=2, mode="nearest"), levels.pop()], 1))
        return F.pixel_shuffle(self.damage(x), 2), stain


def wrongness(found, stain, damage, through):
    # The rim of a scratch may be called either way.
    near = F.max_pool2d(damage, 3, 1, 1)
    weight = (1 - 0.7 * (near - damage)) * (1 + 2 * damage)
    single = (F.binary_cross_entropy_with_logits(found, damage, reduction="none") * weight).mean()
    likely = found.sigmoid()
    both = (likely * damage).sum((1, 2, 3))
    overlap = (2 * both + 50) / (likely.sum((1, 2, 3)) + damage.sum((1, 2, 3)) + 50)
    away = stain - F.avg_pool2d(through, 4)
    return single + 0.3 * (1 - overlap.mean()) + 2 * away.abs().mean() + 16 * (away**2).mean()


class Seen(nn.Module):
    """Stains only help to learn: what it makes of them is not good enough to wash them out."""

    def __init__(self, eye):
        super().__init__()
        self.eye = eye

    def forward(self, picture):
        return self.eye(picture)[0].sigmoid()


def write(weights):
    eye = Eye()
    eye.load_state_dict(weights)
    sizes = {2: "height", 3: "width"}
    torch.onnx.export(
        Seen(eye).eval(), torch.rand(1, 3, 64, 96), MODEL, dynamo=False, opset_version=17,
        input_names=["picture"], output_names=["damage"],
        dynamic_axes={"picture": sizes, "damage": sizes},
    )  # fmt: skip
    shrink = """
        import { readFileSync, writeFileSync } from "node:fs";
        const [, shrinker, file] = process.argv;
        const { shrinkModel } = await import(shrinker);
        writeFileSync(file, shrinkModel(readFileSync(file), "half"));"""
    shrinker = Path(__file__).parent / "../shrinkModel.mjs"
    subprocess.run(["node", "--input-type=module", "-e", shrink, shrinker.resolve(), MODEL.resolve()], check=True)


def main():
    folder, total = Path(sys.argv[1]).resolve(), 60 * float(sys.argv[2])
    state = folder.with_name(folder.name + ".learnt")
    torch.set_num_threads(1)
    torch.set_flush_denormal(True)
    torch.manual_seed(1)
    dist.init_process_group("gloo")
    first, many = dist.get_rank() == 0, dist.get_world_size()
    model = Eye().to(memory_format=torch.channels_last)
    learner = torch.optim.AdamW(model.parameters(), 2.5e-3, weight_decay=1e-4)
    steps, spent = 0, 0.0
    if state.exists():
        kept = torch.load(state)
        model.load_state_dict(kept["model"])
        learner.load_state_dict(kept["learner"])
        steps, spent = kept["steps"], kept["spent"]
    began = time.time() - spent
    for scan, damage, through in torch.utils.data.DataLoader(Prints(folder), BATCH, num_workers=1, prefetch_factor=4):
        now = torch.tensor([time.time() - began], dtype=torch.float64)
        dist.broadcast(now, 0)
        done = min(1, now.item() / total)
        if first and (steps % 100 == 0 or done == 1):
            kept = {"model": model.state_dict(), "learner": learner.state_dict()}
            torch.save({**kept, "steps": steps, "spent": now.item()}, state)
        if done == 1:
            break
        for group in learner.param_groups:
            group["lr"] = float(2.5e-3 * min(1, (steps + 1) / 100) * (0.5 + 0.5 * np.cos(np.pi * done)) + 1e-5)
        with torch.autocast("cpu", torch.bfloat16):
            found, stain = model((scan / 255).contiguous(memory_format=torch.channels_last))
        wrong = wrongness(found.float(), stain.float(), damage, through)
        learner.zero_grad()
        wrong.backward()
        weights = list(model.parameters())
        slopes = torch.cat([each.grad.flatten() for each in weights])
        dist.all_reduce(slopes)
        for each, slope in zip(weights, slopes.split([each.numel() for each in weights])):
            each.grad.copy_(slope.view_as(each) / many)
        nn.utils.clip_grad_norm_(weights, 1.0)
        learner.step()
        steps += 1
        if first and steps % 50 == 0:
            print(f"{steps} steps, {100 * done:.0f} %: {wrong.item():.3f}", flush=True)
    if first:
        write(model.state_dict())
    dist.barrier()
    os._exit(0)


if __name__ == "__main__":
    main()
