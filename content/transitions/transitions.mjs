/**
 * The transitions by section, in the order in which they are offered. `from`: made out of
 * this one of the "gl-transitions" collection, with `values` for what it lets one set; all
 * others are written here, among the shipped ones. `uniforms` can be changed by whoever
 * uses the transition, and so can the `seconds` that it takes, 0.75 where none are told.
 */
export const transitionSections = {
	Soft: {
		crossfade: { name: "Fade" },
		blur: { name: "Blur" },
		dip: {
			name: "To black",
			seconds: 1,
			uniforms: { uColor: { default: [0, 0, 0], min: 0, max: 1 } },
		},
		flash: { name: "Flash", seconds: 0.6 },
		lightLeak: { name: "Light leak", seconds: 1.1 },
		overexposed: { name: "Glare", from: "Overexposure" },
		morph: { name: "Morph", seconds: 1, from: "morph" },
		wipe: {
			name: "Wipe",
			uniforms: { uSoftness: { default: 0.1, min: 0, max: 1 } },
		},
	},
	Camera: {
		push: { name: "Push", seconds: 0.6 },
		pushUp: { name: "Push up", seconds: 0.6 },
		cover: { name: "Cover", seconds: 0.6 },
		zoom: { name: "Zoom", seconds: 0.6 },
		zoomOut: { name: "Zoom out", seconds: 0.6 },
		whip: { name: "Whip", seconds: 0.5 },
		whipUp: { name: "Whip up", seconds: 0.5 },
		spin: { name: "Spin", seconds: 0.7 },
		split: { name: "Split" },
		stretch: { name: "Stretch", seconds: 0.8, from: "crosswarp" },
		bend: { name: "Bend", from: "directionalwarp" },
	},
	Shapes: {
		circle: {
			name: "Circle",
			uniforms: { uSoftness: { default: 0.02, min: 0, max: 1 } },
		},
		clock: { name: "Clock", from: "angular" },
		heart: { name: "Heart", seconds: 1 },
		slats: { name: "Slats", from: "windowslice" },
		squares: { name: "Squares", from: "squareswire" },
		dots: { name: "Dots" },
		pinwheel: { name: "Pinwheel", from: "pinwheel" },
		honeycomb: { name: "Honeycomb", from: "hexagonalize" },
		mosaic: {
			name: "Mosaic",
			from: "mosaic_transition",
			values: { mosaicNum: 16 },
		},
		ink: {
			name: "Ink",
			seconds: 1,
			from: "perlin",
			values: { smoothness: 0.05 },
		},
	},
	Space: {
		cube: { name: "Cube", seconds: 1, from: "cube" },
		flip: { name: "Flip" },
		page: { name: "Page", seconds: 1 },
		book: { name: "Book", seconds: 1, from: "BookFlip" },
		doors: { name: "Doors", seconds: 1.1, from: "doorway" },
		swap: { name: "Swap", seconds: 1.2, from: "swap" },
	},
	Wild: {
		glitch: { name: "Glitch", seconds: 0.5 },
		noSignal: { name: "No signal" },
		filmBurn: { name: "Film burn", seconds: 1.2 },
		wind: { name: "Wind", seconds: 0.9, from: "wind" },
		meltDown: { name: "Melt down", seconds: 1.1 },
		swirl: { name: "Swirl", seconds: 1 },
		drop: { name: "Drop", seconds: 1 },
		kaleidoscope: { name: "Mirrors", seconds: 1.2 },
	},
};
