// How stickers move. Each movement gives, for a moment from 0 to 1 of its loop, where the
// drawing is: x and y in its own pixels (it is 128 wide), angles in degrees.

const turn = 2 * Math.PI;
const wave = (t, times = 1) => Math.sin(t * turn * times);
/** From 0 up to 1 and back between two moments, else 0. */
const hump = (t, from, to) =>
	t <= from || t >= to ? 0 : Math.sin(((t - from) / (to - from)) * Math.PI);
/** Shakes that fade out. */
const fading = (t, times) => Math.sin(t * turn * times) * (1 - t) ** 2;

const hop =
	(height, squash = 0.12) =>
	(t) => {
		const up = hump(t, 0.15, 0.6);
		const down = hump(t, 0, 0.15) + hump(t, 0.6, 0.78);
		return {
			...{ y: -height * up, at: [64, 122] },
			scaleX: 1 + squash * down - squash * 0.5 * up,
			scaleY: 1 - squash * down + squash * 0.5 * up,
		};
	};
const sideways =
	(degrees, at, times = 1) =>
	(t) => ({
		...{ turn: degrees * wave(t, times), at },
	});
const point = (x, y) => (t) => {
	const away = hump(t, 0, 0.45) + hump(t, 0.45, 0.9);
	return { x: x * away, y: y * away };
};

