import { relativeStoragePath } from "../../../backend/storage/storageRules.ts";
import { deleteLocalFile } from "../../../platform/files/localFiles.ts";
import { listLocalFiles } from "../../../platform/files/localFolders.ts";
import type { Tracks } from "../../../project/projectDocument.ts";
import { effectFolder, wholeSound } from "../media/voiceEffects.ts";
import { soundFolder } from "./storeSound.ts";

/** Deletes recordings, picked sounds and voice effects that no undo step has any more. */
export async function deleteUnusedSounds(
	projectFolder: string,
	steps: readonly Tracks[],
): Promise<void> {
	const stored = listLocalFiles(`${projectFolder}proc/`);
	// What a history that can't be read still needs is not known.
	if (stored.some((path) => path.includes("project_state.unreadable-"))) return;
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
