import {
	deleteLocalFile,
	listLocalFiles,
	localBase,
	localFileExists,
} from "../../../platform/files/localFiles.ts";
import {
	readNotedSteps,
	type StepEdit,
	secureNotes,
} from "../../../project/history/notedSteps.ts";
import { deleteFiles, findSource, layerImagePath } from "./editSteps.ts";

/*
 * The picture of each step is as large as the photo, which makes ten times the room of the file
 * that its camera has written. A photo that nobody has open keeps only what draws them again.
 */

/** Holds what tools make for their edits, apart from the steps. */
export const workFolder = (projectFolder: string) => `${projectFolder}work/`;

/** Takes away the pictures of steps that can be drawn again. Only for whoever has the project. */
export async function restPhoto(projectFolder: string): Promise<void> {
	const { steps } = await readNotedSteps(projectFolder);
	const first = layerImagePath(projectFolder, 0);
	const pictures = steps
		.filter(({ isDrawn, edit }) => isDrawn && canBeDrawn(edit))
		.map(({ number }) => layerImagePath(projectFolder, number));
	if (findSource(projectFolder)) pictures.push(first);
	const all = pictures.filter(localFileExists);
	if (!all.length) return;
	await secureNotes(projectFolder);
	await deleteFiles(all);
}

/** Takes away what tools have left there that no step needs, as it lies there now. */
export function tidyWork(
	projectFolder: string,
	edits: Iterable<StepEdit>,
): () => Promise<void> {
	const needed = new Set([...edits].flatMap(filesIn));
	const left = listLocalFiles(workFolder(projectFolder)).filter(
		(path) => !needed.has(path),
	);
	return async () => {
		for (const path of left)
			if (localFileExists(path)) await deleteLocalFile(path);
	};
}

/** All that an edit needs is still there. */
export const canBeDrawn = (edit: StepEdit): boolean =>
	filesIn(edit).every(localFileExists);

/** The files of this device that an edit names, wherever in it. */
function filesIn(edit: unknown): string[] {
	if (typeof edit === "string")
		return edit.startsWith(localBase) ? [edit.slice(localBase.length)] : [];
	if (typeof edit !== "object" || !edit || ArrayBuffer.isView(edit)) return [];
	return Object.values(edit).flatMap(filesIn);
}
