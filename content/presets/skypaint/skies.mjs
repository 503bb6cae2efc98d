// How the sun stands (degrees above the horizon, and to the side), how much dust is in the air,
// and which clouds there are, the highest first. Lengths are in kilometres.
const heap = {
	from: 1.3,
	to: 2.9,
	size: 6.5,
	fluff: 0.7,
	thickness: 14,
	steps: 320,
};
const flock = {
	from: 4.4,
	to: 5.4,
	size: 6,
	fluff: 0.85,
	thickness: 2.5,
	flat: 0.5,
};
const veil = {
	from: 8,
	to: 8.6,
	size: 16,
	stretch: 5,
	fluff: 0.9,
	thickness: 0.9,
	flat: 0.4,
};

export const skies = {
	clear: {
		sun: [45, 75],
		haze: 0.006,
		exposure: 17,
		color: 1.2,
		clouds: [{ ...veil, cover: 0.25 }],
	},
	fair: {
		sun: [42, 60],
		haze: 0.007,
		exposure: 16,
		color: 1.2,
		clouds: [{ ...heap, cover: 0.25, shift: [2, 31] }],
	},
	// Clouds at all heights: houses leave only the upper sky to be seen, and hills the lower one.
	towers: {
		sun: [38, 100],
		haze: 0.007,
		exposure: 18,
		color: 1.15,
		clouds: [{ ...heap, to: 3.4, size: 5, cover: 0.34, shift: [11, 44] }],
	},
	veils: {
		sun: [40, 50],
		haze: 0.007,
		exposure: 16,
		color: 1.2,
		clouds: [{ ...veil, cover: 0.5, thickness: 1.6, stretch: 3 }],
	},
	// In the evening, the sun stands behind the camera: then it shines on what the photo shows.
	sunset: {
		sun: [1, 110],
		haze: 0.007,
		exposure: 52,
		color: 1.25,
		glow: { high: [0.001, 0.002, 0.005], low: [0.005, 0.003, 0.004] },
		clouds: [
			{ ...veil, cover: 0.6, stretch: 3, thickness: 2, shift: [3, 8] },
			{ ...flock, cover: 0.4, stretch: 1.5, shift: [4, 2] },
		],
	},
	grey: {
		sun: [50, 150],
		haze: 0.008,
		exposure: 11,
		color: 1.1,
		clouds: [
			{
				...heap,
				from: 1.4,
				to: 3.6,
				cover: 0.42,
				size: 6,
				thickness: 12,
				shift: [21, 12],
			},
		],
	},
};
