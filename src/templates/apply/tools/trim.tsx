import { useRef, useState } from "react";
import type { EditorSession } from "../../../editor/video/session/editorSession.ts";
import { wordsInPlace } from "../../../editor/video/session/wordsInPlace.ts";
import { ItemFiles } from "../../../editor/video/sync/itemFiles.ts";
import { usedSourceSeconds } from "../../../editor/video/timeline/times/clipSpeed.ts";
import { useSelectedItem } from "../../../editor/video/tools/controls/subject.ts";
import type { PanelTool } from "../../../editor/video/tools/tool.ts";
import { useEditorSession } from "../../../editor/video/useEditorSession.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { sightOf } from "../sightOf.ts";
import { PartStrip } from "./PartStrip.tsx";
import { isSamePart, partWithPeople } from "./partWithPeople.ts";

/** Which part of a video is seen in its place; the place stays as long as it is. */
export const trim: PanelTool = {
	name: "replaceItem",
	editName: "trim",
	icon: "trim",
	title: () => appStrings.trim,
	Panel: TrimPanel,
};

/** Whether its place could show anything else of a video that people would notice. */
export const hasOtherParts = (video: TimelineItem): boolean =>
	video.contentDurationSec - usedSourceSeconds(video) > 0.2;

function TrimPanel() {
	const session = useEditorSession();
	const { clipId } = useSelectedItem();
	const [item] = useState(() => findItem(session.project.value, clipId)?.item);
	const shown = useRef<ShownPart>(null);
	if (!item) return null;
	shown.current ??= new ShownPart(session, item);
	return (
		<PartStrip
			item={item}
			path={new ItemFiles(session.projectFolder).mediaPath(item)}
			partSec={usedSourceSeconds(item)}
			onMove={(startSec) => shown.current?.follow(startSec)}
			onRest={(startSec) => shown.current?.keep(startSec)}
		/>
	);
}

/** Lets the film show another part of a clip while a finger looks for it. */
export class ShownPart {
	#wanted?: number;
	#isFollowing = false;
	/** What its place would show of the picture by itself. */
	#seen: ReturnType<typeof partWithPeople>;

	constructor(
		private readonly session: EditorSession,
		private readonly item: TimelineItem,
	) {
		const { contentOffsetSec, trimStartSec } = item;
		this.#seen = partWithPeople(session, item, contentOffsetSec + trimStartSec);
	}

	/** The picture comes as often as the phone can draw it. */
	async follow(startSec: number): Promise<void> {
		const { session, item } = this;
		this.#wanted = startSec;
		if (this.#isFollowing) return;
		this.#isFollowing = true;
		if (session.playback.isPlaying.value) await session.playback.pause();
		while (this.#wanted !== undefined) {
			session.touch(this.#from(this.#wanted));
			this.#wanted = undefined;
			await session.sync.scheduleTimelineSync();
			await session.playback.seek(sightOf(session.project.value, item));
		}
		this.#isFollowing = false;
	}

	/** The finger has found it: it plays, again and again. */
	async keep(startSec: number): Promise<void> {
		const { session, item } = this;
		this.#wanted = undefined;
		session.change(this.#from(startSec));
		await session.sync.scheduleTimelineSync();
		if (session.toolbox.open.value !== trim) return;
		await Promise.all([
			session.playback.playPreviewRange(item.startSec, item.durationSec, {
				loops: true,
			}),
			this.#followPeople(startSec),
		]);
	}

	/** They may be elsewhere in the picture by then, or beneath words. */
	async #followPeople(startSec: number): Promise<void> {
		const { session, item } = this;
		const { clipId } = item;
		const now = () => findItem(session.project.value, clipId)?.item;
		const isLeft = () =>
			session.toolbox.open.value !== trim ||
			now()?.trimStartSec !== startSec - item.contentOffsetSec;
		const before = await this.#seen;
		const seen = before && (await partWithPeople(session, item, startSec));
		if (isLeft()) return;
		const { canvasTransform } = now() ?? item;
		// What fingers have chosen of the picture stays.
		if (seen && isSamePart(before, canvasTransform)) {
			this.#seen = Promise.resolve(seen);
			session.change((project) =>
				changeItem(project, clipId, (item) => ({
					...item,
					canvasTransform: { ...item.canvasTransform, ...seen },
				})),
			);
		}
		const { value: shown } = session.project;
		const placeWords = await wordsInPlace(session, clipId, shown);
		if (!isLeft()) session.change(placeWords);
	}

	#from(startSec: number): (project: ProjectState) => ProjectState {
		return (project) =>
			changeItem(project, this.item.clipId, (item) => ({
				...item,
				trimStartSec: startSec - item.contentOffsetSec,
			}));
	}
}
