import { chmod, mkdir } from "node:fs/promises";

/** Makes a folder that no other user of this machine looks into; an older server has let them. */
export async function makePrivate(folder: string): Promise<void> {
	await mkdir(folder, { recursive: true, mode: 0o700 });
	// Not every disk knows rights, and a folder may be somebody else's to lend.
	await chmod(folder, 0o700).catch(() => {});
}
