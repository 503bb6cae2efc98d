/** Effects for photos alone, by section, and what they are shown on. */
export const photoEffectSections = {
	Art: {
		pencil: { name: "Pencil", picture: "face" },
		colourPencil: { name: "Crayons", picture: "parrot" },
		oil: { name: "Oil paint", picture: "sunflower" },
		watercolour: { name: "Watercolor", picture: "balloon" },
		engraving: { name: "Engraving", picture: "face" },
		poster: { name: "Poster", picture: "face" },
		popArt: { name: "Pop art", picture: "face" },
		stainedGlass: { name: "Glass", picture: "parrot" },
		bricks: { name: "Bricks", picture: "dog" },
		duotone: { name: "Duotone", picture: "face" },
	},
	Light: {
		goldenGlow: { name: "Sunset", picture: "dog" },
		window: { name: "Window", picture: "face" },
		leaves: { name: "Leaves", picture: "face" },
		rainbow: { name: "Rainbow", picture: "face" },
		halation: { name: "Halation", picture: "launch" },
		spotlight: { name: "Spotlight", picture: "dog" },
		drama: { name: "Drama", picture: "peaks" },
	},
	Camera: {
		instantPhoto: { name: "Instant", picture: "beach" },
		creased: { name: "Creased", picture: "car" },
		echo: { name: "Echo", picture: "face" },
		swirlyBlur: { name: "Old lens", picture: "sunflower" },
		panning: { name: "Panning", picture: "car" },
		tinyPlanet: { name: "Tiny planet", picture: "peaks" },
		reflection: { name: "Lake", picture: "balloon" },
	},
};
