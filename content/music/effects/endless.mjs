import { dice } from "../arrange.mjs";
import { filtered } from "../mix.mjs";
import { rate } from "../soundfont.mjs";
import { mixed, wide } from "./noises.mjs";
import { recording } from "./recordings.mjs";

// Sounds that go on for as long as a film needs them: each is a ring, whose end leads
// into its beginning.

const chance = dice("endless");

/** The encoder's blocks fill the ring, or it would add silence to the last one. */
const frames = 1024 * 646;
const seconds = frames / rate;

const silence = () => new Float32Array(frames);
const noise = () => silence().map(() => 2 * chance() - 1);
const scaled = (sound, factor) => sound.map((value) => value * factor);

/** A filter that has heard the end of the ring when it begins. */
function toned(ring, ...filter) {
	const twice = new Float32Array(2 * frames);
	twice.set(ring);
	twice.set(ring, frames);
	return filtered(twice, ...filter).slice(frames);
}

function add(ring, first, count, valueAt) {
	for (let n = 0; n < count; n++) ring[(first + n) % frames] += valueAt(n);
}

/** Slow changes between 0 and 1, which end as they began. */
function wander(changes) {
	const points = Array.from({ length: changes }, chance);
	return (n) => {
		const at = (n / frames) * changes;
		const [before, after] = [Math.floor(at), Math.floor(at) + 1].map(
			(index) => points[index % changes],
		);
		const part = at % 1;
		return before + (after - before) * part * part * (3 - 2 * part);
	};
}

/** Noise through a window that moves, after a first round that nobody hears. */
function moving(hertzAt, loudAt, width) {
	const [air, out] = [noise(), silence()];
	let [low, band] = [0, 0];
	for (let round = 0; round < 2; round++)
		for (let n = 0; n < frames; n++) {
			const tune = 2 * Math.sin((Math.PI * hertzAt(n)) / rate);
			low += tune * band;
			band += tune * (air[n] - low - width * band);
			out[n] = band * loudAt(n);
		}
	return out;
}

const pieces = 34;

/**
 * A short recording made as long as the ring: pieces from anywhere in it flow into each
 * other, so that nothing is heard to come again. All sides take the same pieces.
 */
function lengthened(sides) {
	const step = frames / pieces;
	const out = sides.map(silence);
	const latest = sides[0].length - 2 * step - 1;
	let from = 0;
	for (let piece = 0; piece < pieces; piece++) {
		// Far enough from the piece before that they don't hum together.
		from = (from + latest * (0.25 + 0.5 * chance())) % latest;
		const start = Math.floor(from);
		for (const [side, sound] of sides.entries())
			add(
				out[side],
				piece * step,
				2 * step,
				(n) => sound[start + n] * Math.sin((Math.PI * n) / (2 * step)),
			);
	}
	return out;
}

/** The recordings end where these high tones begin. */
const spray = (from, loud) =>
	scaled(toned(toned(noise(), "high", from), "high", from), loud);

export const rain = () =>
	lengthened(
		["L", "R"].map((side) => recording(`SeattleRain...(${side})`)),
	).map((side) => mixed(side, spray(7500, 0.05)));

export const stream = () =>
	wide(() => {
		const [river] = lengthened([recording("River")]);
		const water = scaled(river, 0.16);
		// Bubbles whistle upwards as they close.
		for (let bubble = 0; bubble < 40 * seconds; bubble++) {
			const hertz = 420 * (1 + 3 * chance() ** 2);
			const loud = 0.02 + 0.09 * chance() ** 3;
			let phase = 0;
			add(water, Math.floor(chance() * frames), 3200, (n) => {
				phase += (hertz * (1 + n / 6000)) / rate;
				const swell = Math.min(1, n / 60) * Math.exp(-n / 560);
				return loud * swell * Math.sin(2 * Math.PI * phase);
			});
		}
		return mixed(water, spray(6000, 0.004));
	});

