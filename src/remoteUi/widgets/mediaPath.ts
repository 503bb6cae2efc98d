import { isPlainPath } from "../../../protocol/filePath.ts";

/**
 * The path of a picture or film that a document may show: one that the app ships, or one
 * beside documents. Nothing where it names none; fails when it leads elsewhere.
 */
export function mediaPath(path: string | undefined): string | undefined {
	if (!path) return undefined;
	if (/^(assets|remote_ui)\//.test(path) && isPlainPath(path)) return path;
	throw new TypeError(`${path} is neither in assets/ nor in remote_ui/`);
}
