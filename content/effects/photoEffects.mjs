/** Effects for photos alone, by section, and what they are shown on. */
export const photoEffectSections = {
	Art: {
		pencil2: { name: "Pencil", picture: "face" },
		oil2: { name: "Oil paint", picture: "sunflower" },
		watercolour3: { name: "Watercolor", picture: "balloon" },
		popArt2: { name: "Pop art", picture: "face" },
		duotone: { name: "Duotone", picture: "face" },
		poster2: { name: "Poster", picture: "face" },
		bricks3: { name: "Bricks", picture: "dog" },
	},
	Light: {
		goldenGlow: { name: "Sunset", picture: "dog" },
		leaves2: { name: "Leaves", picture: "face" },
		window2: { name: "Window", picture: "face" },
		rainbow3: { name: "Rainbow", picture: "face" },
		halation3: { name: "Halation", picture: "launch" },
		spotlight2: { name: "Spotlight", picture: "dog" },
		drama2: { name: "Drama", picture: "peaks" },
	},
	Camera: {
		instantPhoto: { name: "Instant", picture: "beach" },
		swirlyBlur2: { name: "Old lens", picture: "dog" },
		panning2: { name: "Panning", picture: "car" },
		echo2: { name: "Echo", picture: "face" },
	},
};

/** Effects of films that are nothing without time. */
export const movingEffects = ["flashes", "pulse", "shake"];
