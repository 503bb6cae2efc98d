import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import {
	deleteLocalFile,
	localBase,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { mediaKindOfPath } from "../../ui/media/mediaKind.ts";
import { probeVideoMeta } from "../probeVideoMeta.ts";
import { scaledPicture } from "../scaledPicture.ts";

/** What lists tell of a film or photo that the user saved. */
export interface SavedCard {
	/** That of its project at the time. */
	name?: string;
	durationSec?: number;
}

const widest = 640;

/** Each has a folder of its own name beside it. */
function folderOf(path: string): string {
	return path.replace(/\.[^./]+$/, "/");
}

export function savedCoverPath(path: string): string {
	return `${folderOf(path)}cover.jpg`;
}

const cardPath = (path: string) => `${folderOf(path)}card.json`;

/** Nothing while there is none. */
export async function readSavedCard(
	path: string,
): Promise<SavedCard | undefined> {
	const card = cardPath(path);
	if (!localFileExists(card) || !localFileExists(savedCoverPath(path)))
		return undefined;
	return JSON.parse(await (await openLocalFile(card)).text());
}

/** Stores a small picture of a film or photo, and what there is to tell of it. */
export async function makeSavedCard(
	path: string,
	name?: string,
): Promise<void> {
	const isVideo = mediaKindOfPath(path) === "video";
	const found = isVideo
		? await lookInto(path)
		: { picture: await createImageBitmap(await openLocalFile(path)) };
	if (!found) return;
	const { picture, ...about } = found;
	await writeLocalFile(
		savedCoverPath(path),
		await scaledPicture(picture, widest, "image/jpeg"),
	);
	const card: SavedCard = { name, ...about };
	await writeLocalFile(cardPath(path), JSON.stringify(card));
}

async function lookInto(film: string) {
	const engine = activeCompositorEngine();
	if (!engine) return undefined;
	await engine.initialize();
	const { durationSec } = await probeVideoMeta(film);
	// Many films begin with black.
	const moment = Math.min(1, durationSec / 3);
	const picture = await engine.compositorPictureAt(localBase + film, moment);
	return { picture, durationSec };
}

export async function deleteSaved(path: string): Promise<void> {
	await deleteLocalFile(path);
	await deleteLocalFolder(folderOf(path));
}
