import { mediaKindOfPath } from "../../media/view/mediaKind.ts";
import { formatFileSize } from "../../ui/formatFileSize.ts";
import type { ProjectItem } from "./projectItem.ts";
import { clockText, dayText } from "./projectTexts.ts";
import type { SavedItem } from "./savedMedia.ts";
import { tileOf } from "./tileOf.ts";

interface Listed {
	id: string;
	/** Milliseconds since 1970, of the last change. */
	time: number;
	label: string;
	/** The time of day, where the label is only a day. */
	clock: string | undefined;
	cover: string | undefined;
	seconds: number | undefined;
	/** How much room a project takes, as people read it. */
	room?: string;
}

/** What the panel lists: a project, or a film or photo that was saved from one. */
export type PanelItem = Listed &
	(
		| { project: ProjectItem; saved?: undefined }
		| { saved: SavedItem; project?: undefined }
	);

/** One of the films or photos that were made in a project, by itself. */
export function resultItem(
	{ project, ...listed }: PanelItem,
	path: string,
): PanelItem {
	const { kind = "aiVideoFilter", name } = project ?? {};
	const isVideo = mediaKindOfPath(path) === "video";
	const saved = { path, kind, name, isVideo, saved: listed.time };
	return { ...listed, id: path, project: undefined, saved };
}

/** Newest first. */
export function panelItems(
	projects: readonly ProjectItem[],
	savedItems: readonly SavedItem[],
): PanelItem[] {
	return [
		...projects.map((project) => ({
			id: project.folder,
			time: project.edited,
			...tileOf(project),
			room: formatFileSize(project.bytes),
			project,
		})),
		...savedItems.map((saved) => ({
			id: saved.path,
			time: saved.saved,
			label: saved.name ?? dayText(saved.saved),
			clock: saved.name ? undefined : clockText(saved.saved),
			cover: saved.cover ?? saved.path,
			seconds: saved.seconds,
			saved,
		})),
	].sort((a, b) => b.time - a.time);
}
