import { execFileSync } from "node:child_process";
import { writeFileSync } from "node:fs";
import { rate } from "./soundfont.mjs";

/** Two-pole filters after Robert Bristow-Johnson's cookbook. */
function filterOf(kind, hertz, decibels = 0, width = Math.SQRT1_2) {
	const w = (2 * Math.PI * hertz) / rate;
	const [cos, alpha] = [Math.cos(w), Math.sin(w) / (2 * width)];
	const a = 10 ** (decibels / 40);
	const root = 2 * Math.sqrt(a) * alpha;
	const [b, d] = {
		low: () => [
			[(1 - cos) / 2, 1 - cos, (1 - cos) / 2],
			[1 + alpha, -2 * cos, 1 - alpha],
		],
		high: () => [
			[(1 + cos) / 2, -1 - cos, (1 + cos) / 2],
			[1 + alpha, -2 * cos, 1 - alpha],
		],
		peak: () => [
			[1 + alpha * a, -2 * cos, 1 - alpha * a],
			[1 + alpha / a, -2 * cos, 1 - alpha / a],
		],
		shelf: () => [
			[
				a * (a + 1 + (a - 1) * cos + root),
				-2 * a * (a - 1 + (a + 1) * cos),
				a * (a + 1 + (a - 1) * cos - root),
			],
			[
				a + 1 - (a - 1) * cos + root,
				2 * (a - 1 - (a + 1) * cos),
				a + 1 - (a - 1) * cos - root,
			],
		],
	}[kind]();
	return [b[0] / d[0], b[1] / d[0], b[2] / d[0], d[1] / d[0], d[2] / d[0]];
}

export function filtered(samples, ...filter) {
	const [b0, b1, b2, a1, a2] = filterOf(...filter);
	const out = new Float32Array(samples.length);
	let [s1, s2] = [0, 0];
	for (let n = 0; n < samples.length; n++) {
		const value = samples[n];
		const result = b0 * value + s1;
		s1 = b1 * value - a1 * result + s2;
		s2 = b2 * value - a2 * result;
		out[n] = result;
	}
	return out;
}

/** The power that the ear hears, for each tenth of a second. */
function heardPowers(sides) {
	const heard = sides.map((side) =>
		filtered(filtered(side, "shelf", 1682, 4), "high", 38, 0, 0.5),
	);
	const block = Math.round(0.4 * rate);
	const powers = [];
	for (let from = 0; from < heard[0].length; from += block / 4) {
		let sum = 0;
		const end = Math.min(from + block, heard[0].length);
		for (const side of heard)
			for (let n = Math.round(from); n < end; n++) sum += side[n] ** 2;
		powers.push(sum / block);
	}
	return powers;
}

const decibels = (power) => -0.691 + 10 * Math.log10(power || 1e-9);

/** How loud it is to the ear (LUFS), where there is something to hear. */
export function loudnessOf(sides) {
	const mean = (list) => list.reduce((a, b) => a + b, 0) / (list.length || 1);
	const audible = heardPowers(sides).filter((power) => power > 10 ** -6.9);
	const gate = mean(audible) / 10;
	return decibels(mean(audible.filter((power) => power > gate)));
}

export const loudestMoment = (sides) =>
	decibels(Math.max(...heardPowers(sides)));

/** The kick pushes other parts back for a moment. */
function ducking(kicks, frames, depth, secondsBack) {
	const gain = new Float32Array(frames).fill(1);
	for (const sec of kicks) {
		const first = Math.round(sec * rate);
		const count = Math.min(frames - first, Math.round(secondsBack * rate));
		for (let n = 0; n < count; n++) {
			const back = n / (secondsBack * rate);
			const pushed = n < 200 ? n / 200 : 1;
			const value = 1 - depth * pushed * (1 - back) ** 2;
			gain[first + n] = Math.min(gain[first + n], value);
		}
	}
	return gain;
}

/** An echo that wanders from side to side. */
function addEcho([left, right], [toLeft, toRight], seconds, amount) {
	const delay = Math.round(seconds * rate);
	const feedback = 0.42;
	const [a, b] = [new Float32Array(left.length), new Float32Array(left.length)];
	for (let n = delay; n < left.length; n++) {
		a[n] = (left[n - delay] + right[n - delay]) / 2 + feedback * b[n - delay];
		b[n] = feedback * a[n - delay] + 0.2 * b[n - 1];
	}
	for (let n = 0; n < left.length; n++) {
		toLeft[n] += amount * a[n];
		toRight[n] += amount * b[n];
	}
}

/**
 * Puts parts together. Each is brought to its `level` (LUFS) first, so that a mix comes
 * out as it is written down whatever the instruments are like.
 */
export function mixParts(parts, kicks, bpm, seconds) {
	const frames = Math.round(seconds * rate);
	const silence = () => [new Float32Array(frames), new Float32Array(frames)];
	const [dry, room] = [silence(), silence()];
	for (const { mix, sides } of parts) {
		let sound = sides;
		const { low = 90, high, pan = 0, echo, duck } = mix;
		if (low) sound = sound.map((side) => filtered(side, "high", low));
		if (high) sound = sound.map((side) => filtered(side, "low", high));
		const gain = 10 ** ((mix.level - loudnessOf(sound)) / 20);
		const pushed = duck && ducking(kicks, frames, duck, 45 / bpm);
		const placed = sound.map((side, index) => {
			const towards = index ? pan : -pan;
			const factor = gain * Math.min(1, 1 + towards);
			return side.map((value, n) => value * factor * (pushed ? pushed[n] : 1));
		});
		if (echo) addEcho(placed, dry, (60 / bpm) * 0.75, echo);
		for (const side of [0, 1])
			for (let n = 0; n < frames; n++) {
				dry[side][n] += placed[side][n];
				room[side][n] += placed[side][n] * (mix.room ?? 0.15);
			}
	}
	return { dry, room };
}

