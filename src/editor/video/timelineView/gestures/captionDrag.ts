import { hapticLightImpact } from "../../../../platform/haptics.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { captionPlace } from "../captionPlace.ts";
import type { TimelineStage } from "../timelineStage.ts";
import type { Finger } from "./gesture.ts";
import { FingerDrag } from "./itemDrags.ts";

/** One caption under the finger; the others keep their times. */
export class CaptionDrag extends FingerDrag {
	readonly #blocks: Map<string | undefined, HTMLElement>;

	constructor(
		stage: TimelineStage,
		item: TimelineItem,
		private readonly overlayId: string,
		finger: Finger,
	) {
		const cue = item.captionCues?.find((cue) => cue.overlayId === overlayId);
		const beginSec = item.startSec - item.trimStartSec;
		super(stage, item.clipId, finger, beginSec + (cue?.offsetStartSec ?? 0));
		const all = stage.blocks
			.elementOf(item.clipId)
			?.querySelectorAll<HTMLElement>("[data-caption]");
		this.#blocks = new Map(
			[...(all ?? [])].map((block) => [block.dataset.caption, block]),
		);
		hapticLightImpact();
		stage.session.selectedId.value = item.clipId;
		this.#showHeld(true);
	}

	protected apply(): void {
		const { stage, drag, overlayId } = this;
		const { snappedTo } = drag.moveCaptionTo(overlayId, this.timeSec);
		this.snap(snappedTo);
		const { item } = this;
		for (const cue of item?.captionCues ?? [])
			if (item)
				Object.assign(
					this.#blocks.get(cue.overlayId)?.style ?? {},
					captionPlace(item, cue),
				);
		stage.placeSoon();
	}

	protected drop(): void {
		this.#showHeld(false);
		this.stage.drop();
	}

	#showHeld(isHeld: boolean): void {
		this.#blocks.get(this.overlayId)?.toggleAttribute("data-held", isHeld);
	}
}
