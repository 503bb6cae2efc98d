// How the sun stands (degrees above the horizon, and to the side), how much dust is in the air,
// and which clouds there are, the highest first. Lengths are in kilometres.
const heap = { from: 1.3, to: 2.9, size: 6.5, fluff: 0.7, thickness: 14, steps: 140 };
/**
 * `flat` is the share of the layer's height over which its underside fades in: here 0.3 of 0.5 km,
 * so 150 m.
 */
const flock = { from: 4.6, to: 5.1, size: 4.2, fluff: 0.65, thickness: 7, flat: 0.3 };
/**
 * `stretch` lengthens the pattern from side to side only: 16 km times 5 makes 80 km across,
 * against 16 km away from the viewer.
 */
const veil = { from: 8, to: 8.6, size: 16, stretch: 5, fluff: 0.9, thickness: 0.9, flat: 0.4 };

/**
 * What follows a spread overrides it, so the heaps of `towers` reach from 1.3 up to 5 km. The
 * order of `clouds` matters because the renderer lays each layer over the ones before it. With the
 * sun just below the horizon, as in `fire`, high clouds are still lit, since they see past the
 * earth's edge. At -9 degrees in `blueHour` that light is zero, so its clouds bring their own
 * `light`.
 */
export const skies = {
	clear: { sun: [45, 75], haze: 0.006, exposure: 17, color: 1.2, clouds: [{ ...veil, cover: 0.25 }] },
	fair: { sun: [42, 60], haze: 0.007, exposure: 16, color: 1.2, clouds: [{ ...heap, cover: 0.25, shift: [2, 31] }] },
	towers: { sun: [30, 100], haze: 0.008, exposure: 15, color: 1.2, clouds: [{ ...heap, to: 5, size: 9, cover: 0.24, shift: [13, 25] }] },
	veils: { sun: [40, 50], haze: 0.007, exposure: 16, color: 1.2, clouds: [{ ...veil, cover: 0.5, thickness: 1.6, stretch: 3 }] },
	flock: { sun: [30, 70], haze: 0.008, exposure: 13, color: 1.2, clouds: [{ ...flock, cover: 0.36 }] },
	golden: { sun: [8, 35], haze: 0.012, exposure: 18, color: 1.2, clouds: [{ ...veil, cover: 0.4 }, { ...heap, cover: 0.3, shift: [1, 9] }] },
	sunset: { sun: [1.5, 10], haze: 0.012, exposure: 24, color: 1.25, warmth: 1.02, glow: { high: [0.004, 0.008, 0.018], low: [0.01, 0.006, 0.01] }, clouds: [{ ...flock, cover: 0.36, shift: [4, 2] }] },
	fire: { sun: [-0.6, -20], haze: 0.01, exposure: 60, color: 1.3, glow: { high: [0.001, 0.003, 0.009], low: [0.006, 0.002, 0.004] }, clouds: [{ ...flock, cover: 0.4, shift: [9, 6], ambient: 0.7 }] },
	pink: { sun: [-1.5, 120], haze: 0.008, exposure: 90, color: 1.2, glow: { high: [0.001, 0.0025, 0.007], low: [0.005, 0.0035, 0.005] }, clouds: [{ ...veil, cover: 0.5, stretch: 3 }] },
	blueHour: { sun: [-9, 30], haze: 0.008, exposure: 1, color: 1.15, glow: { high: [0.02, 0.085, 0.32], low: [0.8, 0.5, 0.42] }, clouds: [{ ...veil, cover: 0.5, stretch: 3, shift: [2, 15], light: [0.25, 0.12, 0.2] }] },
	grey: { sun: [50, 60], haze: 0.02, exposure: 14, color: 0.7, clouds: [{ ...heap, from: 1.2, to: 2, cover: 0.62, size: 5, thickness: 5, fluff: 0.5 }] },
	storm: { sun: [25, 130], haze: 0.015, exposure: 9, color: 0.9, clouds: [{ ...flock, cover: 0.8, thickness: 10 }, { ...heap, from: 1, to: 3.4, cover: 0.45, size: 7, thickness: 16, ambient: 0.8, shift: [5, 3] }] },
	stars: { sun: [-30, 0], exposure: 1, stars: 8, glow: { high: [0.008, 0.016, 0.045], low: [0.07, 0.07, 0.09] } },
	moonlight: { sun: [38, 40], exposure: 1.2, haze: 0.004, stars: 2.5, warmth: 0.85, color: 0.9, clouds: [{ ...heap, cover: 0.3, shift: [7, 18] }] },
};
