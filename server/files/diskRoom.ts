import { statfs } from "node:fs/promises";

/** The database needs room on the same disk. */
const spareBytes = 2 ** 30;

/** With less, a database could begin and not go on. */
const leastBytes = 2 ** 26;

/** This server is too small for something, and another one may not be. */
export class NoRoomError extends Error {}

/** Whether so much can be written to a folder, and others still find room. */
export async function hasRoomFor(
	folder: string,
	bytes = 0,
	spare = spareBytes,
): Promise<boolean> {
	const { bavail, bsize } = await statfs(folder);
	return bavail * bsize - bytes > spare;
}

/** Fails as long as nothing more should be written to a folder. */
export async function checkRoom(folder: string, spare?: number): Promise<void> {
	if (!(await hasRoomFor(folder, 0, spare)))
		throw new Error("The disk of DATA_FOLDER has less than 1 GB left");
}

/** Fails where no database can begin in the folder. */
export async function checkLeastRoom(folder: string): Promise<void> {
	if (!(await hasRoomFor(folder, 0, leastBytes)))
		throw new NoRoomError(
			"The disk of DATA_FOLDER is full: nobody can sign in until there is room",
		);
}
