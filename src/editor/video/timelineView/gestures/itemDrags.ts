import { hapticLightImpact } from "../../../../platform/haptics.ts";
import { logError } from "../../../../platform/log/appLog.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import type { ItemDrag } from "../../session/itemDrag.ts";
import {
	shortestItemSec,
	trimItemEnd,
	trimItemStart,
} from "../../timeline/edits/trimItem.ts";
import { lastMomentSec } from "../../timeline/tracks/mainTrack.ts";
import type { TimelineStage } from "../stage/timelineStage.ts";
import { EdgeAutoScroll } from "./edgeAutoScroll.ts";
import type { Finger, Gesture } from "./gesture.ts";
import { PacedPreview } from "./pacedPreview.ts";

export type ItemEdge = "start" | "end";

/** The engine gets a growing clip this much longer, to have it for a while. */
const spareSec = 10;

/** What an item and its edges have in common while a finger drags them. */
export abstract class FingerDrag implements Gesture {
	protected readonly drag: ItemDrag;
	readonly #autoScroll: EdgeAutoScroll;
	#x: number;
	#snappedTo?: number;

	constructor(
		protected readonly stage: TimelineStage,
		protected readonly clipId: string,
		{ x }: Finger,
		/** The time that the finger holds. */
		protected timeSec: number,
	) {
		this.#x = x;
		this.#autoScroll = new EdgeAutoScroll(x, (pixels) => {
			const scrolled = stage.scrollBy(pixels, this.showsPlayhead);
			// At the ends the timeline stands, and what is held goes on.
			this.#travel(scrolled || pixels);
			stage.place();
		});
		this.drag = stage.session.dragItem(clipId, {
			isGroupCollapsed: !stage.session.focusedGroup.value,
		});
		stage.lift();
	}

	move({ x }: Finger): void {
		this.#travel(x - this.#x);
		this.#x = x;
		this.#autoScroll.feed(x, this.stage.width);
	}

	end(): void {
		this.#autoScroll.stop();
		this.stage.showSnap(undefined);
		this.drag
			.end()
			.catch((error) => logError("A drag could not be kept", error));
		this.drop();
	}

	/** Whether the picture is that of the playhead meanwhile. */
	protected get showsPlayhead(): boolean {
		return true;
	}

	protected get item(): TimelineItem | undefined {
		return findItem(this.stage.session.touched, this.clipId)?.item;
	}

	protected snap(to: number | undefined): void {
		if (to === this.#snappedTo) return;
		this.#snappedTo = to;
		if (to !== undefined) hapticLightImpact();
	}

	/** Brings the item to `timeSec`. */
	protected abstract apply(): void;
	protected abstract drop(): void;

	#travel(pixels: number): void {
		this.timeSec += pixels / this.stage.pixelsPerSecond;
		this.apply();
	}
}

/** An edge under the finger; the preview shows the picture at the cut. */
export class EdgeDrag extends FingerDrag {
	readonly #preview: PacedPreview;
	readonly #limitSec: number;
	readonly #isMain: boolean;
	/** A clip of the main track as the engine has it. */
	#inEngine?: TimelineItem;

