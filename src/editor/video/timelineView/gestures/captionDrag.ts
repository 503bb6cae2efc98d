import { hapticLightImpact } from "../../../../platform/haptics.ts";
import { captionSpan } from "../../../../project/captions.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { captionPlace } from "../item/captionPlace.ts";
import type { TimelineStage } from "../stage/timelineStage.ts";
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
		const caption = item.captionCues?.find(
			(caption) => caption.overlayId === overlayId,
		);
		const [fromSec] = (caption && captionSpan(item, caption)) ?? [
			item.startSec,
		];
		super(stage, item.clipId, finger, fromSec);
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
		for (const caption of item?.captionCues ?? [])
			if (item)
				Object.assign(
					this.#blocks.get(caption.overlayId)?.style ?? {},
					captionPlace(item, caption),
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
