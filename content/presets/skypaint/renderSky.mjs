// Renders the photo editor's skies: `node content/presets/skypaint/renderSky.mjs`, with names of
// skies for single ones. They are worked out like real ones: sunlight on its way through air,
// haze and clouds.
import { execFileSync } from "node:child_process";
import { mkdirSync } from "node:fs";
import { availableParallelism } from "node:os";
import {
	isMainThread,
	parentPort,
	Worker,
	workerData,
} from "node:worker_threads";
import { reach, skyIn, sunlightAt } from "./air.mjs";
import { makeNoise, sample } from "./noise.mjs";
import { skies } from "./skies.mjs";

/**
 * For quick trials: 0.25 gives a picture of 512 by 342. The workers are handed the same
 * environment, as they must reckon with the same size.
 */
const scale = Number(process.env.SCALE ?? 1);
const width = Math.round(2048 * scale);
const height = Math.round(1366 * scale);
const folder =
	process.env.OUT ??
	`${import.meta.dirname}/../../shipped/packages/gui_editor/assets/skypaint/skies`;

/** The lower edge of the picture is the horizon, its upper one lies so high. */
const [lowest, highest] = [0.6, 46];
const radians = (degrees) => (degrees * Math.PI) / 180;

/** Draws the sky row by row. */
function rowsOf(sky, noise) {
	const sun = towards(radians(sky.sun[0]), radians(sky.sun[1]));
	const { haze = 0.01, clouds = [], stars = 0, glow } = sky;
	/** Light that has come around the earth, or from the stars and the towns. */
	const glowIn = (up) =>
		glow.low.map((low, at) => {
			// From `low` at the horizon to `high` where the sine of the height is 0.75. A bend
			// below 1 makes most of the change happen near the horizon.
			const share = Math.min(1, Math.max(0, up) / 0.75) ** (glow.bend ?? 0.55);
			return low + share * (glow.high[at] - low);
		});
	const middle = radians((lowest + highest) / 2);
	const half = Math.tan(radians((highest - lowest) / 2));
	const layers = clouds.map((layer) => layerOf(layer, noise, sun, haze, glow));
	// Clear air is costly and changes slowly, so it is worked out only at every 32nd pixel and
	// blended between. Each thread fills a map of its own.
	const clear = new Map();
	const clearAt = (x, y) => {
		const key = y * 10000 + x;
		if (!clear.has(key))
			clear.set(key, skyIn(directionOf(x * 32, y * 32), sun, haze));
		return clear.get(key);
	};
	function directionOf(x, y) {
		// From the middle of the pixel; the ratio of the sides keeps pixels square.
		const across = ((x + 0.5) / width - 0.5) * 2 * half * (width / height);
		const up = (0.5 - (y + 0.5) / height) * 2 * half;
		// Tilts the view upwards, so that the picture's centre looks 23.3 degrees above the
		// horizon.
		const [sin, cos] = [Math.sin(middle), Math.cos(middle)];
		const direction = [across, up * cos + sin, cos - up * sin];
		const length = Math.hypot(...direction);
		return direction.map((each) => each / length);
	}
	return (y) => {
		const line = new Float32Array(width * 3);
		for (let x = 0; x < width; x++) {
			const direction = directionOf(x, y);
			const [cx, cy] = [Math.floor(x / 32), Math.floor(y / 32)];
			const [fx, fy] = [x / 32 - cx, y / 32 - cy];
			const [a, b, c, d] = [
				clearAt(cx, cy),
				clearAt(cx + 1, cy),
				clearAt(cx, cy + 1),
				clearAt(cx + 1, cy + 1),
			];
			let color = a.map((_, at) => {
				const upper = a[at] + fx * (b[at] - a[at]);
				const plain = upper + fy * (c[at] + fx * (d[at] - c[at]) - upper);
				return plain + (glow ? glowIn(direction[1])[at] : 0);
			});
			// Air alone, without stars and sun. Distant clouds fade into this colour, so the sun's
			// disc does not show on them as haze.
			const behind = color;
			if (stars) color = withStars(color, direction, noise.soft, stars);
			const toSun =
				direction[0] * sun[0] + direction[1] * sun[1] + direction[2] * sun[2];
			// The cosine of the angle to the sun. The disc's edge is soft, from 0 at 0.99994 to
			// full at 0.99996, about 0.57 degrees from the middle. Inside this block `glow` is the
			// sun's own light, not the sky's.
			if (sun[1] > -0.01 && toSun > 0.9999) {
				const glow = sunlightAt(0.2, Math.max(sun[1], 0), haze);
				const disc = Math.min(1, (toSun - 0.99995) / 0.00002 + 0.5);
				if (disc > 0)
					color = color.map((each, at) => each + disc * 60 * glow[at]);
			}
			// The farthest first.
			for (const layer of layers) color = layer(color, direction, behind);
			line.set(color, x * 3);
		}
		return line;
	};
}

