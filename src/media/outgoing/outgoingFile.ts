import { filmAsEdited } from "../../../engine/media/edits/filmAsEdited.ts";
import { imageTypeOf } from "../../../engine/media/pictures/imageType.ts";
import { plainPhoto } from "../../../engine/photo/file/plainPhoto.ts";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import { startPhotoEngine } from "../../native/photoEngine.ts";
import { deleteLocalFile, localBase } from "../../platform/files/localFiles.ts";
import { filmWithoutPlace } from "./filmWithoutPlace.ts";
import { resultFileName } from "./resultFileName.ts";

/**
 * A photo or film on its way out of the app. Whatever saves, shares, sends or publishes takes
 * one of these, and there is one way to get it: so nobody forgets to leave the place behind
 * where it was taken. The date stays, by which galleries order what they show.
 */
export class OutgoingFile extends File {
	private constructor(content: Blob, name: string, { lastModified }: File) {
		super([content], name, { type: content.type, lastModified });
	}

	/** What lies at a path, named like its project. */
	static async open(path: string): Promise<OutgoingFile> {
		const stored = await openStorageFile(path);
		const start = new Uint8Array(await stored.slice(0, 16).arrayBuffer());
		const picture = imageTypeOf(start);
		// No camera makes GIFs, and another format would not move.
		if (!picture || picture === "image/gif")
			return new OutgoingFile(
				await filmWithoutPlace(await filmAsEdited(stored)),
				await resultFileName(path),
				stored,
			);
		const plain = await plainPhoto(stored);
		if (plain)
			return new OutgoingFile(plain, await resultFileName(path), stored);
		const { photo, ending } = await asCommonPhoto(path);
		const name = await resultFileName(path.replace(/\.\w+$/, ending));
		return new OutgoingFile(photo, name, stored);
	}
}

/** Other formats have their notes in many places: only the pixels are taken out of them. */
async function asCommonPhoto(path: string) {
	const engine = startPhotoEngine();
	try {
		const copy = { to: `${localBase}out/${Date.now()}`, notesOf: path };
		const made = await engine.calls.finish(path, [], copy);
		const file = await openStorageFile(made);
		const photo = new Blob([await file.arrayBuffer()], { type: file.type });
		await deleteLocalFile(made);
		return { photo, ending: made.slice(made.lastIndexOf(".")) };
	} finally {
		engine.end();
	}
}
