import type { MediaPool } from "../media/mediaPool.ts";
import type { EngineProject } from "../project/engineProject.ts";
import type { FramePlan } from "../render/framePlan.ts";
import type { OpenFile } from "../render/openFile.ts";
import { withFirstWords } from "../render/plan/firstWords.ts";
import { planFrame } from "../render/plan/planFrame.ts";
import { Renderer } from "../render/renderer.ts";

/** Playing slower than this, in milliseconds a picture, is seen as jerky. */
const jerkyMs = 45;

/** A slow device plays smaller pictures, down to this part of their width. */
const leastWidthShare = 0.4;
const detailStep = 0.7;

/** Without a graphics card, seeks that follow each other show no more pixels than this. */
const seekingPixels = 480 * 270;

/** Seeks closer together than this, in milliseconds, follow each other. */
const restMs = 200;

/** Shows moments of the project on the canvas that the page handed over. */
export class Preview {
	#renderer: Renderer;
	#limit = { width: 0, height: 0 };
	#wanted?: { project: EngineProject; timeSec: number; isPlaying: boolean };
	/** Part of the full width and height while playing. */
	#detail = 1;
	/** Milliseconds between pictures while playing, evened out. */
	#pace = 0;
	#playedAt = 0;
	/** What was shown last while not playing, and when that was. */
	#sought: { project?: EngineProject; timeSec: number; at: number } = {
		timeSec: 0,
		at: 0,
	};
	#sharpening?: ReturnType<typeof setTimeout>;
	#isDrawing = false;
	#drawing = Promise.resolve();
	/** The clips and overlays that the last picture showed. */
	#shownKeys = new Set<string>();
	#prepared = { timeSec: 0, startSec: 0 };

	constructor(
		canvas: OffscreenCanvas,
		private pool: MediaPool,
		openFile: OpenFile,
		/** More of the moment can be shown now: it should be drawn again. */
		private incomplete: () => void,
		/** The canvas is of no more use. */
		lost: () => void,
	) {
		this.#renderer = new Renderer(canvas, openFile, incomplete);
		canvas.addEventListener("webglcontextlost", lost);
	}

	/** The picture has at most as many pixels as this; 0 × 0 rests the preview. */
	setLimit(limit: { width: number; height: number }): void {
		this.#limit = limit;
	}

	/**
	 * Shows a moment; done once it, or a newer one, is on the canvas. Moments that are
	 * overtaken before their drawing began are left out. While it `isPlaying`, moving
	 * smoothly matters more than fine detail.
	 */
	show(
		project: EngineProject,
		timeSec: number,
		isPlaying = false,
	): Promise<void> {
		this.#wanted = { project, timeSec, isPlaying };
		if (!this.#isDrawing) this.#drawing = this.#drawWanted();
		return this.#drawing;
	}

	/** Nobody looks: gives memory back until the next picture. The last one stays. */
	async rest(isClosed = false): Promise<void> {
		clearTimeout(this.#sharpening);
		await this.#drawing;
		if (!this.#isDrawing) this.#renderer.rest(isClosed);
	}

	/** Readies what begins within the next second, so that cuts play without a halt. */
	prepare(project: EngineProject, timeSec: number): void {
		const startSec = nextStart(project, timeSec);
		if (startSec > timeSec + 1) return;
		const isReady =
			startSec === this.#prepared.startSec && timeSec >= this.#prepared.timeSec;
		this.#prepared = { timeSec, startSec };
		if (isReady) return;
		const { pictures } = planFrame(project, startSec);
		void this.pool.prepare(
			pictures.filter(({ key }) => !this.#shownKeys.has(key)),
		);
	}

	async #drawWanted(): Promise<void> {
		this.#isDrawing = true;
		while (this.#wanted) {
			const { project, timeSec, isPlaying } = this.#wanted;
			this.#wanted = undefined;
			if (isPlaying) this.#watchPace();
			try {
				if (isPlaying)
					await this.#draw(planFrame(project, timeSec), project, this.#detail);
				else await this.#drawSought(project, timeSec);
			} catch (error) {
				// The next moment may well be drawn again.
				console.error("The preview could not be drawn.", error);
			}
		}
		this.#isDrawing = false;
	}

	/**
	 * While one seek follows the other, or a slider changes the colours, speed counts; after
	 * the last one, sharpness.
	 */
	async #drawSought(project: EngineProject, timeSec: number): Promise<void> {
		clearTimeout(this.#sharpening);
		const last = this.#sought;
		const isHurried =
			!this.#renderer.hasGraphicsCard &&
			(timeSec !== last.timeSec || project !== last.project) &&
			performance.now() - last.at < restMs;
		const plan = withFirstWords(planFrame(project, timeSec));
		await this.#draw(plan, project, 1, isHurried ? seekingPixels : Infinity);
		this.#sought = { project, timeSec, at: performance.now() };
		if (isHurried) this.#sharpening = setTimeout(this.incomplete, restMs);
	}

	#watchPace(): void {
		const now = performance.now();
		const took = now - this.#playedAt;
		this.#playedAt = now;
		if (took > 1000) {
			// Playing begins anew: perhaps the device is less busy now.
			this.#detail = Math.min(1, this.#detail / detailStep);
			this.#pace = 0;
			return;
		}
		this.#pace += (took - this.#pace) / 8;
		if (this.#pace < jerkyMs || this.#detail <= leastWidthShare) return;
		this.#detail *= detailStep;
		this.#pace = 0;
	}

	async #draw(
		plan: FramePlan,
		project: EngineProject,
		detail: number,
		mostPixels?: number,
	): Promise<void> {
		const size = this.#sizeOf(project.canvas, detail, mostPixels);
		if (!size) return;
		this.#shownKeys = new Set(plan.pictures.map(({ key }) => key));
		const pictures = await this.pool.pictures(
			plan.pictures,
			() => this.#wanted !== undefined,
		);
		try {
			this.#renderer.setSize(size.width, size.height);
			await this.#renderer.draw(plan, pictures);
		} finally {
			for (const picture of pictures.values()) picture.close();
		}
	}

	#sizeOf(
		{ width, height }: EngineProject["canvas"],
		detail: number,
		mostPixels = Number.POSITIVE_INFINITY,
	) {
		const most = Math.min(this.#limit.width * this.#limit.height, mostPixels);
		const pixels = width * height;
		if (!most || !pixels) return undefined;
		const scale = detail * Math.min(1, Math.sqrt(most / pixels));
		return {
			width: Math.max(1, Math.round(width * scale)),
			height: Math.max(1, Math.round(height * scale)),
		};
	}
}

/** When the next clip or video overlay begins. */
function nextStart({ edl, tracks }: EngineProject, timeSec: number): number {
	let next = Number.POSITIVE_INFINITY;
	const see = (startSec: number) => {
		if (startSec > timeSec && startSec < next) next = startSec;
	};
	for (const clip of edl.clips) see(clip.offsetSec);
	for (const track of tracks)
		if (track.type === "video_overlay") see(track.startSec);
	return next;
}
