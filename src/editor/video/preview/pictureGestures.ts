import { editUi } from "../../editUi.ts";
import type { Motion } from "../timeline/canvas/clipPlacement.ts";
import {
	isToolForItem,
	toggleItemSelection,
} from "../timelineView/groupFocus.ts";
import { startTool } from "../tools/startTool.ts";
import { editText } from "../tools/text/editText.ts";
import { ClipDrag } from "./clipDrag.ts";
import { fitOrFill } from "./fitOrFill.ts";
import { OverlayDrag } from "./overlayDrag.ts";
import type { PictureDrag } from "./pictureDrag.ts";
import type { PreviewStage } from "./previewStage.ts";
import { ZoomDrag } from "./zoomDrag.ts";

interface Point {
	x: number;
	y: number;
}

/** A finger that moved less than this still taps. */
const tapPixels = 5;
const doubleTapMs = 300;
const doubleTapPixels = 30;

/**
 * Turns fingers on the picture into selecting, moving, sizing and turning. What is
 * selected follows two fingers wherever they are. One finger takes what lies under it: what
 * is selected before what covers it.
 */
export class PictureGestures {
	/** Pointers that are down, from the middle of the canvas. */
	#fingers = new Map<number, Point>();
	/** Where they were when the drag took hold. */
	#held: Point[] = [];
	#drag?: PictureDrag;
	/** The middle of the overlay whose handle is being dragged. */
	#pivot?: Point;
	#frame = 0;
	#swallowsClick = false;
	#lastTap = { time: 0, x: 0, y: 0 };
	#deselecting = 0;
	#finishSlide = () => {};
	#surface!: HTMLElement;
	#middle: Point = { x: 0, y: 0 };

	constructor(private readonly stage: PreviewStage) {}

