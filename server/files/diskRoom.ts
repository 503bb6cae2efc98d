import { statfs } from "node:fs/promises";

/** The database needs room on the same disk. */
const spareBytes = 2 ** 30;

/** Whether so much can be written to a folder, and others still find room. */
export async function hasRoomFor(
	folder: string,
	bytes: number,
	spare = spareBytes,
): Promise<boolean> {
	const { bavail, bsize } = await statfs(folder);
	return bavail * bsize - bytes > spare;
}