/**
 * An `across` of 0 points to the middle of the picture, 90 degrees to the right and 180 behind the
 * viewer.
 */
function towards(up, across) {
	return [
		Math.sin(across) * Math.cos(up),
		Math.sin(up),
		Math.cos(across) * Math.cos(up),
	];
}

const smooth = (from, to, value) => {
	const share = Math.min(1, Math.max(0, (value - from) / (to - from)));
	return share * share * (3 - 2 * share);
};

/**
 * The share of light that is scattered by an angle: forwards for a `g` above 0, backwards below 0,
 * evenly at 0.
 */
const phase = (cosine, g) =>
	(1 - g * g) / (4 * Math.PI) / (1 + g * g - 2 * g * cosine) ** 1.5;

/** Stars of all sizes, more of them along a band with dark clouds of dust. */
function withStars(behind, [across, up, away], soft, brightness) {
	const noiseAt = (size) =>
		sample(soft, across * size, up * size, away * size) - 0.5;
	const clouds = noiseAt(0.8) + 0.6 * noiseAt(2.7) + 0.35 * noiseAt(8);
	// How far a direction lies from a tilted plane, roughened by noise; 0 is the middle of the
	// band.
	const band = across * 0.75 + up * -0.25 + away * 0.35 - 0.1 + clouds * 0.06;
	const river =
		Math.exp(-((band / 0.16) ** 2)) * Math.max(0, 0.7 + 1.6 * clouds);
	const core = Math.exp(-((band / 0.07) ** 2));
	const dust = noiseAt(1.7) + 0.7 * noiseAt(5) + 0.4 * noiseAt(13);
	const rift = Math.exp(-(((band + 0.015 + dust * 0.1) / 0.03) ** 2));
	const milk = 0.009 * river * (0.45 + core) * (1 - 0.8 * rift);
	// Its middle is full of old, warm stars.
	const light = behind.map(
		(each, at) =>
			each +
			brightness *
				milk *
				([0.78, 0.86, 1.1][at] + core * [0.3, 0.1, -0.12][at]),
	);
	// Cells per radian, the chance that a cell has a star, and its strength: many fine faint
	// stars, few large bright ones.
	for (const [cells, share, strength] of [
		[620, 0.03 + 0.1 * river, 0.07],
		[300, 0.02 + 0.03 * river, 0.3],
		[70, 0.05, 2.5],
	]) {
		const [px, py] = [Math.atan2(across, away) * cells, Math.asin(up) * cells];
		const [cx, cy] = [Math.floor(px), Math.floor(py)];
		// Depends on the cell alone, so all pixels around a star, in whichever thread, agree on
		// its place and colour. `Math.random` would tear it apart.
		const random = (salt) => {
			const value =
				Math.sin(cx * 127.1 + cy * 311.7 + salt * 74.7 + cells) * 43758.5453;
			return value - Math.floor(value);
		};
		if (random(1) > share) continue;
		// A star lies between 0.3 and 0.7 of its cell, away from the edges, because neighbouring
		// cells are not searched.
		const far = Math.hypot(
			px - cx - 0.3 - 0.4 * random(2),
			py - cy - 0.3 - 0.4 * random(3),
		);
		// Few stars are bright, and the air before the horizon swallows them.
		const size = (0.95 / width) * cells;
		const shine =
			brightness *
			strength *
			random(4) ** 5 *
			Math.min(1, up / 0.25) *
			Math.exp(-((far / size) ** 2));
		const warmth = 0.75 + 0.5 * random(5);
		light[0] += shine * warmth;
		light[1] += shine;
		light[2] += shine / warmth;
	}
	return light;
}

