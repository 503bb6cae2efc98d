/** GIFs move on a ground of their own, stickers are cut out. */
export type GifKind = "gif" | "sticker";

/** A moving picture that the GIF service knows. */
export interface Gif {
	/** Letters, digits, "-" and "_". */
	id: string;
	title: string;
	/** Width by height. */
	aspect: number;
}

/** Asked with `kind`, and `search` and `from` where there are any. */
export const gifListPath = "/api/gifs";

/** A small one for lists, or the whole picture. */
export const gifFilePath = (id: string, size: "small" | "whole") =>
	`${gifListPath}/${id}/${size}`;
