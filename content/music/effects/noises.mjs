import { dice } from "../arrange.mjs";
import { rate } from "../soundfont.mjs";

// Sounds of wind, water and air, worked out from noise.

const chance = dice("noises");
const frames = (seconds) => Math.round(seconds * rate);

const series = (seconds, valueAt) =>
	Float32Array.from({ length: frames(seconds) }, (_, n) => valueAt(n / rate));

const smooth = (x) => x * x * (3 - 2 * x);

/** Noise through a window that moves: `hertzAt` is its middle, `width` how open it is. */
function moving(seconds, hertzAt, loudAt, width = 0.7) {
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

/** Bubbles that rise in a glass: each whistles upwards as it closes. */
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

/** A tone whose height and loudness follow curves. */
export function tone(seconds, hertzAt, loudAt, shape = Math.sin) {
	let phase = 0;
	return series(seconds, (sec) => {
		phase += hertzAt(sec) / rate;
		return loudAt(sec) * shape(2 * Math.PI * phase);
	});
}