/** One layer of clouds, which light passes through and is scattered in. */
function layerOf(layer, noise, sun, haze, glow) {
	const {
		from,
		to,
		cover,
		size = 9,
		thickness = 12,
		fluff = 0.35,
		shift = [0, 0],
		stretch = 1,
		flat = 0.12,
		ambient = 1,
		steps = 160,
		far = 45,
	} = layer;
	const { billows, soft, fine } = noise;
	const high = to - from;
	// Works in kilometres and gives 0 to `thickness`. Rough calls leave out the fraying, which
	// saves two samples.
	const densityAt = (x, y, z, isRough) => {
		const level = (y - from) / high;
		if (level <= 0 || level >= 1) return 0;
		const px = (x + shift[0]) / (size * stretch);
		const pz = (z + shift[1]) / size;
		const region = sample(soft, px * 0.31 + 0.2, 0.37, pz * 0.31 + 0.7);
		// Noise decides where clouds gather: with a cover of 0.25, a region of 0.7 gives 0.55, and
		// one of 0.3 gives 0, where no billow can pass the threshold below.
		const covered = Math.min(1, Math.max(0, cover + (region - 0.5) * 1.5));
		const shape =
			smooth(0, flat, level) * (1 - smooth(0.35 * covered + 0.15, 1, level));
		const billow = sample(billows, px, y / size, pz) * shape;
		// Only what rises above 1 - covered is cloud: a billow of 0.7 at 0.55 gives 0.25 / 0.55,
		// about 0.45.
		let density = (billow - (1 - covered)) / Math.max(0.05, covered);
		if (density <= 0) return 0;
		if (!isRough) {
			const frayed =
				0.65 * sample(fine, px * 3.1, (y / size) * 3.1, pz * 3.1) +
				0.35 * sample(fine, px * 11.3, (y / size) * 11.3, pz * 11.3);
			// Takes more from thin places than from thick ones: with an edge of 0.28, 0.45 falls
			// to 0.24 while 1 stays 1.
			const edge = fluff * (1 - frayed);
			density = (density - edge) / (1 - edge);
			if (density <= 0) return 0;
		}
		return Math.min(1, density * 2.2) * thickness;
	};
	// Worked out once, for the middle of the layer. A `light` of the layer's own replaces the
	// sun's, though the sun still sets where shadows fall.
	const lit = layer.light ?? sunlightAt((from + to) / 2, sun[1], haze);
	const glowing = (direction, name) =>
		skyIn(direction, sun, haze).map(
			(each, at) => each + (glow ? glow[name][at] : 0),
		);
	const above = glowing(towards(radians(70), radians(180)), "high");
	const aside = glowing(towards(radians(12), radians(90)), "low");
	// Where the stretches towards the sun end. They grow, as what is near shades most finely: in a
	// layer 1.6 km high, from 32 m to 1.44 km.
	const way = [0.04, 0.1, 0.22, 0.45, 0.9, 1.8].map(
		(each) => (each * high) / 2,
	);
	return (behind, direction, clear) => {
		const start = reach(0.2, from, direction[1]);
		// Near the horizon the way through a layer gets very long; 14 times its height is the
		// limit, so that steps do not become too coarse.
		const end = Math.min(reach(0.2, to, direction[1]), start + 14 * high);
		const cosine =
			direction[0] * sun[0] + direction[1] * sun[1] + direction[2] * sun[2];
		const step = (end - start) / steps;
		// Each pixel starts at its own offset, which turns bands between steps into grain. Two
		// runs therefore differ slightly.
		const jitter = Math.random();
		let left = 1;
		const light = [0, 0, 0];
		let seenAt = 0;
		let seen = 0;
		for (let at = 0; at < steps && left > 0.01; at++) {
			// Within the loop this hides the layer's `far`, which counts again for the haze after
			// it.
			const far = start + (at + jitter) * step;
			const px = direction[0] * far;
			// The earth falls away below the sky.
			const py = 0.2 + direction[1] * far + (far * far) / (2 * 6371);
			const pz = direction[2] * far;
			const density = densityAt(px, py, pz, false);
			if (density <= 0) continue;
			let shade = 0;
			for (let ahead = 0, before = 0; ahead < way.length; ahead++) {
				const reached = way[ahead];
				const mid = (reached + before) / 2;
				shade +=
					densityAt(
						px + sun[0] * mid,
						py + sun[1] * mid,
						pz + sun[2] * mid,
						ahead > 2,
					) *
					(reached - before);
				before = reached;
			}
			// What passes through this step: a density of 12 over 0.01 km lets exp(-0.12), about
			// 0.89, through.
			const gone = Math.exp(-density * step);
			const level = (py - from) / high;
			// Light that was scattered several times gets farther and forgets where it came from.
			let direct = 0;
			// Each turn is weaker, but less shaded and more even in all directions, so thick
			// clouds do not go black inside.
			for (
				let turn = 0, a = 1, b = 1, c = 1;
				turn < 4;
				turn++, a *= 0.45, b *= 0.55, c *= 0.6
			)
				direct +=
					b *
					Math.exp(-shade * a) *
					(0.75 * phase(cosine, 0.75 * c) + 0.25 * phase(cosine, -0.25 * c));
			// The part that this step hides of what was still visible. Over the whole way these
			// parts add up to 1 - left.
			const share = left * (1 - gone);
			for (let color = 0; color < 3; color++)
				light[color] +=
					share *
					(lit[color] * direct * 2.1 +
						ambient *
							(above[color] * (0.35 + 0.65 * level) + 0.45 * aside[color]) *
							0.8);
			seenAt += share * far;
			seen += share;
			left *= gone;
		}
		// No cloud was met; this also keeps the mean distance below from dividing by 0.
		if (!seen) return behind;
		// What is far away has the colour of the air before it.
		const near = Math.exp(-seenAt / seen / far);
		// At a mean distance of 45 km, the default `far`, the cloud keeps about 0.37 of its own
		// light and takes the rest from the air.
		return behind.map(
			(each, color) =>
				left * each + near * light[color] + (1 - near) * seen * clear[color],
		);
	};
}

