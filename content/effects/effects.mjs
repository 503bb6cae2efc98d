/** The effects by section, in the order in which they are offered, and what they are shown on. */
export const effectSections = {
	Light: {
		dream2: { name: "Dream", picture: "face" },
		lightLeak2: { name: "Light leak", picture: "car" },
		bokeh2: { name: "Lights", picture: "dog" },
		sunRays2: { name: "Sun rays", picture: "balloon" },
		prism: { name: "Prism", picture: "face" },
		sunFlare: { name: "Sun", picture: "beach" },
		neon2: { name: "Neon", picture: "face" },
	},
	Party: {
		hearts: { name: "Hearts", picture: "face" },
		confetti2: { name: "Confetti", picture: "dog" },
		sparkles: { name: "Sparkles", picture: "sushi" },
		bubbles2: { name: "Bubbles", picture: "beach" },
		disco2: { name: "Disco", picture: "dog" },
		fireflies: { name: "Fireflies", picture: "stream" },
		embers: { name: "Embers", picture: "launch" },
		flashes: { name: "Flashes", picture: "face" },
	},
	Retro: {
		digicam2: { name: "Digicam", picture: "face" },
		tape: { name: "Tape", picture: "car" },
		grain: { name: "Old film", picture: "face" },
		filmGrain: { name: "Grain", picture: "face" },
		camcorder: { name: "Camcorder", picture: "dog" },
		television: { name: "TV", picture: "parrot" },
		pixels: { name: "Pixels", picture: "parrot" },
	},
	Motion: {
		pulse: { name: "Pulse", picture: "balloon" },
		shake: { name: "Shake", picture: "car" },
		glitch: { name: "Glitch", picture: "face" },
		colorSplit: { name: "Color split", picture: "face" },
		zoomBlur2: { name: "Speed", picture: "car" },
	},
	Weather: {
		snow2: { name: "Snow", picture: "peaks" },
		rain2: { name: "Rain", picture: "car" },
		petals: { name: "Blossom", picture: "dog" },
		fog: { name: "Fog", picture: "stream" },
	},
	Lens: {
		fisheye3: { name: "Fisheye", picture: "dog" },
		miniature3: { name: "Miniature", picture: "car" },
	},
};
