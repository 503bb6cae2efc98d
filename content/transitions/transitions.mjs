/**
 * The transitions by section, in the order in which they are offered. `from`: made out of
 * this one of the "gl-transitions" collection, with `values` for what it lets one set; all
 * others are written here, among the shipped ones. `uniforms` can be changed by whoever
 * uses the transition, and so can the `seconds` that it takes, 0.75 where none are told.
 */
export const transitionSections = {
	Soft: {
		crossfade: { name: "Fade" },
		blur2: { name: "Blur" },
		lightLeak: { name: "Light leak", seconds: 1.1 },
		flash: { name: "Flash", seconds: 0.6 },
		dip: {
			name: "To black",
			seconds: 1,
			uniforms: { uColor: { default: [0, 0, 0], min: 0, max: 1 } },
		},
		wipe: {
			name: "Wipe",
			uniforms: { uSoftness: { default: 0.1, min: 0, max: 1 } },
		},
	},
	Camera: {
		zoom2: { name: "Zoom", seconds: 0.6 },
		whip2: { name: "Whip", seconds: 0.5 },
		push: { name: "Push", seconds: 0.6 },
		spin2: { name: "Spin", seconds: 0.7 },
		shake: { name: "Shake", seconds: 0.5 },
		filmRoll2: { name: "Film roll", seconds: 1.1 },
		filmBurn: { name: "Film burn", seconds: 1.2 },
		glitch: { name: "Glitch", seconds: 0.5 },
		shutter: { name: "Shutter", seconds: 0.8 },
		zoomOut2: { name: "Zoom out", seconds: 0.6 },
		whipUp2: { name: "Whip up", seconds: 0.5 },
		pushUp: { name: "Push up", seconds: 0.6 },
		cover: { name: "Cover", seconds: 0.6 },
		split: { name: "Split" },
	},
	Shapes: {
		tornPaper: { name: "Torn paper", seconds: 0.9 },
		circle2: {
			name: "Circle",
			uniforms: { uSoftness: { default: 0.02, min: 0, max: 1 } },
		},
		dots: { name: "Dots" },
		ink: {
			name: "Ink",
			seconds: 1,
			from: "perlin",
			values: { smoothness: 0.05 },
		},
		page2: { name: "Page", seconds: 1 },
	},
};

/** Offered no more, but our own templates have them. */
export const pastTransitions = { heart2: { seconds: 1 } };
