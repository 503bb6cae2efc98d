/**
 * The transitions by section, in the order in which they are offered. `from`: made out of
 * this one of the "gl-transitions" collection, with `values` for what it lets one set; all
 * others are written here, among the shipped ones. `uniforms` can be changed by whoever
 * uses the transition.
 */
export const transitionSections = {
	Soft: {
		crossfade: { name: "Fade" },
		blur: { name: "Blur" },
		dip: {
			name: "To black",
			uniforms: { uColor: { default: [0, 0, 0], min: 0, max: 1 } },
		},
		flash: { name: "Flash" },
		lightLeak: { name: "Light leak" },
		overexposed: { name: "Glare", from: "Overexposure" },
		morph: { name: "Morph", from: "morph" },
		wipe: {
			name: "Wipe",
			uniforms: { uSoftness: { default: 0.1, min: 0, max: 1 } },
		},
	},
	Camera: {
		push: { name: "Push" },
		pushUp: { name: "Push up" },
		cover: { name: "Cover" },
		zoom: { name: "Zoom" },
		zoomOut: { name: "Zoom out" },
		whip: { name: "Whip" },
		whipUp: { name: "Whip up" },
		spin: { name: "Spin" },
		split: { name: "Split" },
		stretch: { name: "Stretch", from: "crosswarp" },
		bend: { name: "Bend", from: "directionalwarp" },
	},
	Shapes: {
		circle: {
			name: "Circle",
			uniforms: { uSoftness: { default: 0.02, min: 0, max: 1 } },
		},
		clock: { name: "Clock", from: "angular" },
		heart: { name: "Heart" },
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
		ink: { name: "Ink", from: "perlin", values: { smoothness: 0.05 } },
	},
	Space: {
		cube: { name: "Cube", from: "cube" },
		flip: { name: "Flip" },
		page: { name: "Page" },
		book: { name: "Book", from: "BookFlip" },
		doors: { name: "Doors", from: "doorway" },
		swap: { name: "Swap", from: "swap" },
	},
	Wild: {
		glitch: { name: "Glitch" },
		noSignal: { name: "No signal" },
		filmBurn: { name: "Film burn" },
		wind: { name: "Wind", from: "wind" },
		meltDown: { name: "Melt down" },
		swirl: { name: "Swirl" },
		drop: { name: "Drop" },
		kaleidoscope: { name: "Mirrors" },
	},
};
