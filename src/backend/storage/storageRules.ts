import { localBase } from "../../platform/files/filePath.ts";

const hour = 3600;
const day = 24 * hour;

/**
 * The files below these folders are the same for everybody and come from the asset server.
 * For so many seconds a copy on the device serves before it is fetched again. All other
 * files are the user's own and stay on the device.
 */
const sharedFor = {
	"assets/": 7 * day,
	"assets/models/": 365 * day,
	"packages/gui_editor_video/assets/": 7 * day,
	"packages/gui_editor/assets/": 7 * day,
	"tpl/": 7 * day,
	"remote_ui/": hour,
};

/** The path without the base it may start with. */
export function relativeStoragePath(path: string): string {
	return path.startsWith(localBase) ? path.slice(localBase.length) : path;
}

/** In seconds, as the longest folder name that fits tells; undefined for the user's own files. */
export function cacheTtlForPath(path: string): number | undefined {
	const relative = relativeStoragePath(path);
	return Object.entries(sharedFor)
		.filter(([folder]) => relative.startsWith(folder))
		.sort(([a], [b]) => b.length - a.length)[0]?.[1];
}

export function isSharedPath(path: string): boolean {
	return cacheTtlForPath(path) !== undefined;
}
