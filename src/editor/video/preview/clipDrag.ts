import type {
	CanvasTransform,
	TimelineItem,
} from "../../../project/timelineItem.ts";
import {
	type ClipGuide,
	type Motion,
	placeClip,
} from "../timeline/canvas/clipPlacement.ts";
import { type PictureDrag, tickOnNewGuide } from "./pictureDrag.ts";
import type { Guide, PreviewStage } from "./previewStage.ts";

const guideLines: Record<ClipGuide, Guide> = {
	centerX: line("clipCenter", "vertical", 0.5),
	centerY: line("clipCenter", "horizontal", 0.5),
	leftEdge: line("clipEdge", "vertical", 0),
	rightEdge: line("clipEdge", "vertical", 1),
	topEdge: line("clipEdge", "horizontal", 0),
	bottomEdge: line("clipEdge", "horizontal", 1),
};

function line(
	kind: Guide["kind"],
	axis: Guide["axis"],
	position: number,
): Guide {
	return { kind, axis, position, ofCanvas: true };
}

/** A clip of the main track that is placed on the canvas by hand. */
export class ClipDrag implements PictureDrag {
	#start!: CanvasTransform;
	#guides: ReadonlySet<ClipGuide> = new Set();

	constructor(
		private readonly stage: PreviewStage,
		private readonly clip: TimelineItem,
	) {
		this.hold();
	}

	hold(): void {
		this.#start = this.stage.transformOf(this.stage.itemNow(this.clip));
	}

	move(motion: Motion): void {
		const { stage } = this;
		const { transform, guides } = placeClip(
			this.#start,
			motion,
			stage.spaceOf(this.clip),
			this.#guides,
		);
		tickOnNewGuide(guides, this.#guides);
		this.#guides = guides;
		stage.showGuides([...guides].map((guide) => guideLines[guide]));
		stage.setTransform(this.clip, transform);
	}

	end(): void {
		this.stage.keepTouch();
	}
}
