import { RefusedPathError } from "./fileErrors.ts";

/** Where the app's files begin: a path is relative to it or starts with it. */
export const localBase = "/data/";

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is refused
const refused = /[\\\u0000-\u001f\u007f]/;

function segmentsOf(path: string): string[] {
	const inside = path.startsWith(localBase)
		? path.slice(localBase.length)
		: path;
	const segments = inside.split("/").filter(Boolean);
	if (
		inside.startsWith("/") ||
		refused.test(path) ||
		segments.some((segment) => segment === "." || segment === "..")
	)
		throw new RefusedPathError(path);
	return segments;
}

/** The path of a file below the base, in its one spelling. */
export function checkedFile(path: string): string {
	const segments = segmentsOf(path);
	if (segments.length === 0 || path.endsWith("/"))
		throw new RefusedPathError(path);
	return segments.join("/");
}

/** The path of a folder below the base with a "/" at its end; "" is all files. */
export function checkedFolder(path: string): string {
	if (path === localBase.slice(0, -1)) return "";
	return segmentsOf(path)
		.map((segment) => `${segment}/`)
		.join("");
}