/** By name: how many seconds a loop takes, and the movement. */
export const movements = {
	beat: [
		1.1,
		(t) => ({ scale: 1 + 0.16 * hump(t, 0, 0.28) + 0.1 * hump(t, 0.28, 0.6) }),
	],
	pulse: [1.2, (t) => ({ scale: 1 + 0.1 * wave(t), turn: 4 * wave(t, 2) })],
	grow: [1.6, (t) => ({ scale: 0.94 + 0.16 * hump(t, 0, 0.9), at: [64, 110] })],
	breathe: [2.4, (t) => ({ scaleY: 1 + 0.05 * wave(t), at: [64, 120] })],
	pant: [0.7, (t) => ({ scaleY: 1 + 0.05 * wave(t), at: [64, 120] })],
	laugh: [
		0.9,
		(t) => ({ y: -7 * Math.abs(wave(t, 1)), turn: 7 * wave(t), at: [64, 110] }),
	],
	roll: [1.8, (t) => ({ turn: 360 * (t - wave(t) / turn) })],
	nod: [1.6, (t) => ({ y: 6 * hump(t, 0, 0.35) + 5 * hump(t, 0.35, 0.7) })],
	tilt: [1.8, sideways(11, [64, 110])],
	wobble: [1, sideways(13, [64, 122], 1)],
	sway: [2.4, sideways(8, [64, 126])],
	swing: [2, sideways(14, [64, 8])],
	ring: [1.4, (t) => ({ turn: 24 * fading(t, 5), at: [64, 10] })],
	dance: [
		1.2,
		(t) => ({
			...{ turn: 10 * wave(t), y: -9 * Math.abs(wave(t)), at: [64, 122] },
		}),
	],
	shake: [0.6, (t) => ({ turn: 14 * wave(t, 2), y: 4 * wave(t, 4) })],
	tremble: [0.5, (t) => ({ x: 3 * wave(t, 3), turn: 2 * wave(t, 2) })],
	rage: [
		0.8,
		(t) => ({ x: 3.5 * wave(t, 4), scale: 1 + 0.08 * hump(t, 0, 1) }),
	],
	sob: [1, (t) => ({ y: 4 * Math.abs(wave(t, 2)), tears: t })],
	melt: [2.6, (t) => ({ scaleY: 1 - 0.07 * hump(t, 0, 1), at: [64, 124] })],
	jump: [1.2, hop(20)],
	bounce: [0.9, hop(21, 0.18)],
	squash: [
		1.2,
		(t) => ({
			...{ scaleY: 1 - 0.16 * fading(t, 2), scaleX: 1 + 0.12 * fading(t, 2) },
			at: [64, 122],
		}),
	],
	stomp: [
		1,
		(t) => ({ turn: 7 * wave(t), y: -6 * Math.abs(wave(t)), at: [64, 124] }),
	],
	waddle: [1, sideways(10, [64, 122])],
	float: [2.6, (t) => ({ y: -8 * wave(t), turn: 4 * wave(t + 0.2) })],
	drift: [2.6, (t) => ({ x: 10 * wave(t), y: 2 * wave(t, 2) })],
	drive: [
		1,
		(t) => ({ y: -2.5 * Math.abs(wave(t, 2)), turn: 1.5 * wave(t, 2) }),
	],
	flutter: [
		0.8,
		(t) => ({
			scaleX: 1 - 0.22 * hump(t, 0, 1),
			y: -7 * wave(t),
			turn: 5 * wave(t),
		}),
	],
	leap: [1.8, (t) => ({ y: -16 * wave(t), turn: -14 * Math.cos(t * turn) })],
	fly: [2, (t) => ({ x: 9 * wave(t), y: -9 * wave(t), turn: 4 * wave(t, 2) })],
	launch: [
		1.6,
		(t) => ({ x: 9 * hump(t, 0, 1) + wave(t, 8), y: -9 * hump(t, 0, 1) }),
	],
	fall: [2.4, (t) => ({ y: 8 * wave(t), turn: 16 * wave(t, 1), at: [64, 20] })],
	flame: [
		0.8,
		(t) => ({
			...{ scaleY: 1 + 0.08 * wave(t), skew: 5 * wave(t + 0.25) },
			at: [64, 122],
		}),
	],
	burst: [
		1.5,
		(t) => ({
			scale: 1 - 0.14 * hump(t, 0, 0.18) + 0.16 * hump(t, 0.18, 0.5),
			turn: -8 * hump(t, 0.1, 0.6),
		}),
	],
	stamp: [
		1.5,
		(t) => ({ scale: 1 + 0.22 * hump(t, 0, 0.3), turn: -8 * hump(t, 0, 0.5) }),
	],
	clap: [
		0.7,
		(t) => ({ scale: 1 + 0.1 * hump(t, 0, 0.5), turn: -5 * wave(t) }),
	],
	clink: [1.6, (t) => ({ turn: 12 * fading(t, 3), at: [64, 118] })],
	wave: [1, sideways(16, [70, 118])],
	spin: [1.6, (t) => ({ turn: 360 * t })],
	spinSlow: [6, (t) => ({ turn: 360 * t })],
	flip: [
		2.4,
		(t) => ({ turn: 180 * Math.min(1, Math.max(0, t * 2.5 - 0.8)) ** 2 }),
	],
	twinkle: [1.6, (t) => ({ scale: 1 + 0.07 * wave(t), twinkle: t })],
	shine: [1.8, (t) => ({ scale: 1 + 0.05 * wave(t), turn: 5 * wave(t) })],
	flash: [
		1.2,
		(t) => ({
			scale: 1 + 0.1 * hump(t, 0, 0.3),
			opacity: 1 - 0.25 * hump(t, 0.4, 0.9),
		}),
	],
	/** As if it was drawn again and again. */
	scrawl: [
		0.6,
		(t) => {
			const drawing = Math.floor(t * 3) % 3;
			return {
				turn: [0, -2.2, 1.8][drawing],
				scaleX: [1, 1.025, 0.985][drawing],
				scaleY: [1, 0.98, 1.02][drawing],
			};
		},
	],
	pin: [
		1.4,
		(t) => ({
			y: -18 * hump(t, 0, 0.5),
			turn: 8 * fading(t, 2),
			at: [64, 122],
		}),
	],
	pointRight: [1.1, point(12, 0)],
	pointLeft: [1.1, point(-12, 0)],
	pointDown: [1.1, point(0, 12)],
	pointUp: [1.1, point(0, -12)],
};
