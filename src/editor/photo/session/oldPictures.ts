import { copyLocalFile } from "../../../platform/files/localFiles.ts";
import { noteSteps } from "../../../project/history/notedSteps.ts";
import { resultEdit, sizeOfPicture } from "../serverJobs/resultEdit.ts";
import { photosWithPictures, whileClosed } from "./closedPhotos.ts";
import {
	deleteFiles,
	findSource,
	firstStep,
	layerImagePath,
	readSteps,
	stepConfPath,
} from "./editSteps.ts";
import { workFolder } from "./restPhoto.ts";

/**
 * The step pictures that nobody could draw again, by their projects: earlier versions of the app
 * have not kept what steps do. The one that is shown is not among them.
 */
export async function findOldPictures(): Promise<
	ReadonlyMap<string, string[]>
> {
	const found = new Map<string, string[]>();
	for (const project of await photosWithPictures()) {
		const { steps, current, edits } = await readSteps(project);
		const old = steps
			.map(({ number }) => number)
			.filter((number) => number > 0 && !edits.has(number));
		const others = old.filter((number) => number !== current);
		if (others.length && !edits.size)
			found.set(
				project,
				others.map((number) => layerImagePath(project, number)),
			);
	}
	return found;
}

/** Leaves of these photos how they are shown now, and how they were picked. */
export async function giveUpOldPictures(
	projects: Iterable<string>,
): Promise<void> {
	for (const project of projects)
		await whileClosed(project, async () => {
			const { steps, current } = await readSteps(project);
			const { made, appState } = steps[current] ?? firstStep;
			const source = findSource(project);
			if (!source) return;
			if (current) {
				const kept = `${workFolder(project)}${made}_kept.png`;
				await copyLocalFile(layerImagePath(project, current), kept);
				const edit = await resultEdit(kept, await sizeOfPicture(source));
				const step = { number: 1, made, tool: appState, edit };
				await noteSteps(project, { shown: 1, steps: [step], last: 1 });
			} else await noteSteps(project, { shown: 0, last: 0 });
			// The last ones first: without one of them, those behind it are no steps.
			const numbers = steps.map(({ number }) => number).reverse();
			await deleteFiles(
				numbers.flatMap((number) => [
					layerImagePath(project, number),
					stepConfPath(project, number),
				]),
			);
		});
}
