import {
	atRest,
	keepInside,
	type ViewTransform,
	zoomAround,
} from "../../../ui/zoom/viewTransform.ts";
import type { Motion } from "../timeline/canvas/clipPlacement.ts";
import type { PictureDrag } from "./pictureDrag.ts";
import type { PreviewStage } from "./previewStage.ts";

const mostZoom = 4;

/** A closer look at the picture while a tool is open. */
export class ZoomDrag implements PictureDrag {
	#start: ViewTransform = atRest;

	constructor(private readonly stage: PreviewStage) {
		this.hold();
	}

	hold(): void {
		this.#start = this.stage.zoom;
	}

	move({ x, y, from, pinch }: Motion): void {
		if (!pinch) return;
		const { width, height } = this.stage;
		const zoomed = zoomAround(
			this.#start,
			from,
			this.#start.scale * pinch.scale,
		);
		const moved = { ...zoomed, x: zoomed.x + x, y: zoomed.y + y };
		this.stage.zoomTo(keepInside(moved, width, height, mostZoom));
	}

	end(): void {}
}
