import { ValueNotifier } from "../../../platform/notifier.ts";
import { type OverlayBox, overlayBoxes } from "../../../project/overlayBox.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type {
	CanvasTransform,
	OverlayPlacement,
	TimelineItem,
} from "../../../project/timelineItem.ts";
import { atRest, type ViewTransform } from "../../../ui/zoom/viewTransform.ts";
import type { EditorSession } from "../session/editorSession.ts";
import {
	type ClipSpace,
	clipSpace,
	croppedSourceAspect,
} from "../timeline/canvas/clipPlacement.ts";
import {
	carriedBySpeaker,
	placementAt,
} from "../timeline/captions/movingSpeaker.ts";
import { raisedAt } from "../timeline/captions/raisedCaptions.ts";
import {
	itemValueAt,
	setItemValues,
} from "../timeline/keyframes/valuesAtPlayhead.ts";
import { videoClipAtTime } from "../timeline/tracks/mainTrack.ts";
import {
	type Place,
	placeHandles,
	placeOutline,
	putAt,
} from "./framePlaces.ts";
import type { GuideLine } from "./overlaySnapping.ts";

/** What is selected and to be seen: a clip of the main track, or something over it. */
interface SelectedItem {
	kind: "overlay" | "clip";
	item: TimelineItem;
}

/** Where a finger finds an overlay. */
interface OverlayTarget {
	id: string;
	clipId: string;
	label: string;
}

/** A line that shows what something is aligned with. */
export type Guide = GuideLine & { kind: "overlay" | "clipEdge" | "clipCenter" };

const smallestTarget = 44;
const mostPixels = 1280 * 720;

/** The canvas on screen: what can be handled there, where it lies, and its frames. */
export class PreviewStage {
	/** The overlays to be seen at the playhead, the lowest first. */
	readonly targets = new ValueNotifier<readonly OverlayTarget[]>([]);
	readonly guides = new ValueNotifier<readonly Guide[]>([]);
	/** A closer look while a tool is open. */
	zoom: ViewTransform = atRest;
	/** Of the canvas, in pixels. */
	width = 0;
	height = 0;

	#view?: { surface: HTMLElement; frame: HTMLElement; selection: HTMLElement };
	/** The whole area that the canvas stands in the middle of. */
	#surface = { width: 0, height: 0 };
	/** What a finger is doing to the project, which hears of it when the finger is up. */
	#touch?: (project: ProjectState) => ProjectState;
	#touched?: ProjectState;
	readonly #elements = new Map<string, HTMLElement>();
	#boxesOf?: { project: ProjectState; boxes: OverlayBox[] };

	constructor(readonly session: EditorSession) {}

	/** Follows the project and the playhead until the returned function is called. */
	open(surface: HTMLElement, frame: HTMLElement, selection: HTMLElement) {
		this.#view = { surface, frame, selection };
		const { project, selectedId, toolbox, playback } = this.session;
		const place = () => this.place();
		let sharpening = 0;
		const sizes = new ResizeObserver(() => {
			this.width = frame.clientWidth;
			this.height = frame.clientHeight;
			clearTimeout(sharpening);
			sharpening = window.setTimeout(() => this.#sharpen(), 150);
			this.#surface = {
				width: surface.clientWidth,
				height: surface.clientHeight,
			};
			place();
		});
		sizes.observe(surface);
		sizes.observe(frame);
		const endings = [project, selectedId, toolbox.open, playback.playhead].map(
			(holder) => holder.listen(place),
		);
		endings.push(
			toolbox.open.listen(() => this.isHandled && this.zoomTo(atRest)),
		);
		return () => {
			sizes.disconnect();
			clearTimeout(sharpening);
			for (const end of endings) end();
		};
	}

	/** Whether fingers move things here; beside most open tools they only zoom. */
	get isHandled(): boolean {
		return this.#handles !== undefined;
	}

