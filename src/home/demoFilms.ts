/** Films made with Klipora, by `content/home/makeHome.mjs`. */
const film = (name: string) => `assets/home/videos/${name}.mp4`;

export const headerFilms = [
	film("header_outdoors"),
	film("header_colours"),
	film("header_friends"),
];

export const showcaseFilms = [
	film("words"),
	film("transitions"),
	film("layers"),
	film("looks"),
	film("effects"),
];
