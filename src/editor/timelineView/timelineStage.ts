import { logWarning } from "../../platform/log/appLog.ts";
import { trackNames } from "../../project/projectDocument.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { TimelineScroll } from "./timelineScroll.ts";

/**
 * Places what the timeline shows, straight on the elements: nothing that moves with a
 * finger or the playhead goes through React. Views hand their elements in.
 */
export class TimelineStage {
	readonly scroll: TimelineScroll;
	readonly #layers = new Set<HTMLElement>();
	readonly #blocks = new Map<string, HTMLElement>();
	#width = 0;
	#placing = 0;

	constructor(readonly session: EditorSession) {
		this.scroll = new TimelineScroll(
			() => this.session.durationSec * this.pixelsPerSecond,
			() => this.#scrub(),
		);
	}

	get pixelsPerSecond(): number {
		return this.session.pixelsPerSecond;
	}

	/** Follows the session until the returned function is called. */
	open(view: HTMLElement): () => void {
		const resized = new ResizeObserver(() => {
			this.#width = view.clientWidth;
			this.place();
		});
		resized.observe(view);
		const { playback, project } = this.session;
		const endings = [
			this.scroll.listen(() => {
				if (this.scroll.mover === "hand") this.#scrub();
				this.#moveLayers();
			}),
			playback.playhead.listen(() => this.#followPlayhead()),
			project.listen(() => this.#placeSoon()),
			() => resized.disconnect(),
			() => this.scroll.close(),
			() => cancelAnimationFrame(this.#placing),
		];
		return () => {
			for (const end of endings) end();
		};
	}

	/** A layer that moves under the playhead. */
	addLayer = (element: HTMLElement | null): (() => void) | undefined => {
		if (!element) return;
		this.#layers.add(element);
		return () => this.#layers.delete(element);
	};

	/** The block of an item. */
	addBlock(clipId: string, element: HTMLElement): () => void {
		this.#blocks.set(clipId, element);
		return () => this.#blocks.delete(clipId);
	}

	/** Puts everything where the project and the zoom want it. */
	place(): void {
		const { value: project } = this.session.project;
		const scale = this.pixelsPerSecond;
		for (const track of trackNames)
			for (const item of project[track]) {
				const style = this.#blocks.get(item.clipId)?.style;
				if (!style) continue;
				style.left = `${item.startSec * scale}px`;
				style.width = `${item.durationSec * scale}px`;
			}
		this.#moveLayers();
	}

	#placeSoon(): void {
		cancelAnimationFrame(this.#placing);
		this.#placing = requestAnimationFrame(() => this.place());
	}

	#moveLayers(): void {
		const x = this.#width / 2 - this.scroll.offset;
		for (const { style } of this.#layers)
			style.transform = `translateX(${x}px)`;
	}

	#followPlayhead(): void {
		if (this.scroll.mover === "hand") return;
		const { playback } = this.session;
		const offset = playback.playhead.value * this.pixelsPerSecond;
		if (playback.isPlaying.value) this.scroll.jumpTo(offset);
		else this.scroll.glideTo(offset);
	}

	#scrub(): void {
		this.session.playback
			.seek(this.scroll.inside / this.pixelsPerSecond)
			.catch((error) => logWarning("The preview did not follow", error));
	}
}
