import { filmAsEdited } from "../../../engine/media/edits/filmAsEdited.ts";
import { imageTypeOf } from "../../../engine/media/pictures/imageType.ts";
import { plainPhoto } from "../../../engine/photo/file/plainPhoto.ts";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import { startPhotoEngine } from "../../native/photoEngine.ts";
import { deleteLocalFile, localBase } from "../../platform/files/localFiles.ts";
import { filmWithoutPlace } from "./filmWithoutPlace.ts";

interface Content {
	content: Blob;
	/** Of its name, where it is of another kind than the stored file. */
	ending?: string;
}

/** The photo or film that lies at a path, without the place where it was taken. */
export async function withoutPlace(
	path: string,
	stored: File,
): Promise<Content> {
	const start = new Uint8Array(await stored.slice(0, 16).arrayBuffer());
	const picture = imageTypeOf(start);
	// No camera makes GIFs, and another format would not move.
	if (!picture || picture === "image/gif")
		return { content: await filmWithoutPlace(await filmAsEdited(stored)) };
	const plain = await plainPhoto(stored);
	return plain ? { content: plain } : asCommonPhoto(path);
}

/** Other formats have their notes in many places: only the pixels are taken out of them. */
async function asCommonPhoto(path: string): Promise<Content> {
	const engine = startPhotoEngine();
	try {
		const copy = { to: `${localBase}out/${Date.now()}`, notesOf: path };
		const made = await engine.calls.finish(path, [], copy);
		const file = await openStorageFile(made);
		const content = new Blob([await file.arrayBuffer()], { type: file.type });
		await deleteLocalFile(made);
		return { content, ending: made.slice(made.lastIndexOf(".")) };
	} finally {
		engine.end();
	}
}
