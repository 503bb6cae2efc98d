/** The path leads outside the app's folders, or no file can have that name. */
export class RefusedPathError extends Error {
	override name = "RefusedPathError";
	constructor(readonly path: string) {
		super(`Refused path: ${JSON.stringify(path)}`);
	}
}

export class MissingFileError extends Error {
	override name = "MissingFileError";
	constructor(readonly path: string) {
		super(`File not found: ${path}`);
	}
}

/** There is no room left for the app's files; what was there is as it was. */
export class DiskFullError extends Error {
	override name = "DiskFullError";
	constructor(cause?: unknown) {
		super("There is no space left on this device", { cause });
	}
}

/** The browser keeps no files of this page, as in private windows. */
export class NoStorageError extends Error {
	override name = "NoStorageError";
	constructor(cause: unknown) {
		super("This window can't keep files", { cause });
	}
}

/** Engines hand errors on by their names: those that went through one are of no class of ours. */
export function isDiskFull(error: unknown): boolean {
	return (
		error instanceof Error &&
		["QuotaExceededError", "DiskFullError"].includes(error.name)
	);
}
