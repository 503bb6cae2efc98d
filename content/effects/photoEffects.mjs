/** Effects for photos alone, by section, and what they are shown on. */
export const photoEffectSections = {
	Art: {
		pencil2: { name: "Pencil", picture: "face" },
		oil: { name: "Oil paint", picture: "sunflower" },
		watercolour: { name: "Watercolor", picture: "balloon" },
		colourPencil2: { name: "Crayons", picture: "parrot" },
		popArt: { name: "Pop art", picture: "face" },
		duotone: { name: "Duotone", picture: "face" },
		engraving2: { name: "Engraving", picture: "face" },
		poster: { name: "Poster", picture: "face" },
		bricks2: { name: "Bricks", picture: "dog" },
		stainedGlass: { name: "Glass", picture: "parrot" },
	},
	Light: {
		goldenGlow: { name: "Sunset", picture: "dog" },
		leaves2: { name: "Leaves", picture: "face" },
		window: { name: "Window", picture: "face" },
		rainbow2: { name: "Rainbow", picture: "face" },
		halation2: { name: "Halation", picture: "pancakes" },
		spotlight: { name: "Spotlight", picture: "dog" },
		drama2: { name: "Drama", picture: "peaks" },
	},
	Camera: {
		instantPhoto: { name: "Instant", picture: "beach" },
		swirlyBlur: { name: "Old lens", picture: "dog" },
		panning: { name: "Panning", picture: "car" },
		reflection: { name: "Lake", picture: "balloon" },
		echo: { name: "Echo", picture: "face" },
		tinyPlanet: { name: "Tiny planet", picture: "peaks" },
	},
};

/** Effects of films that are nothing without time. */
export const movingEffects = ["flashes", "pulse", "shake"];
