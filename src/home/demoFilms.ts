import type { Feature } from "../project/feature.ts";
import type { IconName } from "../ui/icons/drawings.ts";

/** A film made with Klipora, by `content/home/makeHome.mjs`. */
interface DemoFilm {
	path: string;
	/** The text that says what it shows. */
	about:
		| "colors"
		| "cutout"
		| "effects"
		| "eraser"
		| "filters"
		| "overlay"
		| "pets"
		| "stickers"
		| "text"
		| "textEraser"
		| "transition"
		| "travel";
	/** Opens with the editor, where it needs nothing chosen before. */
	tool?: Feature;
}

/** A film that shows what one tool does. */
export interface ToolFilm extends DemoFilm {
	icon: IconName;
}

const film = (name: string, about: DemoFilm["about"]): DemoFilm => ({
	path: `assets/home/videos/${name}.mp4`,
	about,
});

export const headerFilms: readonly DemoFilm[] = [
	film("header_outdoors", "travel"),
	{ ...film("header_colours", "colors"), tool: "addFilter" },
	{ ...film("header_friends", "pets"), tool: "addText" },
];

export const textFilms: readonly ToolFilm[] = [
	{ ...film("words", "text"), icon: "addText", tool: "addText" },
	{ ...film("stickers", "stickers"), icon: "addSticker", tool: "addSticker" },
	{ ...film("layers", "overlay"), icon: "imageOverlay" },
];

export const lookFilms: readonly ToolFilm[] = [
	{ ...film("effects", "effects"), icon: "videoEffect", tool: "addEffect" },
	{ ...film("looks", "filters"), icon: "filters", tool: "addFilter" },
	{ ...film("colours", "colors"), icon: "colors", tool: "videoColorsBend" },
	{ ...film("transitions", "transition"), icon: "transition" },
];

/** They open the photo editor. */
export const eraserFilms: readonly ToolFilm[] = [
	{ ...film("erase", "eraser"), icon: "inpaint", tool: "eraser" },
	{
		...film("eraseText", "textEraser"),
		icon: "inpaintOverlays",
		tool: "textEraser",
	},
	{ ...film("cutOut", "cutout"), icon: "bgdImage2", tool: "cut" },
];
