import { catalogId } from "../../../content/catalog/catalogItem.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import {
	newTimelineItem,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";
import { besideOthers } from "../timeline/canvas/besideOthers.ts";
import {
	defaultOverlayBoxSize,
	resizeKeepingArea,
} from "../timeline/canvas/overlayBoxSize.ts";
import { firstFreeTrackRow } from "../timeline/tracks/lanes.ts";
import { overlayStartSec } from "../timeline/tracks/overlayStart.ts";

const stickerSec = 3;

/** Stickers as they are tried out: in place of the selected one's, or as a new one. */
export class StickerTrial {
	/** The sticker that the choices change; a new one begins with the first of them. */
	#clipId?: string;

	constructor(private readonly session: OpenProject) {
		if (session.selectedItem?.stickerAssetPath)
			this.#clipId = session.selectedId.value;
	}

	get item(): TimelineItem | undefined {
		const { project } = this.session;
		return this.#clipId === undefined
			? undefined
			: findItem(project.value, this.#clipId)?.item;
	}

	/** Shows a picture of a shape, width by height, and plays it. */
	async choose(path: string, aspect: number): Promise<void> {
		const { session } = this;
		const look = { stickerAssetPath: path, label: catalogId(path) };
		const { item } = this;
		if (item)
			session.change((project) =>
				changeItem(project, item.clipId, (item) => ({
					...item,
					...look,
					box: resizeKeepingArea(item.box, aspect, project),
				})),
			);
		else {
			const clipId = session.takeId("overlay");
			this.#clipId = clipId;
			session.change((project) =>
				withSticker(session, project, clipId, look, aspect),
			);
			session.selectTimelineItem(clipId);
		}
		await this.play();
	}

	async play(): Promise<void> {
		const { item, session } = this;
		if (!item) return;
		const length = Math.min(item.durationSec, stickerSec);
		await session.playback.playPreviewRange(item.startSec, length);
	}
}

function withSticker(
	session: OpenProject,
	project: ProjectState,
	clipId: string,
	look: Pick<TimelineItem, "stickerAssetPath" | "label">,
	aspect: number,
): ProjectState {
	const startSec = overlayStartSec(session.chosenView, project, stickerSec);
	const { textClips } = project;
	const span = [startSec, startSec + stickerSec] as const;
	const place = {
		posX: 0.25,
		posY: 0.25,
		rotation: 0,
		...defaultOverlayBoxSize(0.25, aspect, project),
	};
	const item = newTimelineItem({
		clipId,
		overlayId: clipId,
		startSec,
		durationSec: stickerSec,
		fps: 0,
		...look,
		contentDurationSec: 3600,
		box: besideOthers(place, textClips, span, true),
		rowIndex: firstFreeTrackRow(textClips, ...span),
	});
	return { ...project, textClips: [...textClips, item] };
}
