import {
	deleteLocalFile,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { readStored } from "../../platform/files/readStored.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { asMap, optional } from "../../project/storedFields.ts";
import { scaledPicture } from "../scaledPicture.ts";
import { mediaKindOfPath } from "../view/mediaKind.ts";

/** What lists tell of a film or photo that the user saved. */
interface SavedCard {
	/** That of its project at the time. */
	name?: string;
	durationSec?: number;
}

const widestPixels = 640;

/** Each has a folder of its own name beside it. */
function folderOf(path: string): string {
	return path.replace(/\.[^./]+$/, "/");
}

export function savedCoverPath(path: string): string {
	return `${folderOf(path)}cover.jpg`;
}

const cardPath = (path: string) => `${folderOf(path)}card.json`;

/** Nothing while there is none that can be read: it is made anew then. */
export async function readSavedCard(
	path: string,
): Promise<SavedCard | undefined> {
	const card = cardPath(path);
	if (!localFileExists(card) || !localFileExists(savedCoverPath(path)))
		return undefined;
	return readStored(card, (stored) => ({
		name: optional(asMap(stored), "name", "text"),
		durationSec: optional(asMap(stored), "durationSec", "number"),
	}));
}

/**
 * Stores a small picture of a film or photo, and what there is to tell of it. Nobody needs to
 * wait for that, and it never fails: lists do without.
 */
export async function makeSavedCard(
	path: string,
	name?: string,
): Promise<void> {
	try {
		await storeCard(path, name);
	} catch (error) {
		logWarning(`No picture of ${path}`, error);
	}
}

async function storeCard(path: string, name?: string): Promise<void> {
	const isVideo = mediaKindOfPath(path) === "video";
	const found = isVideo
		? // Home shows what is there without the engine.
			await import("../lookIntoFilm.ts").then((film) => film.lookIntoFilm(path))
		: { picture: await createImageBitmap(await openLocalFile(path)) };
	if (!found) return;
	const { picture, ...about } = found;
	await writeLocalFile(
		savedCoverPath(path),
		await scaledPicture(picture, widestPixels, "image/jpeg"),
	);
	const card: SavedCard = { name, ...about };
	await writeLocalFile(cardPath(path), JSON.stringify(card));
}

export async function deleteSaved(path: string): Promise<void> {
	await deleteLocalFile(path);
	await deleteLocalFolder(folderOf(path));
}
