/** Without colours, or with one that lies over everything. What the values mean is told in `grade.mjs`. */
export const blackAndWhiteLooks = {
	mono: { name: "Mono", grey: [0.34, 0.52, 0.14], contrast: 1.24 },
	noir: {
		name: "Noir",
		grey: [0.62, 0.34, 0.04],
		exposure: -0.3,
		contrast: 1.66,
		middle: 0.86,
	},
	silver: {
		name: "Silver",
		grey: [0.5, 0.4, 0.1],
		exposure: 0.12,
		contrast: 1.12,
		black: 0.055,
		white: 0.985,
		shadows: [250, 0.008],
	},
};
