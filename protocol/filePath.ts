import { z } from "zod";

/** What every file system, address and store on the way takes for a plain name and nothing else. */
const name = String.raw`(?![. ])(?:[^\p{C}\p{Z}\\/%<>:"|?*]| )+(?<![. ])`;
const names = new RegExp(`^${name}(?:/${name})*$`, "u");
/** In UTF-8; no name on a disk may be much longer. */
const mostBytes = 200;

/** Whether each part of the path leads deeper, to just where it says. */
export const isPlainPath = (path: string): boolean => names.test(path);

/** A file of the caller's, by a path that stays inside their folder. */
export const filePath = z
	.string()
	.max(mostBytes)
	.refine(
		(path) =>
			isPlainPath(path) && new TextEncoder().encode(path).length <= mostBytes,
	);
