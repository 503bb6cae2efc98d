import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import {
	deleteLocalFile,
	localBase,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { probeVideoMeta } from "../probeVideoMeta.ts";
import { scaledPicture } from "../scaledPicture.ts";

/** What lists tell of a film that the user saved. */
export interface FilmCard {
	/** That of its project at the time. */
	name?: string;
	durationSec: number;
}

const widest = 640;

/** Each film has a folder of its own name beside it. */
function folderOf(film: string): string {
	return film.replace(/\.[^./]+$/, "/");
}

export function filmCoverPath(film: string): string {
	return `${folderOf(film)}cover.jpg`;
}

const cardPath = (film: string) => `${folderOf(film)}film.json`;

/** Nothing while the film has none. */
export async function readFilmCard(
	film: string,
): Promise<FilmCard | undefined> {
	const path = cardPath(film);
	if (!localFileExists(path) || !localFileExists(filmCoverPath(film)))
		return undefined;
	return JSON.parse(await (await openLocalFile(path)).text());
}

/** Stores a picture of the film and what there is to tell of it. */
export async function makeFilmCard(film: string, name?: string): Promise<void> {
	const engine = activeCompositorEngine();
	if (!engine) return;
	await engine.initialize();
	const { durationSec } = await probeVideoMeta(film);
	// Many films begin with black.
	const picture = await engine.compositorPictureAt(
		localBase + film,
		Math.min(1, durationSec / 3),
	);
	const card: FilmCard = { name, durationSec };
	await writeLocalFile(
		filmCoverPath(film),
		await scaledPicture(picture, widest, "image/jpeg"),
	);
	await writeLocalFile(cardPath(film), JSON.stringify(card));
}

export async function deleteSavedFilm(film: string): Promise<void> {
	await deleteLocalFile(film);
	await deleteLocalFolder(folderOf(film));
}
