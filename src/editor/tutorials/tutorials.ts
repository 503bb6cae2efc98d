import type { Feature } from "../../project/feature.ts";
import type { IconName } from "../../ui/icons/drawings.ts";

/** A short film that shows what a tool does, made by `content/tutorials/makeTutorials.mjs`. */
export interface Tutorial {
	/** That of its file. */
	name: string;
	/** Its tool is one for films, which shows a film. */
	isOfFilms?: boolean;
	tool: Feature;
	/** The tool's own button that it is about, where there are several films. */
	part?: IconName;
}

/** For photos, in the order of their pages. */
export const photoTutorials: readonly Tutorial[] = [
	{ name: "inpaint", tool: "eraser", part: "brush" },
	{ name: "inpaint2", tool: "eraser", part: "touch" },
	{ name: "inpaint3", tool: "eraser", part: "lasso" },
	{ name: "inpaintOverlays", tool: "textEraser" },
	{ name: "backgroundErase", tool: "cut" },
	{ name: "movePaint", tool: "move" },
	{ name: "enhance", tool: "enhance" },
	{ name: "makeup", tool: "makeUp" },
	{ name: "sculpt", tool: "sculpt" },
	{ name: "lighting", tool: "lighting" },
	{ name: "teethWhiten", tool: "teethWhiten" },
	{ name: "eyeColor", tool: "eye", part: "eyeColor" },
	{ name: "eyeSize", tool: "eye", part: "eyeBallSize" },
	{ name: "faceBlur", tool: "faceBlur" },
	{ name: "geometry", tool: "geometry" },
	{ name: "backgroundBokeh", tool: "bokeh" },
	{ name: "backgroundColorsBend", tool: "colorsBend" },
];

/** For films, also in their order. */
export const filmTutorials: readonly Tutorial[] = (
	[
		{ name: "inpaint", tool: "eraser" },
		{ name: "inpaintOverlays", tool: "textEraser" },
		{ name: "colorize", tool: "colorize" },
		{ name: "backgroundErase", tool: "cut" },
		{ name: "faceBlur", tool: "faceBlur" },
		{ name: "enhance", tool: "enhance" },
	] as const
).map((tutorial) => ({ ...tutorial, isOfFilms: true }));

export const filmOf = ({ name, isOfFilms }: Tutorial): string => {
	const editor = isOfFilms ? "gui_editor_video" : "gui_editor";
	return `packages/${editor}/assets/tutorials/videos/${name}.mp4`;
};
