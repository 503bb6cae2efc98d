import { afterFrame } from "../../../../platform/afterFrame.ts";
import { logWarning } from "../../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { isItemAt } from "../../timeline/tracks/isItemAt.ts";
import { lastMomentSec } from "../../timeline/tracks/mainTrack.ts";
import {
	laneHeight,
	type TrackGroup,
	trackGroupLaneCount,
} from "../../timeline/tracks/trackGroups.ts";
import { isForClips } from "../../tools/toolTree.ts";
import { PacedPreview } from "../gestures/pacedPreview.ts";
import { TimelineScroll } from "../gestures/timelineScroll.ts";
import {
	MainTrackCanvas,
	type MainTrackView,
} from "../strips/mainTrackCanvas.ts";
import { firstCutButton, liesBelowAdd } from "./addButtonPlace.ts";
import { ClipSlide } from "./clipSlide.ts";
import { MovingLayer } from "./movingLayer.ts";
import { PacedThumbnails } from "./pacedThumbnails.ts";
import { SnapLine } from "./snapLine.ts";
import { takeLane } from "./takeLane.ts";
import { type NearThumbnail, TimelineBlocks } from "./timelineBlocks.ts";

/**
 * What is painted beyond both sides of the view. Each painting costs some frames, however
 * little it is, so it is done seldom and for a long way. While a finger changes what is
 * seen, only that matters.
 */
const nearPixels = 700;
const nearWhileChanging = 100;
/** After this share of it, the next stretch is painted. */
const shareBetween = 0.7;

/** A timeline that goes so far in less than this moves fast. */
const slowScrollMs = 1000;

/** At both ends of the view something may lie over the tracks. */
const coveredPixels = 60;

const leastPixelsPerSecond = 9;
const mostPixelsPerSecond = 399;
const zoomStep = 3;

/**
 * Places what the timeline shows, straight on the elements: nothing that moves with a
 * finger or the playhead goes through React. Views hand their elements in.
 */