	constructor(
		stage: TimelineStage,
		item: TimelineItem,
		private readonly edge: ItemEdge,
		finger: Finger,
	) {
		const isStart = edge === "start";
		super(
			stage,
			item.clipId,
			finger,
			isStart ? item.startSec : itemEndSec(item),
		);
		this.#limitSec = isStart
			? itemEndSec(item) - shortestItemSec
			: item.startSec + shortestItemSec;
		this.#isMain = stage.session.project.value.videoClips.includes(item);
		if (this.#isMain) this.#inEngine = item;
		this.#preview = new PacedPreview((timeSec) => this.#showCut(timeSec));
		if (this.#isMain) stage.stretchMainTrack(true);
		else stage.showStretched(item.clipId, true);
	}

	protected override get showsPlayhead(): boolean {
		return false;
	}

	protected apply(): void {
		const { drag, stage, edge } = this;
		const isStart = edge === "start";
		this.timeSec = isStart
			? Math.min(this.timeSec, this.#limitSec)
			: Math.max(this.timeSec, this.#limitSec);
		const trim = isStart
			? drag.trimStartTo(this.timeSec)
			: drag.trimEndTo(this.timeSec);
		stage.shiftMainTrack(trim.mainTrackShiftSec);
		this.snap(trim.snappedTo);
		stage.showSnap(trim.snappedTo);
		const { item } = this;
		if (item)
			stage.showLength(
				isStart ? item.startSec : itemEndSec(item),
				item.durationSec,
			);
		this.#preview.follow(this.#shownSec);
	}

	protected drop(): void {
		this.#preview.stop();
		this.stage.showLength();
		if (!this.#isMain) this.stage.showStretched(this.clipId, false);
		this.stage.drop(this.#shownSec);
	}

	/**
	 * Opening another timeline takes the engine time. As long as the clip is longer there
	 * than here, it shows the cut as well: at the same moment of the clip as it was.
	 */
	async #showCut(timeSec: number): Promise<void> {
		const { item } = this;
		const { engine } = this.stage.session;
		if (!item || !this.#inEngine) return engine.compositorSeek(timeSec);
		if (item.durationSec > this.#inEngine.durationSec)
			await this.#openLonger(item);
		const { startSec } = this.#inEngine;
		await engine.compositorSeek(
			this.edge === "start"
				? itemEndSec(this.#inEngine) - item.durationSec
				: startSec + item.durationSec - lastMomentSec,
		);
	}

	async #openLonger(item: TimelineItem): Promise<void> {
		const { touched, view, sync } = this.stage.session;
		const { project } =
			this.edge === "start"
				? trimItemStart(touched, item.clipId, item.startSec - spareSec, view)
				: trimItemEnd(touched, item.clipId, itemEndSec(item) + spareSec, view);
		this.#inEngine = findItem(project, item.clipId)?.item;
		await sync.scheduleTimelineSync(project);
	}

	get #shownSec(): number {
		const { item } = this;
		if (!item) return 0;
		return this.edge === "start"
			? item.startSec
			: itemEndSec(item) - lastMomentSec;
	}
}

const laneStepPixels = 24;

/** A whole item under the finger: sideways in time, up and down through the lanes. */
export class MoveDrag extends FingerDrag {
	#y: number;

	constructor(stage: TimelineStage, item: TimelineItem, finger: Finger) {
		super(stage, item.clipId, finger, item.startSec);
		this.#y = finger.y;
		hapticLightImpact();
		stage.session.selectedId.value = item.clipId;
		stage.showHeld(item.clipId, true);
	}

	override move(finger: Finger): void {
		super.move(finger);
		const { y } = finger;
		const { focusedGroup } = this.stage.session;
		if (Math.abs(y - this.#y) <= laneStepPixels || !focusedGroup.value) return;
		this.drag.stepLane(y > this.#y ? 1 : -1);
		this.#y = y;
		this.apply();
	}

	protected apply(): void {
		const { stage, drag, clipId } = this;
		const { overlaps, snappedTo } = drag.moveTo(this.timeSec);
		this.snap(snappedTo);
		stage.showSnap(snappedTo === undefined ? undefined : this.#snapLine());
		stage.showHeld(clipId, true, overlaps);
		stage.placeSoon();
	}

	protected drop(): void {
		this.stage.showHeld(this.clipId, false);
		this.stage.drop();
	}

	/** The side of the item that meets something. */
	#snapLine(): number | undefined {
		const { item, stage } = this;
		if (!item) return undefined;
		const { touched, playback } = stage.session;
		const points = [0, playback.playhead.value];
		const track = findItem(touched, item.clipId)?.track;
		for (const other of track ? touched[track] : [])
			if (other !== item) points.push(other.startSec, itemEndSec(other));
		const end = itemEndSec(item);
		const isMet = (side: number) =>
			points.some((point) => Math.abs(point - side) < 1e-6);
		return [item.startSec, end].find(isMet);
	}
}