export const fire = () => {
	const glow = wander(19);
	const cracks = [silence(), silence()];
	const crack = (at, loud) => {
		const [hertz, short] = [900 + 4200 * chance(), 25 + 130 * chance()];
		const [place, turn] = [chance(), (2 * Math.PI * hertz) / rate];
		const snap = (n) =>
			Math.exp(-n / short) *
			(0.6 * Math.sin(turn * n) + 0.8 * (2 * chance() - 1));
		const sound = filtered(
			Float32Array.from({ length: 1200 }, (_, n) => snap(n)),
			...["low", 7000],
		);
		for (const [side, near] of [1 - place, place].entries())
			add(cracks[side], at, 1200, (n) => loud * (0.4 + 0.6 * near) * sound[n]);
	};
	// Wood cracks in bursts: a loud one, and small ones that follow it.
	for (let burst = 0; burst < 5 * seconds; burst++) {
		const at = Math.floor(chance() * frames);
		const loud = 0.03 + 0.2 * chance() ** 3;
		crack(at, loud);
		for (let after = 0; after < 6 * chance(); after++)
			crack(
				at + Math.floor(chance() ** 2 * 0.35 * rate),
				loud * 0.4 * chance(),
			);
	}
	return cracks.map((side) =>
		mixed(
			side,
			moving(
				() => 130,
				(n) => 0.2 + 0.08 * glow(n),
				1.1,
			),
			moving(
				(n) => 500 + 500 * glow(n),
				(n) => 0.03 + 0.03 * glow(n),
				1.4,
			),
		),
	);
};

export const wind = () =>
	wide(() => {
		const gust = wander(11);
		return moving(
			(n) => 260 + 620 * gust(n),
			(n) => 0.35 + 0.65 * gust(n),
			0.3,
		);
	});

/** No wave is like the one before. */
export const waves = () => {
	const sizes = [0.8, 1, 0.65, 0.9];
	const starts = [0, 0.24, 0.52, 0.73, 1].map((part) => part * frames);
	const roll = (n) => {
		const wave = starts.findLastIndex((start) => start <= n);
		const at = (n - starts[wave]) / (starts[wave + 1] - starts[wave]);
		// It breaks faster than it runs out.
		return sizes[wave] * Math.sin(Math.PI * at ** 0.7) ** 2;
	};
	return wide(() =>
		mixed(
			moving(
				(n) => 450 + 1900 * roll(n),
				(n) => 0.14 + roll(n) ** 1.4,
				1.3,
			),
			moving(
				() => 130,
				(n) => 0.15 + 0.5 * roll(n),
				1,
			),
		),
	);
};

/** Wings rubbed together, far and near, in a warm night's air. */
export const crickets = () => {
	const singers = [
		...[{ hertz: 4310, groups: 21, loud: 0.4 }],
		...[{ hertz: 4870, groups: 13, loud: 0.22 }],
		...[{ hertz: 4540, groups: 17, loud: 0.12 }],
	].map((singer) => ({ ...singer, place: chance(), shift: chance() }));
	const songs = [silence(), silence()];
	for (const { hertz, groups, loud, place, shift } of singers)
		for (let group = 0; group < groups; group++) {
			const late = 0.12 * chance();
			const first = Math.floor(((group + shift + late) / groups) * frames);
			const count = Math.floor((0.26 + 0.1 * chance()) * rate);
			for (const [side, near] of [1 - place, place].entries())
				add(songs[side], first, count, (n) => {
					const wing = Math.sin((Math.PI * 28 * n) / rate) ** 2;
					const swell = Math.sin((Math.PI * n) / count);
					const tone = Math.sin((2 * Math.PI * hertz * n) / rate);
					return loud * (0.3 + 0.7 * near) * wing * swell * tone;
				});
		}
	const air = wander(7);
	return songs.map((side) =>
		mixed(
			side,
			moving(
				(n) => 300 + 250 * air(n),
				(n) => 0.02 + 0.015 * air(n),
				0.8,
			),
		),
	);
};