export class TimelineStage {
	readonly scroll: TimelineScroll;
	/** The project for the views: it rests while an item is dragged. */
	readonly shown: ValueNotifier<ProjectState>;
	readonly #layers = new Set<MovingLayer>();
	/** With the blocks of the main clips and what lies on them. */
	readonly #mainLayers = new Set<MovingLayer>();
	readonly #invitations = new Set<MovingLayer>();
	readonly blocks = new TimelineBlocks();
	readonly #groups = new Map<TrackGroup, HTMLElement>();
	readonly #preview = new PacedPreview((timeSec) =>
		this.session.playback.goTo(timeSec),
	);
	readonly #thumbnails = new PacedThumbnails(() => {
		this.blocks.refresh();
		this.#mainTrack?.paint(this.#mainTrackView);
	});
	readonly #slide = new ClipSlide(() =>
		this.#mainTrack?.paint(this.#mainTrackView),
	);
	readonly snapLine = new SnapLine();
	/** How one passes into the other, the first two clips tell below the button that adds more. */
	readonly isCutBelowAdd = new ValueNotifier(false);
	#mainTrack?: MainTrackCanvas;
	#view?: HTMLElement;
	#width = 0;
	#placing = 0;
	#placedOffset = 0;
	#placedNear = 0;
	#isDragging = false;
	/** Calls off what follows a frame after a finger has let go. */
	#stopSettling?: () => void;
	#isScrubbing = false;
	/** The blocks of the main track rest, hidden: its canvas alone shows what changes. */
	#isMainStretched = false;
	/** How long an item is while a finger drags its edge, which lies at `atSec`. */
	#length?: { atSec: number; seconds: number };
	/** By the rows, as they were placed last. */
	#wantedInRows: readonly NearThumbnail[] = [];
	#isPinching = false;
	/** Of what lies behind the lanes, as long as the film. */
	#rowWidth = 0;
	/** The keyboard is at something that lies far from the playhead. */
	#isLookingAside = false;
	#needle?: MovingLayer;
	/** The needle has left the middle: it stays at its moment until both are there again. */
	#isNeedleAside = false;
	/** The main track lies this much later while the start of one of its clips is dragged. */
	#mainShiftSec = 0;

	constructor(readonly session: EditorSession) {
		this.shown = new ValueNotifier(session.project.value);
		this.scroll = new TimelineScroll(
			() => this.end,
			(mover) => (mover === "hand" ? this.#rested() : this.placeSoon()),
		);
	}

	get pixelsPerSecond(): number {
		return this.session.pixelsPerSecond;
	}

	get width(): number {
		return this.#width;
	}

	/** The largest offset. */
	get end(): number {
		return this.session.durationSec * this.pixelsPerSecond;
	}

	/** Follows the session until the returned function is called. */
	open(view: HTMLElement): () => void {
		this.#view = view;
		const resized = new ResizeObserver(() => {
			this.#width = view.clientWidth;
			this.place();
		});
		resized.observe(view);
		const { playback, project, focusedGroup, toolbox } = this.session;
		const stop = new AbortController();
		const { signal } = stop;
		const reach = ({ target }: FocusEvent) => this.#showFocused(target);
		view.addEventListener("focusin", reach, { signal });
		const leave = ({ relatedTarget }: FocusEvent) => {
			if (!view.contains(relatedTarget as Node | null)) this.#leaveFocused();
		};
		view.addEventListener("focusout", leave, { signal });
		const endings = [
			() => stop.abort(),
			this.scroll.listen(() => this.#scrolled()),
			playback.playhead.listen(() => this.#playheadMoved()),
			playback.isPlaying.listen(() => this.#stopThrow()),
			project.listen(() => this.#projectChanged()),
			focusedGroup.listen(() => this.placeSoon()),
			// A clip that was turned glides there while the timeline is out of sight.
			toolbox.open.listen(() => this.placeSoon()),
			this.#thumbnails.follow(),
			() => resized.disconnect(),
			() => this.scroll.close(),
			() => this.#preview.stop(),
			() => this.#stopSettling?.(),
			() => cancelAnimationFrame(this.#placing),
		];
		this.#projectChanged();
		this.#followPlayhead();
		return () => {
			for (const end of endings) end();
		};
	}

	/** A layer that moves under the playhead. */
	addLayer = layersInto(this.#layers);
	addMainLayer = layersInto(this.#mainLayers);

	/** What stays in sight at the left edge once its row begins beyond it. */
	addInvitation = layersInto(this.#invitations);

	/** What marks the playhead, in the middle. */
	addNeedle = (element: HTMLElement | null) => {
		if (!element) return;
		const needle = new MovingLayer(element);
		this.#needle = needle;
		return () => {
			this.#needle = undefined;
			needle.close();
		};
	};

	addMainTrack = (canvas: HTMLCanvasElement | null) => {
		if (!canvas) return;
		const files = new ItemFiles(this.session.projectFolder);
		this.#mainTrack = new MainTrackCanvas(canvas, (clip) =>
			files.thumbnailPath(clip),
		);
		// When the browser's graphics side fails, canvases come back empty.
		const repaint = () => this.#mainTrack?.paint(this.#mainTrackView);
		canvas.addEventListener("contextrestored", repaint);
		return () => {
			canvas.removeEventListener("contextrestored", repaint);
			this.#mainTrack = undefined;
		};
	};

	/** What lies behind the lanes of a group, as high as they are. */
	addGroup(group: TrackGroup, element: HTMLElement): () => void {
		this.#groups.set(group, element);
		return () => this.#groups.delete(group);
	}

	/** Puts everything where the project and the zoom want it, before the next frame. */
	placeSoon(): void {
		if (this.#placing) return;
		this.#placing = requestAnimationFrame(() => this.place());
	}

	place(): void {
		this.#placeBlocks();
		this.#moveLayers();
	}

	/** Places what has just come, before it is seen. */
	placeNew(): void {
		this.#placeBlocks();
		// Else the next frame of the movement does.
		if (!this.scroll.isMoving) this.#moveLayers();
	}

	#placeBlocks(): void {
		cancelAnimationFrame(this.#placing);
		this.#placing = 0;
		const { offset } = this.scroll;
		this.#placedOffset = offset;
		const { touched, focusedGroup } = this.session;
		const { pixelsPerSecond } = this;
		const near = this.#near;
		this.#placedNear = near;
		const sight = { pixelsPerSecond, offset, width: this.#width, near };
		if (!this.#isMainStretched)
			this.blocks.placeMainClips(touched.videoClips, sight);
		this.#wantedInRows = this.blocks.place(touched, focusedGroup.value, sight);
		const slowMs = this.scroll.mover === "hand" ? slowScrollMs : 0;
		this.#thumbnails.read(
			this.#wantedThumbnails,
			this.#isPinching ? Infinity : slowMs,
		);
		this.#placeGroups();
	}

	get #near(): number {
		const isChanging =
			this.#isPinching || this.#isDragging || this.scroll.mover === "app";
		return isChanging ? nearWhileChanging : nearPixels;
	}

	/** Those in the middle first. */
	#wantedThumbnails = (): NearThumbnail[] => {
		const onMain = this.#mainTrack?.wanted(this.#mainTrackView, this.#near);
		return [...(onMain ?? []), ...this.#wantedInRows].sort(
			(a, b) => a.distance - b.distance,
		);
	};

	get #mainTrackView(): MainTrackView {
		return {
			clips: this.session.touched.videoClips,
			totalSec: this.session.durationSec,
			pixelsPerSecond: this.pixelsPerSecond,
			startsAt: this.#width / 2 - this.scroll.offset,
			width: this.#width,
			shiftSec: this.#mainShiftSec,
			selectedId: this.session.selectedId.value,
			isStretched: this.#isMainStretched,
			lateness: this.#slide.lateness,
			length: this.#length && {
				x: this.#xOf(this.#length.atSec + this.#mainShiftSec),
				seconds: this.#length.seconds,
			},
		};
	}

	#placeGroups(): void {
		const { touched, focusedGroup } = this.session;
		// While two fingers zoom, a new width costs frames: it is left alone out of sight.
		const seenTo = this.scroll.offset + this.#width;
		const isEndSeen = Math.min(this.#rowWidth, this.end) < seenTo;
		if (!this.#isPinching || isEndSeen) this.#rowWidth = this.end;
		const view = {
			focusedGroup: focusedGroup.value,
			takeLane: takeLane(this.session),
		};
		for (const [group, { style }] of this.#groups) {
			const lanes = trackGroupLaneCount(touched, group, view);
			style.height = `${lanes * laneHeight}px`;
			style.width = `${this.#rowWidth}px`;
		}
	}

	/** Another zoom; what `was` beside the playhead, in pixels, is now as far `beside` it. */
	zoomTo(pixelsPerSecond: number, beside = 0, was = beside): void {
		const scale = Math.min(
			Math.max(leastPixelsPerSecond, pixelsPerSecond),
			mostPixelsPerSecond,
		);
		const timeSec = (this.scroll.inside + was) / this.pixelsPerSecond;
		this.session.pixelsPerSecond = scale;
		const offset = timeSec * scale - beside;
		this.scroll.jumpTo(Math.min(Math.max(0, offset), this.end));
		this.place();
		// At a cut, less than a pixel would show the clip before it.
		const playheadAt = this.session.playback.playhead.value * scale;
		if (Math.abs(playheadAt - this.scroll.inside) >= 1) this.#scrub();
	}

	/** The finger goes as it came: the timeline is where the playhead wants it. */
	letGo(): void {
		this.scroll.close();
		this.#followPlayhead();
	}

	/** Brings what a keyboard has reached into sight. The playhead stays: cuts are made there. */
	#showFocused(target: EventTarget | null): void {
		const element = target as Element;
		if (!this.#view || !element.matches(":focus-visible")) return;
		const view = this.#view.getBoundingClientRect();
		const box = element.getBoundingClientRect();
		// Where it lies while the playhead has its own place in the middle.
		const offset = this.session.playback.playhead.value * this.pixelsPerSecond;
		const aside = this.scroll.offset - offset;
		const [left, right] = [box.left + aside, box.right + aside];
		const middle = view.left + view.width / 2;
		let way = 0;
		if (right < view.left + coveredPixels) way = right - middle;
		else if (left > view.right - coveredPixels) way = left - middle;
		if (!way) {
			this.#leaveFocused();
			return;
		}
		this.#isLookingAside = true;
		this.#isNeedleAside = true;
		this.scroll.glideTo(Math.min(Math.max(0, offset + way), this.end));
	}

	#leaveFocused(): void {
		if (!this.#isLookingAside) return;
		this.#isLookingAside = false;
		this.letGo();
	}

	/** An item follows a finger: until `drop`, the views rest and the playhead stays. */
	lift(): void {
		this.#settle();
		this.#isDragging = true;
	}

	/** Fingers change how long main clips look: no block needs a new layout for each frame. */
	stretchMainTrack(isStretched: boolean): void {
		if (isStretched === this.#isMainStretched) return;
		this.#slide.end();
		this.#isMainStretched = isStretched;
		for (const layer of this.#mainLayers) layer.hide(isStretched);
	}

	/** Shows the main track later than it is. */
	shiftMainTrack(seconds: number): void {
		this.#mainShiftSec = seconds;
		this.placeSoon();
	}

	/** Moves on under the held item; tells by how many pixels. */
	scrollBy(pixels: number, showsPlayhead: boolean): number {
		const { offset } = this.scroll;
		this.scroll.jumpTo(Math.min(Math.max(0, offset + pixels), this.end));
		this.#scrub(showsPlayhead);
		return this.scroll.offset - offset;
	}

	/** The finger has let go: the playhead goes to a time, and everything to its place. */
	drop(timeSec = this.session.playback.playhead.value): void {
		this.#seek(timeSec);
		this.#isDragging = false;
		// The canvas shows what the finger did. All else would hold up that frame: the views
		// follow with the next one, then the blocks.
		if (this.#isMainStretched)
			this.#stopSettling = afterFrame(() => {
				this.shown.value = this.session.project.value;
				this.#stopSettling = afterFrame(() => this.#settle());
			});
		this.#projectChanged();
		const shift = this.#mainShiftSec;
		this.scroll.glideTo(
			timeSec * this.pixelsPerSecond,
			shift ? (done) => this.shiftMainTrack(shift * (1 - done)) : undefined,
		);
	}

	/** What rested while a finger dragged follows. */
	#settle(): void {
		if (!this.#stopSettling) return;
		this.#stopSettling();
		this.#stopSettling = undefined;
		this.stretchMainTrack(false);
		this.#projectChanged();
	}

	/** While two fingers zoom, no thumbnails are read that the next moment replaces. */
	set isPinching(isPinching: boolean) {
		this.#settle();
		this.#isPinching = isPinching;
		this.stretchMainTrack(isPinching);
		if (!isPinching) this.placeSoon();
	}

	/** Ends on the grid of zooms, so that cuts fall on the same places again. */
	settleZoom(): void {
		this.zoomTo(Math.round(this.pixelsPerSecond / zoomStep) * zoomStep);
	}

	showSnap(timeSec: number | undefined): void {
		this.snapLine.show(timeSec === undefined ? undefined : this.#xOf(timeSec));
	}

	/** Tells how long an item is whose edge lies at `atSec`, or nothing. */
	showLength(atSec?: number, seconds = 0): void {
		this.#length = atSec === undefined ? undefined : { atSec, seconds };
		this.placeSoon();
	}

	/** Pixels from the view's start. */
	#xOf(timeSec: number): number {
		const x = timeSec * this.pixelsPerSecond - this.scroll.offset;
		return this.#width / 2 + x;
	}

	/** Lifts a block under the finger; it looks refused where it can't stay. */
	showHeld(clipId: string, isHeld: boolean, isRefused = false): void {
		const dataset = this.blocks.elementOf(clipId)?.dataset;
		if (!dataset) return;
		dataset.held = isHeld ? "true" : "";
		dataset.refused = isHeld && isRefused ? "true" : "";
	}

	/** What marks the moments of a block hides while a finger changes its length. */
	showStretched(clipId: string, isStretched: boolean): void {
		const block = this.blocks.elementOf(clipId);
		block?.toggleAttribute("data-stretched", isStretched);
	}

	#projectChanged(): void {
		if (!this.#isDragging && !this.#stopSettling) {
			const { videoClips } = this.shown.value;
			this.shown.value = this.session.project.value;
			this.#slide.begin(
				videoClips,
				this.shown.value.videoClips,
				this.pixelsPerSecond,
				(clipId) => this.blocks.elementOf(clipId),
			);
		}
		this.placeSoon();
	}

	#scrolled(): void {
		if (this.scroll.mover === "hand") this.#scrub();
		const { offset } = this.scroll;
		// Whoever holds something places all at once.
		if (this.#isPinching || this.#isDragging) return;
		const way = Math.abs(offset - this.#placedOffset);
		if (way > this.#placedNear * shareBetween) this.place();
		else this.#moveLayers();
	}

	#moveLayers(): void {
		const x = this.#width / 2 - this.scroll.offset;
		const onPixels = Math.round(x * devicePixelRatio) / devicePixelRatio;
		for (const layer of this.#layers) layer.moveTo(onPixels);
		const beyond = Math.max(0, -onPixels);
		for (const layer of this.#invitations) layer.moveTo(beyond);
		const shift = this.#mainShiftSec * this.pixelsPerSecond;
		for (const layer of this.#mainLayers) layer.moveTo(onPixels + shift);
		this.#placeNeedle();
		this.#mainTrack?.paint(this.#mainTrackView);
		const cut = firstCutButton(this.session.touched.videoClips);
		this.isCutBelowAdd.value =
			cut !== undefined &&
			liesBelowAdd(this.#width - this.#xOf(cut.sec) - cut.beside);
	}

	#placeNeedle(): void {
		if (!this.#isNeedleAside) return;
		const { playhead } = this.session.playback;
		const way = playhead.value * this.pixelsPerSecond - this.scroll.offset;
		// Whoever takes the timeline in hand takes the playhead along.
		const isBack = this.scroll.mover === "hand" || Math.abs(way) < 0.5;
		this.#needle?.moveTo(isBack ? 0 : Math.round(way));
		this.#isNeedleAside = this.#isLookingAside || !isBack;
	}

	/** Someone else than the hand on the timeline moves the playhead: that counts. */
	#playheadMoved(): void {
		if (this.#isScrubbing) return;
		this.#preview.stop();
		if (this.scroll.mover === "hand" && !this.scroll.isThrown) return;
		this.#followPlayhead();
	}

	/** The film plays from what is seen at that moment. */
	#stopThrow(): void {
		if (!this.scroll.isThrown) return;
		this.scroll.jumpTo(this.scroll.inside);
		this.#seek(this.scroll.inside / this.pixelsPerSecond);
	}

	#followPlayhead(): void {
		if (this.#isDragging) return;
		const { playhead, isPlaying } = this.session.playback;
		const offset = playhead.value * this.pixelsPerSecond;
		if (Math.abs(offset - this.scroll.goal) < 0.5) return;
		if (isPlaying.value) this.scroll.jumpTo(offset);
		else this.scroll.glideTo(offset);
	}

	/** What is selected on a track goes along with the playhead, unless a tool holds it. */
	#rested(): void {
		this.#seek(this.scroll.inside / this.pixelsPerSecond);
		const { session } = this;
		const { selectedItem, toolbox } = session;
		if (!selectedItem || toolbox.open.value !== undefined) return;
		const { videoClips, videoOverlayClips } = session.project.value;
		// Right at the film's end, its last picture is in sight.
		const lastSec = session.durationSec - lastMomentSec;
		const time = Math.min(session.playback.playhead.value, lastSec);
		// A tap after a cut must not count as a way to the clip before it.
		const pixel = 1 / this.pixelsPerSecond;
		for (const track of [videoClips, videoOverlayClips]) {
			if (!track.includes(selectedItem) || isItemAt(selectedItem, time, pixel))
				continue;
			const here = track.find((item) => isItemAt(item, time));
			if (!here) continue;
			const opened = toolbox.group.value;
			session.selectTimelineItem(here.clipId);
			// The next clip gets what is being done to this one.
			if (isForClips(opened)) toolbox.group.value = opened;
		}
	}

	/** The playhead is at once where the finger put it; the picture follows. */
	#scrub(showsPicture = true): void {
		const timeSec = this.scroll.inside / this.pixelsPerSecond;
		this.#isScrubbing = true;
		this.session.playback.playhead.value = timeSec;
		if (showsPicture) this.#preview.follow(timeSec);
		this.#isScrubbing = false;
	}

	#seek(timeSec: number): void {
		this.#preview.stop();
		this.session.playback
			.seek(timeSec)
			.catch((error) => logWarning("The preview did not seek", error));
	}
}

/** Keeps the layers of elements that come and go. */
function layersInto(layers: Set<MovingLayer>) {
	return (element: HTMLElement | null) => {
		if (!element) return;
		const layer = new MovingLayer(element);
		layers.add(layer);
		return () => {
			layers.delete(layer);
			layer.close();
		};
	};
}
