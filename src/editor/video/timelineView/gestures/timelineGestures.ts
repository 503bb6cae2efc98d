import { findItem } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import type { TimelineStage } from "../stage/timelineStage.ts";
import { CaptionDrag } from "./captionDrag.ts";
import type { Finger, Gesture } from "./gesture.ts";
import { EdgeDrag, type ItemEdge, MoveDrag } from "./itemDrags.ts";
import { PinchGesture } from "./pinchGesture.ts";
import { ScrollGesture } from "./scrollGesture.ts";

/** A finger that moved less than this still taps. */
const tapPixels = 6;
/** A finger that rests this long on an item picks it up. */
const holdMs = 350;
/**
 * Turns fingers on the timeline into scrolling, zooming, and dragging of items and their
 * edges. Taps stay the clicks of whatever lies under them.
 */
export class TimelineGestures {
	/** By pointer, those that are down. */
	#fingers = new Map<number, Finger>();
	#gesture?: Gesture;
	#holding = 0;
	/** Picks up the item under a finger that has only touched it so far. */
	#pickUp?: () => void;
	#touchedAt = 0;
	/** The click that ends this touch was no tap. */
	#swallowsClick = false;
	#view!: HTMLElement;
	/** Where the view is on the page: asked once, for asking costs a layout. */
	#place = new DOMRect();

	constructor(private readonly stage: TimelineStage) {}

