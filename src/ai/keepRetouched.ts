import type { Retouch } from "../../engine/photo/retouch/retouch.ts";
import { makeSavedCard } from "../media/gallery/savedCard.ts";
import { startPhotoEngine } from "../native/photoEngine.ts";
import { localBase, writeLocalFile } from "../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../platform/files/localFolders.ts";
import type { ProjectFeatureKind } from "../project/folders/projectFeatureKind.ts";
import {
	newProjectMediaPath,
	newTime,
} from "../project/folders/projectFolders.ts";

/**
 * Works a retouch out at a photo's full size, and keeps the result with others of its kind;
 * gives its path. A retouch that needs a mask names the path that it gets.
 */
export async function keepRetouched(
	photo: File,
	kind: ProjectFeatureKind,
	retouch: (mask: string) => Retouch,
	mask?: Blob,
): Promise<string> {
	const folder = `tmp/retouch${newTime()}/`;
	const [from, maskPath] = [`${folder}photo`, `${folder}mask.png`];
	const path = newProjectMediaPath(kind, "photo.png");
	const engine = startPhotoEngine();
	try {
		await writeLocalFile(from, photo);
		if (mask) await writeLocalFile(maskPath, mask);
		await engine.calls.store(
			localBase + from,
			[{ looks: [], retouch: [retouch(localBase + maskPath)] }],
			localBase + path,
		);
	} finally {
		engine.end();
		await deleteLocalFolder(folder);
	}
	void makeSavedCard(path);
	return path;
}
