import { relativeStoragePath } from "../../../backend/storage/storageRules.ts";
import { deleteLocalFile } from "../../../platform/files/localFiles.ts";
import { listLocalFiles } from "../../../platform/files/localFolders.ts";
import { hasUnreadableHistory } from "../../../project/history/unreadableHistory.ts";
import type { Tracks } from "../../../project/projectDocument.ts";
import { effectFolder, wholeSound } from "../media/voiceEffects.ts";
import { soundFolder } from "./storeSound.ts";

/** Deletes recordings, picked sounds and voice effects that no undo step has any more. */
export async function deleteUnusedSounds(
	projectFolder: string,
	steps: readonly Tracks[],
): Promise<void> {
	if (hasUnreadableHistory(projectFolder)) return;
	const used = new Set(
		steps
			.flatMap(({ audioClips }) => audioClips)
			.flatMap((sound) => [
				sound.audioFilePath,
				wholeSound(sound, projectFolder),
			])
			.map((path) => path && relativeStoragePath(path)),
	);
	const folders = [soundFolder(projectFolder), effectFolder(projectFolder)];
	for (const path of folders.flatMap(listLocalFiles))
		if (!used.has(path)) await deleteLocalFile(path);
}