/** From light to a photo's colours, as a camera with film would. */
function develop(light, { exposure = 9, warmth = 1, color = 1.1 }) {
	const pixels = Buffer.alloc(width * height * 3);
	for (let at = 0; at < light.length; at += 3) {
		// Bright light nears 1 without reaching it, so highlights fade out softly. A warmth above
		// 1 lifts red and lowers blue.
		const film = [warmth, 1, 1 / warmth].map(
			(each, index) => 1 - Math.exp(-exposure * each * light[at + index]),
		);
		const grey = 0.25 * film[0] + 0.6 * film[1] + 0.15 * film[2];
		for (const [index, each] of film.entries()) {
			// Moves each colour away from grey, or towards it below 1: with 1.2, a 0.6 beside a
			// grey of 0.5 becomes 0.62.
			const value = Math.min(1, Math.max(0, grey + color * (each - grey)));
			const shown =
				value < 0.0031308 ? 12.92 * value : 1.055 * value ** (1 / 2.4) - 0.055;
			// A trace of grain, without which soft colours come in steps.
			pixels[at + index] = Math.min(255, 255 * shown + Math.random() * 1.6);
		}
	}
	return pixels;
}

/**
 * Raw pixels have no header, so ffmpeg must be told their format and size. It reads them from its
 * input and overwrites an older picture.
 */
function write(name, pixels) {
	const raw = [
		"-f",
		"rawvideo",
		"-pix_fmt",
		"rgb24",
		"-s",
		`${width}x${height}`,
	];
	execFileSync(
		"ffmpeg",
		[
			"-v",
			"error",
			"-y",
			...raw,
			"-i",
			"-",
			"-c:v",
			"libwebp",
			"-quality",
			"82",
			`${folder}/${name}.webp`,
		],
		{ input: pixels },
	);
}

// The workers run this same file and take the other branch.
if (isMainThread) {
	const names = process.argv.slice(2);
	const wanted = names.length ? names : Object.keys(skies);
	mkdirSync(folder, { recursive: true });
	const noise = Object.fromEntries(
		Object.entries(makeNoise()).map(([name, cube]) => {
			// Shared memory lets all threads read one copy of the cubes, where plain arrays would
			// be cloned for each worker.
			const shared = new Float32Array(new SharedArrayBuffer(cube.byteLength));
			shared.set(cube);
			return [name, shared];
		}),
	);
	for (const name of wanted) {
		// Three floats of 4 bytes for each pixel, about 34 MB at full size.
		const light = new Float32Array(
			new SharedArrayBuffer(width * height * 3 * 4),
		);
		const next = new Int32Array(new SharedArrayBuffer(4));
		const threads = Number(process.env.THREADS ?? availableParallelism());
		// The picture is developed only after all workers have ended, when each row is filled. An
		// error in one of them stops the run.
		await Promise.all(
			Array.from({ length: threads }, () => {
				const data = { sky: skies[name], noise, light, next };
				const worker = new Worker(new URL(import.meta.url), {
					workerData: data,
					env: process.env,
				});
				return new Promise((done, fail) => {
					worker.once("error", fail);
					worker.once("exit", done);
				});
			}),
		);
		write(name, develop(light, skies[name]));
		console.log(name);
	}
} else {
	const { sky, noise, light, next } = workerData;
	const row = rowsOf(sky, noise);
	// Adding returns the old value, so each row goes to exactly one thread, and a thread with easy
	// rows takes more of them. No two write to the same place, so the light needs no lock.
	for (let y = Atomics.add(next, 0, 1); y < height; y = Atomics.add(next, 0, 1))
		light.set(row(y), y * width * 3);
	parentPort.close();
}
