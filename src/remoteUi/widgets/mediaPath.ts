import { isPlainPath } from "../../../protocol/filePath.ts";

/** A picture or film that a document may show: one that the app ships, or one beside documents. */
export const mediaPath = (path: string | undefined): string | undefined =>
	path && /^(assets|remote_ui)\//.test(path) && isPlainPath(path)
		? path
		: undefined;