	listen(view: HTMLElement): () => void {
		this.#view = view;
		const stop = new AbortController();
		const { signal } = stop;
		view.addEventListener("pointerdown", (e) => this.#down(e), { signal });
		view.addEventListener("pointermove", (e) => this.#move(e), { signal });
		view.addEventListener("pointerup", (e) => this.#up(e), { signal });
		view.addEventListener("pointercancel", (e) => this.#up(e), { signal });
		view.addEventListener("click", (e) => this.#click(e), {
			signal,
			capture: true,
		});
		view.addEventListener("contextmenu", (e) => e.preventDefault(), { signal });
		view.addEventListener("wheel", (e) => this.#wheel(e), {
			signal,
			passive: false,
		});
		// The browser must not scroll the rows away under a finger that does something.
		view.addEventListener(
			"touchmove",
			(e) => {
				e.stopPropagation();
				if (this.#gesture && e.cancelable) e.preventDefault();
			},
			{ signal, passive: false },
		);
		return () => {
			stop.abort();
			clearTimeout(this.#holding);
		};
	}

	#down(event: PointerEvent): void {
		if (event.button || this.#fingers.size > 1) return;
		this.#place = this.#view.getBoundingClientRect();
		const finger = this.#fingerOf(event);
		this.#fingers.set(event.pointerId, finger);
		const { stage } = this;
		if (this.#fingers.size === 2) {
			if (this.#gesture && !(this.#gesture instanceof ScrollGesture)) return;
			clearTimeout(this.#holding);
			this.#begin(new PinchGesture(stage, [...this.#fingers.values()]));
			return;
		}
		const { playback } = stage.session;
		if (playback.isPlaying.value) void playback.pause();
		this.#swallowsClick = stage.scroll.hold();
		const target = event.target as Element;
		const item = this.#itemAt(target);
		this.#touchedAt = event.timeStamp;
		this.#pickUp = undefined;
		if (!item || !target.closest("[data-movable]") || edgeAt(target)) return;
		this.#pickUp = () => {
			stage.scroll.jumpTo(stage.scroll.inside);
			this.#begin(moveDrag(stage, item, target, finger));
		};
		this.#holding = window.setTimeout(this.#pickUp, holdMs);
	}

	#move(event: PointerEvent): void {
		// Nobody above cares, and asking them for each step takes time.
		event.stopPropagation();
		const began = this.#fingers.get(event.pointerId);
		if (!began) return;
		const finger = this.#fingerOf(event);
		if (this.#gesture) {
			this.#fingers.set(event.pointerId, finger);
			this.#gesture.move(...([...this.#fingers.values()] as [Finger]));
			return;
		}
		const target = event.target as Element;
		const edge = edgeAt(target);
		const way = Math.hypot(finger.x - began.x, finger.y - began.y);
		if (way < (edge ? 1 : tapPixels)) return;
		clearTimeout(this.#holding);
		// A busy phone runs the timer late; the events tell how long the finger rested.
		if (this.#pickUp && event.timeStamp - this.#touchedAt >= holdMs) {
			this.#pickUp();
			this.#move(event);
			return;
		}
		const isTouch = event.pointerType === "touch";
		const isUpright =
			Math.abs(finger.y - began.y) > Math.abs(finger.x - began.x);
		if (isTouch && isUpright && !edge && target.closest("[data-lanes]")) {
			// The browser scrolls the rows.
			this.#fingers.delete(event.pointerId);
			this.#letGo();
			return;
		}
		this.#fingers.set(event.pointerId, finger);
		const item = this.#itemAt(target);
		const movable = target.closest("[data-movable]");
		if (item && edge) {
			this.stage.scroll.jumpTo(this.stage.scroll.inside);
			const drag = new EdgeDrag(this.stage, item, edge, began);
			this.#begin(drag);
			drag.move(finger);
		} else if (item && !isTouch && movable) {
			this.stage.scroll.jumpTo(this.stage.scroll.inside);
			this.#begin(moveDrag(this.stage, item, target, began));
		} else this.#begin(new ScrollGesture(this.stage, finger));
	}

	#up(event: PointerEvent): void {
		const last = this.#fingers.get(event.pointerId);
		if (!last) return;
		clearTimeout(this.#holding);
		this.#fingers.delete(event.pointerId);
		const gesture = this.#gesture;
		if (this.#fingers.size && !(gesture instanceof PinchGesture)) return;
		this.#gesture = undefined;
		if (gesture) gesture.end(this.#fingerOf(event));
		else this.#letGo();
		// The finger that is left after a pinch scrolls on.
		const [left] = this.#fingers.values();
		if (!left) return;
		this.stage.scroll.hold();
		this.#begin(new ScrollGesture(this.stage, left));
	}

	/** A finger that moved nothing leaves the playhead alone, unless it stopped a throw. */
	#letGo(): void {
		if (this.#swallowsClick) this.stage.scroll.release();
		else this.stage.letGo();
	}

	#begin(gesture: Gesture): void {
		this.#swallowsClick = true;
		this.#gesture = gesture;
		for (const pointer of this.#fingers.keys())
			this.#view.setPointerCapture(pointer);
	}

	#click(event: MouseEvent): void {
		// A keyboard's click has no place and always counts.
		if (event.detail === 0) return;
		const target = event.target as Element;
		if (!this.#swallowsClick && !edgeAt(target)) {
			this.#tapBeside(target);
			return;
		}
		event.stopPropagation();
		event.preventDefault();
		if (!this.#swallowsClick) this.#tapBelow(event);
	}

	/** Where nothing lies, a tap lets go of what is selected. */
	#tapBeside(target: Element): void {
		const { session } = this.stage;
		if (target.closest("button, [data-item]") || session.toolbox.open.value)
			return;
		session.selectTimelineItem(undefined);
	}

	/** Handles lie over the neighbours, which a tap there means. */
	#tapBelow({ clientX, clientY, target }: MouseEvent): void {
		const own = (target as Element).closest("[data-item]");
		const below = document
			.elementsFromPoint(clientX, clientY)
			.find((element) => !own?.contains(element) && this.#itemAt(element));
		below?.closest("button")?.click();
	}

	#wheel(event: WheelEvent): void {
		event.preventDefault();
		this.#place = this.#view.getBoundingClientRect();
		const { stage } = this;
		if (event.ctrlKey || event.metaKey) {
			const { x } = this.#fingerOf(event);
			const factor = Math.exp(-event.deltaY / 200);
			stage.zoomTo(stage.pixelsPerSecond * factor, x - stage.width / 2);
			return;
		}
		const way = Math.abs(event.deltaX) > Math.abs(event.deltaY);
		stage.scroll.hold();
		stage.scroll.pull(way ? event.deltaX : event.deltaY);
		stage.scroll.release();
	}

	#itemAt(target: Element) {
		const id = target.closest<HTMLElement>("[data-item]")?.dataset.item;
		const { project, toolbox } = this.stage.session;
		// What an open tool changes is kept or dropped as a whole: no drag comes between.
		if (id === undefined || toolbox.open.value !== undefined) return undefined;
		return findItem(project.value, id)?.item;
	}

	#fingerOf({ clientX, clientY, timeStamp }: MouseEvent): Finger {
		const { left, top } = this.#place;
		return { x: clientX - left, y: clientY - top, time: timeStamp };
	}
}

/** Captions move one by one. */
function moveDrag(
	stage: TimelineStage,
	item: TimelineItem,
	target: Element,
	finger: Finger,
): Gesture {
	const id = target.closest<HTMLElement>("[data-caption]")?.dataset.caption;
	return id
		? new CaptionDrag(stage, item, id, finger)
		: new MoveDrag(stage, item, finger);
}

function edgeAt(target: Element): ItemEdge | undefined {
	const handle = target.closest<HTMLElement>("[data-edge]");
	return handle?.dataset.edge as ItemEdge | undefined;
}