	listen(surface: HTMLElement): () => void {
		this.#surface = surface;
		const stop = new AbortController();
		const { signal } = stop;
		surface.addEventListener("pointerdown", (e) => this.#down(e), { signal });
		surface.addEventListener("pointermove", (e) => this.#move(e), { signal });
		surface.addEventListener("pointerup", (e) => this.#up(e), { signal });
		surface.addEventListener("pointercancel", (e) => this.#up(e), { signal });
		surface.addEventListener("click", (e) => this.#click(e), { signal });
		return () => {
			stop.abort();
			clearTimeout(this.#deselecting);
			this.#finishSlide();
			this.#letGo();
		};
	}

	#down(event: PointerEvent): void {
		if (event.button || this.#fingers.size > 1) return;
		this.#finishSlide();
		if (!this.#fingers.size) {
			const { left, top, width, height } =
				this.#surface.getBoundingClientRect();
			this.#middle = { x: left + width / 2, y: top + height / 2 };
			this.#swallowsClick = false;
		}
		this.#fingers.set(event.pointerId, this.#pointOf(event));
		if (this.#pivot) return;
		if (this.#drag) this.#hold();
		else if (this.#fingers.size === 2) this.#begin(event.target as Element);
		else this.#held = [...this.#fingers.values()];
	}

	#move(event: PointerEvent): void {
		if (!this.#fingers.has(event.pointerId)) return;
		const finger = this.#pointOf(event);
		this.#fingers.set(event.pointerId, finger);
		const [from] = this.#held;
		if (this.#drag) this.#followSoon();
		else if (from && distance(from, finger) >= tapPixels)
			this.#begin(event.target as Element);
	}

	#up(event: PointerEvent): void {
		if (!this.#fingers.has(event.pointerId)) return;
		if (this.#frame) this.#follow();
		this.#fingers.delete(event.pointerId);
		if (!this.#fingers.size) this.#letGo();
		else if (this.#drag && !this.#pivot) this.#hold();
	}

	#begin(target: Element): void {
		this.#swallowsClick = true;
		clearTimeout(this.#deselecting);
		// Whatever it is, it stands still to be handled.
		const { playback } = this.stage.session;
		if (playback.isPlaying.value) void playback.pause();
		this.#drag = this.#dragOf(target);
		if (!this.#drag) return;
		for (const pointer of this.#fingers.keys())
			this.#surface.setPointerCapture(pointer);
		// It comes along from where the finger first touched it.
		if (this.#fingers.size === 2) this.#hold();
		this.#followSoon();
	}

	#dragOf(target: Element): PictureDrag | undefined {
		const { stage } = this;
		if (!stage.isHandled) return new ZoomDrag(stage);
		const { selection } = stage;
		const isTurning = target.closest("[data-handle=turn]") !== null;
		if (selection?.kind === "overlay") {
			const { item } = selection;
			if (isTurning) this.#pivot = stage.middleOf(item);
			if (
				isTurning ||
				this.#fingers.size === 2 ||
				this.#liesUnderFinger(item.clipId)
			)
				return new OverlayDrag(stage, item);
		}
		if (selection?.kind === "clip") return new ClipDrag(stage, selection.item);
		const clipId = overlayAt(target);
		if (clipId === undefined) {
			if (this.#fingers.size < 2) return undefined;
			// Two fingers mean the clip that they see, also before it was selected.
			stage.session.selectClipUnderPlayhead();
			const clip = stage.selection?.item;
			return clip && new ClipDrag(stage, clip);
		}
		if (clipId !== selection?.item.clipId)
			toggleItemSelection(stage.session, clipId);
		const item = stage.selection?.item;
		return item && new OverlayDrag(stage, item);
	}

	#liesUnderFinger(clipId: string): boolean {
		const [finger] = this.#held;
		if (!finger) return false;
		const { x, y } = this.#middle;
		return document
			.elementsFromPoint(finger.x + x, finger.y + y)
			.some((element) => overlayAt(element) === clipId);
	}

	#hold(): void {
		this.#held = [...this.#fingers.values()];
		this.#drag?.hold();
	}

	#letGo(): void {
		if (this.#frame) this.#follow();
		this.#drag?.end();
		this.#drag = undefined;
		this.#pivot = undefined;
		this.#held = [];
	}

	/** Once in a frame, however many fingers moved. */
	#followSoon(): void {
		this.#frame ||= requestAnimationFrame(() => this.#follow());
	}

	#follow(): void {
		cancelAnimationFrame(this.#frame);
		this.#frame = 0;
		const motion = this.#motion();
		if (motion) this.#drag?.move(motion);
	}

	#motion(): Motion | undefined {
		const [a, b] = this.#held;
		const [nowA, nowB] = this.#fingers.values();
		if (!a || !nowA) return undefined;
		const still = { x: 0, y: 0, from: a };
		if (this.#pivot) {
			const reach = distance(this.#pivot, a);
			return reach < 1
				? undefined
				: { ...still, pinch: pinchOf(this.#pivot, a, this.#pivot, nowA) };
		}
		if (!b || !nowB) return { x: nowA.x - a.x, y: nowA.y - a.y, from: a };
		const from = between(a, b);
		const now = between(nowA, nowB);
		return {
			x: now.x - from.x,
			y: now.y - from.y,
			from,
			pinch: pinchOf(a, b, nowA, nowB),
		};
	}

	#click(event: MouseEvent): void {
		const isKeyboard = event.detail === 0;
		if (this.#swallowsClick && !isKeyboard) return;
		const { session, selection } = this.stage;
		const target = event.target as Element;
		if (target.closest("[data-handle=delete]")) {
			const id = selection?.item.clipId;
			if (id) void editUi(() => session.deleteTimelineItem(id));
			return;
		}
		if (session.playback.isPlaying.value) {
			void session.playback.pause();
			return;
		}
		if (!this.stage.isHandled) return;
		const point = this.#pointOf(event);
		const isSecond =
			event.timeStamp - this.#lastTap.time < doubleTapMs &&
			distance(point, this.#lastTap) < doubleTapPixels;
		this.#lastTap = { ...point, time: isSecond ? 0 : event.timeStamp };
		const overlay = overlayAt(target);
		if (overlay !== undefined) {
			if (overlay !== session.selectedId.value)
				toggleItemSelection(session, overlay);
			else if (
				session.selectedItem?.lottieAssetPath &&
				!session.toolbox.open.value
			)
				startTool(session, editText);
		} else if (selection?.kind === "clip") {
			clearTimeout(this.#deselecting);
			if (isSecond) this.#finishSlide = fitOrFill(this.stage, selection.item);
			else
				this.#deselecting = window.setTimeout(
					() => this.#deselect(),
					doubleTapMs,
				);
		} else if (session.selectedId.value !== undefined) this.#deselect();
		else if (target.closest("[data-canvas]")) session.selectClipUnderPlayhead();
		// Beside the picture, a tap leaves everything, also an unfolded group.
		else this.#deselect();
	}

	#deselect(): void {
		const { session } = this.stage;
		if (isToolForItem(session)) return;
		session.selectTimelineItem(undefined);
		session.focusedGroup.value = undefined;
	}

	#pointOf({ clientX, clientY }: MouseEvent): Point {
		return { x: clientX - this.#middle.x, y: clientY - this.#middle.y };
	}
}

function overlayAt(target: Element): string | undefined {
	return target.closest<HTMLElement>("[data-overlay]")?.dataset.overlay;
}

function distance(a: Point, b: Point): number {
	return Math.hypot(a.x - b.x, a.y - b.y);
}

function between(a: Point, b: Point): Point {
	return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
}

/** How the line from one point to another has grown and turned. */
function pinchOf(a: Point, b: Point, nowA: Point, nowB: Point) {
	const turn =
		Math.atan2(nowB.y - nowA.y, nowB.x - nowA.x) -
		Math.atan2(b.y - a.y, b.x - a.x);
	return {
		scale: distance(nowA, nowB) / Math.max(1, distance(a, b)),
		// The short way round.
		turn: Math.atan2(Math.sin(turn), Math.cos(turn)),
	};
}
