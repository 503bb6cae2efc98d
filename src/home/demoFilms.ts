/** A film made with Klipora, by `content/home/makeHome.mjs`. */
interface DemoFilm {
	path: string;
	/** The text that says what it shows, for screen readers. */
	about:
		| "colors"
		| "effects"
		| "filters"
		| "overlay"
		| "pets"
		| "text"
		| "transition"
		| "travel";
}

const film = (name: string, about: DemoFilm["about"]): DemoFilm => ({
	path: `assets/home/videos/${name}.mp4`,
	about,
});

export const headerFilms = [
	film("header_outdoors", "travel"),
	film("header_colours", "colors"),
	film("header_friends", "pets"),
];

export const showcaseFilms = [
	film("words", "text"),
	film("transitions", "transition"),
	film("layers", "overlay"),
	film("looks", "filters"),
	film("effects", "effects"),
];
