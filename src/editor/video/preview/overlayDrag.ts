import { hapticMediumImpact } from "../../../platform/haptics.ts";
import type {
	OverlayPlacement,
	TimelineItem,
} from "../../../project/timelineItem.ts";
import type { Motion } from "../timeline/canvas/clipPlacement.ts";
import {
	computeSnapGuides,
	scaledBy,
	smallestSize,
} from "./overlaySnapping.ts";
import { type PictureDrag, tickOnNewGuide } from "./pictureDrag.ts";
import type { PreviewStage } from "./previewStage.ts";

const quarterTurn = Math.PI / 2;
const snapAngle = (12 * Math.PI) / 180;

/** Near an upright position or one on its side it takes exactly that. */
export function snapOverlayRotation(
	angle: number,
): [angle: number, snapped: boolean] {
	const upright = Math.round(angle / quarterTurn) * quarterTurn;
	const snapped = Math.abs(angle - upright) < snapAngle;
	return [snapped ? upright : angle, snapped];
}

/** A text, sticker, picture or video over the film under the user's fingers. */
export class OverlayDrag implements PictureDrag {
	#start!: OverlayPlacement;
	#tags: ReadonlySet<string> = new Set();
	#isUpright!: boolean;

	constructor(
		private readonly stage: PreviewStage,
		private readonly item: TimelineItem,
	) {
		this.hold();
	}

	hold(): void {
		const item = this.stage.itemNow(this.item);
		this.#start = this.stage.placementOf(item);
		this.#isUpright = snapOverlayRotation(this.#start.rotation)[1];
	}

	move({ x, y, pinch }: Motion): void {
		const { width, height } = this.stage;
		if (!pinch)
			this.#snap(
				{
					...this.#start,
					posX: this.#start.posX + x / width,
					posY: this.#start.posY + y / height,
				},
				false,
			);
		else {
			const { sizeW, sizeH } = this.#start;
			const [rotation, isUpright] = snapOverlayRotation(
				this.#start.rotation + pinch.turn,
			);
			if (isUpright && !this.#isUpright) hapticMediumImpact();
			this.#isUpright = isUpright;
			const smallest = smallestSize / Math.min(sizeW, sizeH);
			const scale = Math.max(pinch.scale, smallest);
			const placement = { ...scaledBy(this.#start, scale), rotation };
			if (isUpright) this.#snap(placement, true);
			else {
				this.#tags = new Set();
				this.stage.guides.value = [];
				this.#show(placement);
			}
		}
	}

	end(): void {
		this.stage.keepTouch();
	}

	#snap(placement: OverlayPlacement, isScaling: boolean): void {
		const { stage } = this;
		const snapped = computeSnapGuides(
			placement,
			{
				width: stage.width,
				height: stage.height,
				others: stage.placementsBeside(this.item),
			},
			this.#tags,
			isScaling,
		);
		tickOnNewGuide(snapped.tags, this.#tags);
		this.#tags = snapped.tags;
		stage.showGuides(
			snapped.lines.map((line) => ({ ...line, kind: "overlay" })),
		);
		this.#show(snapped.placement);
	}

	#show(placement: OverlayPlacement): void {
		this.stage.setPlacement(this.item, placement);
	}
}
