/**
 * The transitions in the order in which they are offered. `from`: made out of this one of
 * the "gl-transitions" collection, with `values` for what it lets one set; all others are
 * written here, in the folder of the shipped ones. `uniforms` can be changed by whoever
 * uses the transition.
 */
export const transitions = {
	crossfade: { name: "Fade" },
	dip: {
		name: "Dip to black",
		uniforms: { uColor: { default: [0, 0, 0], min: 0, max: 1 } },
	},
	flash: { name: "Flash" },
	blur: { name: "Blur" },
	push: { name: "Push" },
	pushUp: { name: "Push up" },
	cover: { name: "Cover" },
	zoom: { name: "Zoom" },
	zoomOut: { name: "Zoom out" },
	whip: { name: "Whip" },
	whipUp: { name: "Whip up" },
	spin: { name: "Spin" },
	wipe: {
		name: "Wipe",
		uniforms: { uSoftness: { default: 0.1, min: 0, max: 1 } },
	},
	circle: {
		name: "Circle",
		uniforms: { uSoftness: { default: 0.02, min: 0, max: 1 } },
	},
	clock: { name: "Clock", from: "angular" },
	split: { name: "Split" },
	lightLeak: { name: "Light leak" },
	filmBurn: { name: "Film burn" },
	overexposed: { name: "Overexposed", from: "Overexposure" },
	ink: { name: "Ink", from: "perlin", values: { smoothness: 0.05 } },
	wind: { name: "Wind", from: "wind" },
	glitch: { name: "Glitch" },
	noSignal: { name: "No signal" },
	mosaic: {
		name: "Mosaic",
		from: "mosaic_transition",
		values: { mosaicNum: 16 },
	},
	honeycomb: { name: "Honeycomb", from: "hexagonalize" },
	stretch: { name: "Stretch", from: "crosswarp" },
	bend: { name: "Bend", from: "directionalwarp" },
	swirl: { name: "Swirl" },
	drop: { name: "Drop" },
	kaleidoscope: { name: "Kaleidoscope" },
	morph: { name: "Morph", from: "morph" },
	meltDown: { name: "Melt down" },
	cube: { name: "Cube", from: "cube" },
	flip: { name: "Flip" },
	page: { name: "Page" },
	book: { name: "Book", from: "BookFlip" },
	doors: { name: "Doors", from: "doorway" },
	swap: { name: "Swap", from: "swap" },
	slats: { name: "Slats", from: "windowslice" },
	squares: { name: "Squares", from: "squareswire" },
	dots: { name: "Dots" },
	pinwheel: { name: "Pinwheel", from: "pinwheel" },
	heart: { name: "Heart" },
};
