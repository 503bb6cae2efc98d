import { dice } from "../arrange.mjs";
import { filtered } from "../mix.mjs";
import { rate } from "../soundfont.mjs";

// Sounds of wind, water and air, worked out from noise.

const chance = dice("noises");
const frames = (seconds) => Math.round(seconds * rate);

const series = (seconds, valueAt) =>
	Float32Array.from({ length: frames(seconds) }, (_, n) => valueAt(n / rate));

export const noise = (seconds) => series(seconds, () => 2 * chance() - 1);

const smooth = (x) => x * x * (3 - 2 * x);

/** Slow changes between 0 and 1, `perSecond` times. */
function wander(seconds, perSecond) {
	const points = Array.from({ length: seconds * perSecond + 3 }, () =>
		chance(),
	);
	return (sec) => {
		const at = sec * perSecond;
		const [before, after] = [
			points[Math.floor(at)],
			points[Math.floor(at) + 1],
		];
		return before + (after - before) * smooth(at % 1);
	};
}

/** Noise through a window that moves: `hertzAt` is its middle, `width` how open it is. */
export function moving(seconds, hertzAt, loudAt, width = 0.7) {
	let [low, band] = [0, 0];
	return series(seconds, (sec) => {
		const tune = 2 * Math.sin((Math.PI * Math.min(8000, hertzAt(sec))) / rate);
		low += tune * band;
		band += tune * (2 * chance() - 1 - low - width * band);
		return band * loudAt(sec);
	});
}

export const mixed = (...sounds) =>
	sounds
		.reduce((longest, s) => (s.length > longest.length ? s : longest))
		.map((_, n) => sounds.reduce((sum, sound) => sum + (sound[n] ?? 0), 0));

/** Two sides that are alike, but not the same. */
export const wide = (make) => [make(), make()];

/** Air that something fast pushes aside; `peak` is when it passes. */
export const whoosh = (seconds, lowest, highest, peak = 0.55) => {
	const pass = (sec) => {
		const at = sec / seconds;
		return at < peak ? smooth(at / peak) : smooth((1 - at) / (1 - peak));
	};
	return wide(() =>
		moving(
			seconds,
			(sec) => lowest * (highest / lowest) ** pass(sec),
			(sec) => pass(sec) ** 1.6,
			0.5,
		),
	);
};

export const wind = (seconds) =>
	wide(() => {
		const gust = wander(seconds, 0.8);
		return moving(
			seconds,
			(sec) => 250 + 700 * gust(sec),
			(sec) => 0.25 + gust(sec),
			0.25,
		);
	});

export const waves = (seconds) =>
	wide(() => {
		const roll = (sec) => Math.sin((Math.PI * sec) / 4.2) ** 2;
		return mixed(
			moving(
				seconds,
				(sec) => 500 + 1600 * roll(sec),
				(sec) => 0.08 + roll(sec) ** 1.5,
				1.3,
			),
			moving(
				seconds,
				() => 140,
				(sec) => 0.5 * roll(sec - 0.5),
				1,
			),
		);
	});

/** Single drops over their even murmur. */
export const rain = (seconds, drops, murmur) =>
	wide(() => {
		const hiss = filtered(
			filtered(noise(seconds), "high", 900),
			"low",
			7500,
		).map((value) => value * murmur);
		for (let drop = 0; drop < drops * seconds; drop++) {
			const first = Math.floor(chance() * hiss.length);
			const [hertz, loud] = [1200 + 3500 * chance(), 0.5 * chance() ** 3];
			for (let n = 0; n < 500 && first + n < hiss.length; n++)
				hiss[first + n] +=
					loud * Math.exp(-n / 70) * Math.sin((2 * Math.PI * hertz * n) / rate);
		}
		return hiss;
	});

/** Bubbles that rise in a stream or a glass: each whistles upwards as it closes. */
export const bubbles = (seconds, perSecond, lowest = 350) =>
	wide(() => {
		const water = moving(
			seconds,
			() => 900,
			() => 0.05,
			1.2,
		);
		for (let bubble = 0; bubble < perSecond * seconds; bubble++) {
			const first = Math.floor(chance() * water.length);
			const hertz = lowest * (1 + 3 * chance() ** 2);
			const loud = 0.12 + 0.3 * chance() ** 3;
			let phase = 0;
			for (let n = 0; n < 2600 && first + n < water.length; n++) {
				phase += (hertz * (1 + n / 5200)) / rate;
				water[first + n] +=
					loud * Math.exp(-n / 620) * Math.sin(2 * Math.PI * phase);
			}
		}
		return water;
	});

export const fire = (seconds) =>
	wide(() => {
		const glow = wander(seconds, 2);
		const burning = moving(
			seconds,
			() => 180,
			(sec) => 0.25 + 0.3 * glow(sec),
			1,
		);
		for (let crack = 0; crack < 14 * seconds; crack++) {
			const first = Math.floor(chance() * burning.length);
			const loud = 0.9 * chance() ** 4;
			const short = 20 + 140 * chance();
			for (let n = 0; n < 900 && first + n < burning.length; n++)
				burning[first + n] += loud * Math.exp(-n / short) * (2 * chance() - 1);
		}
		return burning;
	});

export const thunder = (seconds) =>
	wide(() => {
		const rolls = [0.05, 0.5, 1.1, 1.9].map((at) => [at, 0.5 + chance()]);
		const loudAt = (sec) =>
			rolls.reduce(
				(sum, [at, loud]) =>
					sec < at ? sum : sum + loud * Math.exp((at - sec) * 1.7),
				0,
			) * Math.min(1, seconds - sec);
		const crack = (sec) => Math.exp(-sec * 9);
		return mixed(
			moving(seconds, (sec) => 70 + 120 * Math.exp(-sec), loudAt, 0.9),
			moving(
				seconds,
				() => 1500,
				(sec) => 0.5 * crack(sec),
				1.4,
			),
		);
	});

/** Wings rubbed together: short high tones in groups. */
export const crickets = (seconds) =>
	wide(() => {
		const [first, second] = [4300 + 300 * chance(), 4900 + 300 * chance()];
		const chirp = (sec, hertz, every, shift) => {
			const inGroup = (sec + shift) % every;
			const wing = Math.sin(2 * Math.PI * 28 * inGroup) ** 2;
			return inGroup < 0.32
				? wing *
						Math.sin(2 * Math.PI * hertz * sec) *
						Math.sin((Math.PI * inGroup) / 0.32)
				: 0;
		};
		const shift = chance();
		return series(
			seconds,
			(sec) =>
				0.5 * chirp(sec, first, 0.72, shift) +
				0.25 * chirp(sec, second, 1.13, 2 * shift) +
				0.004 * (2 * chance() - 1),
		);
	});

/** A tone whose height and loudness follow curves. */
export function tone(seconds, hertzAt, loudAt, shape = Math.sin) {
	let phase = 0;
	return series(seconds, (sec) => {
		phase += hertzAt(sec) / rate;
		return loudAt(sec) * shape(2 * Math.PI * phase);
	});
}
