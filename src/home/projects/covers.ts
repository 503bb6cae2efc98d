import { useEffect, useState } from "react";
import { projectThumbnail } from "../../editor/video/film/projectThumbnail.ts";
import {
	makeSavedCard,
	savedCoverPath,
} from "../../media/gallery/savedCard.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { OrderedTaskQueue } from "../../platform/orderedTaskQueue.ts";
import { startGates } from "../../platform/startGates.ts";
import { whenProjectIsFree } from "../../project/projectLock.ts";
import { makePhotoCover, photoCover } from "./photoCover.ts";
import type { ProjectItem } from "./projectItem.ts";

const drawings = new OrderedTaskQueue();

/** A small picture of the project as it was left; nothing until that is made. */
export function coverOf({ kind, folder, edited, isNoted, shown }: ProjectItem) {
	if (shown) {
		const cover = savedCoverPath(shown);
		return localFileExists(cover) ? cover : undefined;
	}
	if (kind === "edit") return photoCover(folder, edited);
	return isNoted ? undefined : projectThumbnail(folder);
}

/** Has the pictures made that the projects in sight lack, and renders again with each. */
export function useCovers(projects: readonly ProjectItem[]): void {
	const [, setMade] = useState(0);
	const bare = projects.filter((project) => !coverOf(project));
	// biome-ignore lint/correctness/useExhaustiveDependencies: whatever fails is not tried again and again
	useEffect(() => {
		for (const project of bare)
			void makeCover(project).then(() => setMade((made) => made + 1));
	}, [bare.map(({ folder }) => folder).join()]);
}

/** Whoever edits the project leaves it another way, and needs the memory until then. */
export async function makeCover(project: ProjectItem): Promise<void> {
	const { folder, kind, shown } = project;
	try {
		await whenProjectIsFree(folder);
		await drawings.enqueueSerialTask(async () => {
			if (coverOf(project)) return;
			if (shown) await makeSavedCard(shown);
			else if (kind === "edit") await makePhotoCover(folder);
			else await makeFilmCover(folder);
		});
	} catch (error) {
		logWarning(`No picture of ${folder}`, error);
	}
}

async function makeFilmCover(folder: string): Promise<void> {
	await startGates.engine.whenInitGateDone();
	// Home shows what is there without the editor's program.
	const [{ activeCompositorEngine }, { storeProjectThumbnail }] =
		await Promise.all([
			import("../../native/compositorEngine.ts"),
			import("../../editor/video/session/storeProjectThumbnail.ts"),
		]);
	const engine = activeCompositorEngine();
	if (engine) await storeProjectThumbnail(folder, engine);
}
