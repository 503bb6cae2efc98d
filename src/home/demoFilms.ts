/*
 * Describes the demo films as data: where each file lies, which text goes with it and which tool
 * it can lead to. `film` supplies path and text, and each entry adds the rest by spreading. The
 * lists are not filtered here: `offeredFilms` drops an entry when its route has nobody to do the
 * work, so a list with routes has to pass through it before it is shown.
 */
import type { JobRoute } from "../../protocol/jobs.ts";
import { whoDoes } from "../jobs/whoDoes.ts";
import type { Feature } from "../project/feature.ts";
import type { IconName } from "../ui/icons/drawings.ts";

/** A film made with Klipora, by `content/home/makeHome.mjs`. */
interface DemoFilm {
	path: string;
	/** The text that says what it shows. */
	about:
		| "blurFaces"
		| "captions"
		| "colorize"
		| "colors"
		| "cutout"
		| "effects"
		| "enhance"
		| "eraser"
		| "filters"
		| "overlay"
		| "pets"
		| "smoothMotion"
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
	/**
	 * Given apart from the tool, since the names can differ: the tool `enhance` has the icon
	 * `enhance2`.
	 */
	icon: IconName;
	/** Who does it; none for what every phone can. */
	route?: JobRoute;
}

/**
 * File and text are named separately: `film("looks", "filters")` gives
 * `assets/home/videos/looks.mp4` with the text `filters`.
 */
const film = (name: string, about: DemoFilm["about"]): DemoFilm => ({
	path: `assets/home/videos/${name}.mp4`,
	about,
});

export const headerFilms: readonly DemoFilm[] = [
	film("header_outdoors", "travel"),
	{ ...film("header_colours", "colors"), tool: "addFilter" },
	{ ...film("header_friends", "pets"), tool: "addText" },
];

/** Those of tools whose work somebody here does. */
export const offeredFilms = (films: readonly ToolFilm[]): ToolFilm[] =>
	films.filter(({ route }) => !route || whoDoes(route));

/**
 * Only the captions have a route, so `offeredFilms` leaves three or four of these.
 */
export const textFilms: readonly ToolFilm[] = [
	{ ...film("words", "text"), icon: "addText", tool: "addText" },
	{ ...film("stickers", "stickers"), icon: "addSticker", tool: "addSticker" },
	{
		...film("captions", "captions"),
		...{ icon: "captions", tool: "captions", route: "/video/captions" },
	},
	{ ...film("layers", "overlay"), icon: "imageOverlay" },
];

export const lookFilms: readonly ToolFilm[] = [
	{ ...film("effects", "effects"), icon: "videoEffect", tool: "addEffect" },
	{ ...film("looks", "filters"), icon: "filters", tool: "addFilter" },
	{ ...film("colours", "colors"), icon: "colors", tool: "videoColorsBend" },
	{ ...film("transitions", "transition"), icon: "transition" },
];

/**
 * Each of these has a route, so `offeredFilms` can return an empty list, and whoever shows it has
 * to cope with that.
 */
export const renewingFilms: readonly ToolFilm[] = [
	{
		...film("clear", "enhance"),
		...{ icon: "enhance2", tool: "enhance", route: "/video/enhance" },
	},
	{
		...film("smoothMotion", "smoothMotion"),
		...{
			icon: "fpsIncrease",
			tool: "fpsIncrease",
			route: "/video/interpolate",
		},
	},
	{
		...film("colorize", "colorize"),
		...{ icon: "colorize", tool: "colorize", route: "/video/colorize" },
	},
];

/**
 * None has a route, so `offeredFilms` keeps them all.
 */
export const eraserFilms: readonly ToolFilm[] = [
	{ ...film("erase", "eraser"), icon: "inpaint", tool: "eraser" },
	{
		...film("eraseText", "textEraser"),
		...{ icon: "inpaintOverlays", tool: "textEraser" },
	},
	{ ...film("hideFaces", "blurFaces"), icon: "faceBlur", tool: "faceBlur" },
	{ ...film("cutOut", "cutout"), icon: "bgdImage2", tool: "cut" },
];
