import { FinishedPhoto } from "../../editor/photo/FinishedPhoto.tsx";
import { finishedPhoto } from "../../editor/photo/session/finishedPhoto.ts";
import { wantFilm } from "../../editor/video/export/wantedFilm.ts";
import { saveResultToDevice } from "../../media/gallery/saveResultToDevice.ts";
import { shareMediaFile } from "../../media/gallery/shareMediaFile.ts";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import { processUi } from "../../ui/process/processUi.ts";
import type { PanelItem } from "./panelItems.ts";
import { openProject } from "./projectActions.tsx";

const ways = {
	save: saveResultToDevice,
	share: (_kind: unknown, path: string) => shareMediaFile(path),
};

/** Whether there is a film or photo to give, or to make: a style may not be drawn yet. */
export const canHandOut = ({ saved, project }: PanelItem) =>
	saved !== undefined ||
	project.kind !== "aiVideoFilter" ||
	project.film !== undefined;

export const isFilm = ({ saved, project }: PanelItem) =>
	saved
		? saved.isVideo
		: project.kind === "videoEdit" || project.seconds !== undefined;

/**
 * Gives the user the film or photo of an item, as it looks now: where the film is still to be
 * exported, the way leads there. Call it straight from a tap.
 */
export async function handOut(
	item: PanelItem,
	way: keyof typeof ways,
	/** Gets what opens the project in the editor. */
	onOpen: (open: () => void) => void,
): Promise<void> {
	const { saved, project, cover } = item;
	const { kind } = saved ?? project;
	const ready = saved?.path ?? project?.film;
	if (ready) {
		await ways[way](kind, ready);
		return;
	}
	if (!project) return;
	if (kind === "videoEdit") {
		wantFilm(project.folder);
		onOpen(() => openProject(project));
		return;
	}
	const path = await processUi(() => finishedPhoto(project.folder));
	if (!path) return;
	// It took longer than browsers remember the tap, without which they don't share.
	if (navigator.userActivation?.isActive === false)
		await showSheet<void>(<FinishedPhoto path={path} small={cover} />);
	else await ways[way]("edit", path);
}