	get #handles(): "overlays" | "everything" | undefined {
		const tool = this.session.toolbox.open.value;
		return tool ? tool.handles : "everything";
	}

	zoomTo(zoom: ViewTransform): void {
		this.zoom = zoom;
		const { x, y, scale } = zoom;
		if (this.#view)
			this.#view.frame.style.transform = `translate(${x}px, ${y}px) scale(${scale})`;
	}

	/** Takes the element under which a finger finds an overlay. */
	addTarget(overlayId: string, element: HTMLElement): () => void {
		this.#elements.set(overlayId, element);
		this.place();
		return () => this.#elements.delete(overlayId);
	}

	/** What is selected, if the picture shows it now. */
	get selection(): SelectedItem | undefined {
		const { selectedId, playback } = this.session;
		const id = selectedId.value;
		if (id === undefined) return undefined;
		const box = this.#visibleBoxes().find(({ item }) => item.clipId === id);
		if (box) return { kind: "overlay", item: box.item };
		if (this.#handles !== "everything") return undefined;
		const { videoClips } = this.#project;
		const clip = videoClipAtTime(videoClips, playback.playhead.value);
		return clip?.clipId === id ? { kind: "clip", item: clip } : undefined;
	}

	/** Shows a change that is under way; each replaces the one before. */
	touch(change: (project: ProjectState) => ProjectState): void {
		this.#touch = change;
		this.#touched = this.session.touch(change);
		if (this.#view) this.#placeSelection(this.#view.selection);
	}

	/** Keeps what was shown last. */
	keepTouch(): void {
		const change = this.#touch;
		this.#touch = undefined;
		this.#touched = undefined;
		this.guides.value = [];
		if (change) void this.session.editByHand("canvas transform", change);
	}

	get #project(): ProjectState {
		return this.#touched ?? this.session.project.value;
	}

	/** An item as it is shown now. */
	itemNow(item: TimelineItem): TimelineItem {
		return findItem(this.#project, item.clipId)?.item ?? item;
	}

	/** Where an overlay lies at the playhead. */
	placementOf(item: TimelineItem): OverlayPlacement {
		const timeSec = this.session.playback.playhead.value;
		const box = placementAt(item, timeSec);
		const carried = carriedBySpeaker(item, box, this.#project, { timeSec });
		return raisedAt(item, carried, this.#project, timeSec);
	}

	/** Places an overlay as it is to be seen at the playhead. */
	setPlacement(item: TimelineItem, placement: OverlayPlacement): void {
		const { view } = this.session;
		const when = { timeSec: view.playheadSec, isBack: true };
		this.touch((project) => {
			const box = carriedBySpeaker(item, placement, project, when);
			return setItemValues(project, item.clipId, { ...box }, view);
		});
	}

	/** The middle of an overlay, in pixels from the middle of the canvas. */
	middleOf(item: TimelineItem): { x: number; y: number } {
		const { x, y } = this.#placeOf(this.placementOf(item));
		return { x: x - this.width / 2, y: y - this.height / 2 };
	}

	/** The other overlays to be seen. */
	placementsBeside({ clipId }: TimelineItem): OverlayPlacement[] {
		return this.#visibleBoxes()
			.filter(({ item }) => item.clipId !== clipId)
			.map(({ item }) => this.placementOf(item));
	}

	/** Where a clip of the main track lies at the playhead. */
	transformOf(clip: TimelineItem): CanvasTransform {
		const still = clip.canvasTransform;
		return {
			...still,
			positionX: this.#valueOf(clip, "canvasPosX") ?? still.positionX,
			positionY: this.#valueOf(clip, "canvasPosY") ?? still.positionY,
			scale: this.#valueOf(clip, "canvasScale") ?? still.scale,
			rotation: this.#valueOf(clip, "canvasRotation") ?? still.rotation,
		};
	}

	/** Places a clip as it is to be seen at the playhead. */
	setTransform({ clipId }: TimelineItem, transform: CanvasTransform): void {
		const { positionX, positionY, scale, rotation, mirrored } = transform;
		const values = {
			canvasPosX: positionX,
			canvasPosY: positionY,
			canvasScale: scale,
			canvasRotation: rotation,
		};
		const { session } = this;
		this.touch((project) =>
			changeItem(
				setItemValues(project, clipId, values, session.view),
				clipId,
				(clip) =>
					clip.canvasTransform.mirrored === mirrored
						? clip
						: {
								...clip,
								canvasTransform: { ...clip.canvasTransform, mirrored },
							},
			),
		);
	}

	showGuides(guides: readonly Guide[]): void {
		if (JSON.stringify(guides) !== JSON.stringify(this.guides.value))
			this.guides.value = guides;
	}

	spaceOf(clip: TimelineItem): ClipSpace {
		return clipSpace(this.width, this.height, croppedSourceAspect(clip));
	}

	/** Puts all frames where the picture shows what they surround. */
	place(): void {
		if (!this.#view || !this.width || !this.height) return;
		const boxes = this.#visibleBoxes();
		this.#publishTargets(boxes);
		for (const { id, item } of boxes) {
			const element = this.#elements.get(id);
			if (!element) continue;
			const place = this.#placeOf(this.placementOf(item));
			putAt(element, {
				...place,
				width: Math.max(smallestTarget, place.width),
				height: Math.max(smallestTarget, place.height),
			});
		}
		this.#placeSelection(this.#view.selection);
	}

	/** Tells only of other overlays, not of those that merely moved. */
	#publishTargets(boxes: OverlayBox[]): void {
		const shown = this.targets.value;
		const isSame = (box: OverlayBox, index: number) =>
			box.id === shown[index]?.id && box.item.label === shown[index]?.label;
		if (boxes.length === shown.length && boxes.every(isSame)) return;
		this.targets.value = boxes.map(({ id, item: { clipId, label } }) => ({
			id,
			clipId,
			label,
		}));
	}

	/** The engine draws no more pixels than the screen shows. */
	#sharpen(): void {
		const shown = this.width * this.height * devicePixelRatio ** 2;
		const scale = devicePixelRatio * Math.min(1, Math.sqrt(mostPixels / shown));
		if (scale)
			this.session.engine.compositorSetPreviewSize(
				Math.ceil(this.width * scale),
				Math.ceil(this.height * scale),
			);
	}

	#placeSelection(frame: HTMLElement): void {
		const { selection } = this;
		const kind = selection?.kind ?? "none";
		if (frame.dataset.kind !== kind) frame.dataset.kind = kind;
		if (!selection) return;
		const place = this.#selectedPlace(selection);
		const [outline, ...handles] = frame.children as unknown as HTMLElement[];
		if (outline) placeOutline(outline, place);
		// Clips have none.
		if (kind === "overlay") placeHandles(handles, place, this, this.#surface);
	}

	#selectedPlace({ kind, item }: SelectedItem): Place {
		if (kind === "overlay") return this.#placeOf(this.placementOf(item));
		const { positionX, positionY, scale, rotation } = this.transformOf(item);
		const { clipWidth, clipHeight } = this.spaceOf(item);
		return {
			x: (0.5 + positionX) * this.width,
			y: (0.5 + positionY) * this.height,
			width: clipWidth * scale * this.width,
			height: clipHeight * scale * this.height,
			rotation,
		};
	}

	#placeOf({ posX, posY, sizeW, sizeH, rotation }: OverlayPlacement): Place {
		return {
			x: (posX + sizeW / 2) * this.width,
			y: (posY + sizeH / 2) * this.height,
			width: sizeW * this.width,
			height: sizeH * this.height,
			rotation,
		};
	}

	#visibleBoxes(): OverlayBox[] {
		if (!this.isHandled) return [];
		const project = this.#project;
		if (this.#boxesOf?.project !== project) {
			const { textClips, videoOverlayClips } = project;
			// Texts are drawn above videos and pictures.
			const boxes = [
				...overlayBoxes({ textClips: [], videoOverlayClips }),
				...overlayBoxes({ textClips, videoOverlayClips: [] }),
			];
			this.#boxesOf = { project, boxes: boxes.filter((box) => box.visible) };
		}
		const time = this.session.playback.playhead.value;
		return this.#boxesOf.boxes.filter(
			({ startSec, endSec }) => startSec <= time && time <= endSec,
		);
	}

	#valueOf(item: TimelineItem, property: string): number | undefined {
		return itemValueAt(item, property, this.session.playback.playhead.value);
	}
}
