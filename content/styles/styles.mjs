/** What the phone draws films in, by section: each has a shader of the same name. */
export const drawn = {
	Drawn: {
		pencil: "Pencil",
		comic: "Comic",
		cartoon: "Cartoon",
		charcoal: "Charcoal",
		neon: "Neon",
		blueprint: "Blueprint",
	},
	Painted: {
		oil: "Oil",
		watercolour: "Watercolor",
	},
	Printed: {
		popArt: "Pop art",
		engraving: "Engraving",
		linocut: "Linocut",
		paperCut: "Cut paper",
	},
	Built: {
		pixels: "Pixels",
		bricks: "Bricks",
		knitted: "Knitted",
	},
	Filmed: {
		silentFilm: "Silent film",
		miniature: "Miniature",
		nightVision: "Night vision",
		thermal: "Heat",
	},
};

/** Offered no more, but projects and templates name them. */
export const past = {
	crayon: "Crayons",
	chalkboard: "Chalk",
	dots: "Dots",
	stainedGlass: "Stained glass",
};

/** What a model is asked for, by section; a sticker stands for each. */
export const asked = {
	MakeUp: {
		"kiss-mark": [
			"Red lips",
			"Give the person bold red lipstick and neat eyeliner",
		],
		sparkles: ["Glitter", "Give the person glitter make-up around the eyes"],
		"clown-face": [
			"Face paint",
			"Paint the person's face colourfully, as for a carnival",
		],
	},
	Dress: {
		"top-hat": ["Evening wear", "Dress the people in elegant evening wear"],
		rocket: ["Spacesuit", "Dress the people in white spacesuits"],
		crown: ["Royal", "Dress the people as kings and queens in velvet robes"],
	},
	Hair: {
		sunflower: ["Blonde", "Give the person long blonde hair"],
		"pink-heart": ["Pink hair", "Give the person pink hair of the same cut"],
		"water-wave": [
			"Waves",
			"Give the person long wavy hair of the same colour",
		],
	},
	Lighting: {
		sun: ["Golden light", "Light the scene with warm low sunlight"],
		"mirror-ball": [
			"Club",
			"Light the scene with moving coloured lights of a club",
		],
	},
	Relighting: {
		"crescent-moon": [
			"Moonlight",
			"Turn the scene into a night lit by the moon",
		],
		fire: ["Firelight", "Light the scene with a flickering fire from the side"],
	},
	Weather: {
		snowflake: ["Snow", "Let thick snow fall and lie on the ground"],
		"cloud-with-rain": ["Rain", "Let it rain, with wet ground and puddles"],
		"cloud-with-lightning": [
			"Storm",
			"Let a thunderstorm rage with dark clouds and wind",
		],
	},
	Sky: {
		rainbow: ["Rainbow", "Put a clear sky with a rainbow over the scene"],
		star: ["Starry", "Put a night sky full of stars over the scene"],
	},
	FloatingElements: {
		balloon: ["Balloons", "Let colourful balloons float through the scene"],
		butterfly: ["Butterflies", "Let butterflies fly around the people"],
		"cherry-blossom": ["Blossoms", "Let cherry blossoms drift through the air"],
	},
	Emotion: {
		"grinning-face": ["Happy", "Let the person smile happily"],
		"loudly-crying-face": [
			"Sad",
			"Let the person look sad, with tears in the eyes",
		],
		"face-screaming-in-fear": [
			"Surprised",
			"Let the person look very surprised",
		],
	},
};

/** These stand side by side in one panel, with tabs. */
export const titles = {
	Lighting: "Light",
	Relighting: "Time of day",
	Weather: "Weather",
	Sky: "Sky",
};