export function writeRaw(path, [left, right]) {
	const both = new Float32Array(left.length * 2);
	for (let n = 0; n < left.length; n++) {
		both[2 * n] = left[n];
		both[2 * n + 1] = right[n];
	}
	writeFileSync(path, Buffer.from(both.buffer));
}

const raw = ["-f", "f32le", "-ar", `${rate}`, "-ac", "2"];

export function ffmpeg(...args) {
	return execFileSync("ffmpeg", ["-y", "-hide_banner", ...args.flat()], {
		maxBuffer: 1 << 28,
		stdio: ["ignore", "pipe", "pipe"],
	});
}

/** The sound of a room: noise that fades, the high tones first. */
function roomSound(path, seconds, chance) {
	const frames = Math.round(seconds * rate);
	const sides = [0, 1].map(() => {
		const side = new Float32Array(frames);
		let smooth = 0;
		for (let n = 0; n < frames; n++) {
			const age = n / frames;
			const soft = 0.25 + 0.6 * age;
			smooth = soft * smooth + (1 - soft) * (2 * chance() - 1);
			side[n] = smooth * 10 ** (-3 * age) * Math.min(1, n / 400);
		}
		return filtered(side, "high", 220);
	});
	const power = Math.sqrt(sides[0].reduce((sum, v) => sum + v * v, 0));
	writeRaw(
		path,
		sides.map((side) => side.map((value) => value / power)),
	);
}

/** Of a file, by the broadcasters' rule: loudness and highest true peak. */
export function measured(path) {
	const args = ["-i", path, "-af", "ebur128=peak=true", "-f", "null", "-"];
	const text = execFileSync("sh", [
		...["-c", 'ffmpeg -hide_banner -nostats "$@" 2>&1', "sh"],
		...args,
	]).toString();
	const last = (pattern) => Number([...text.matchAll(pattern)].at(-1)?.[1]);
	return {
		loudness: last(/I:\s+(-?[\d.]+) LUFS/g),
		peak: last(/Peak:\s+(-?[\d.]+) dBFS/g),
		range: last(/LRA:\s+(-?[\d.]+) LU/g),
	};
}

/** All tracks are as loud as each other. */
const wantedLoudness = -16;
/** In decibels: what phones do to a sound needs some room. */
const highestPeak = -1;

/**
 * The finished sound as a file that phones play. The tones that make speech clear are a
 * little softer, so that a voice finds room.
 */
export function master(
	{ dry, room },
	path,
	scratch,
	{ roomSec = 1.8, chance, bits },
) {
	const [dryFile, roomFile, toneFile, mixed] = ["dry", "room", "ir", "mix"].map(
		(name) => `${scratch}.${name}.raw`,
	);
	writeRaw(dryFile, dry);
	writeRaw(roomFile, room);
	roomSound(toneFile, roomSec, chance);
	const inputs = [dryFile, roomFile, toneFile].flatMap((f) => [
		...raw,
		"-i",
		f,
	]);
	const seconds = dry[0].length / rate;
	const glue =
		"acompressor=threshold=-20dB:ratio=1.6:attack=25:release=220:knee=6";
	const tone = `highpass=f=28,equalizer=f=2600:t=o:w=1.6:g=-2.5,${glue}`;
	ffmpeg(
		inputs,
		"-filter_complex",
		`[1][2]afir=gtype=none[wet];[0][wet]amix=inputs=2:normalize=0,${tone}`,
		["-t", `${seconds}`, ...raw, mixed],
	);
	const fade = `afade=t=out:st=${seconds - 0.35}:d=0.35`;
	const trial = `${scratch}.wav`;
	let gain = 0;
	const play = (most) => {
		// Peaks are held below full level also between the samples.
		const limit = `aresample=176400,alimiter=limit=${most}:attack=4:release=90:level=0`;
		const chain = `volume=${gain}dB,${limit},aresample=${rate},${fade}`;
		ffmpeg(raw, "-i", mixed, "-af", chain, "-c:a", "pcm_s24le", trial);
	};
	for (let round = 0; round < 3; round++) {
		play(0.8);
		gain += wantedLoudness - measured(trial).loudness;
	}
	// The encoder makes some peaks higher.
	let most = 0.8;
	do {
		play(most.toFixed(3));
		encode(trial, path, bits);
		most *= 0.94;
	} while (measured(path).peak > highestPeak);
}

/** The encoder's other method makes single peaks far above full level out of some sounds. */
export const aac = ["-c:a", "aac", "-aac_coder", "fast"];

function encode(from, to, bits = 128) {
	ffmpeg(
		["-i", from, ...aac, "-b:a", `${bits}k`],
		["-map_metadata", "-1", "-movflags", "+faststart", to],
	);
}
