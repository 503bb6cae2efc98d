import type { MediaPool } from "../media/mediaPool.ts";
import type { EngineProject } from "../project/engineProject.ts";
import { planFrame } from "../render/framePlan.ts";
import type { OpenFile } from "../render/openFile.ts";
import { Renderer } from "../render/renderer.ts";

/** Shows moments of the project on the canvas that the page handed over. */
export class Preview {
	#renderer: Renderer;
	#limit = { width: 0, height: 0 };
	#wanted?: { project: EngineProject; timeSec: number };
	#drawing?: Promise<void>;

	constructor(
		canvas: OffscreenCanvas,
		private pool: MediaPool,
		openFile: OpenFile,
		/** Something that was missing has arrived: the moment should be shown again. */
		incomplete: () => void,
	) {
		this.#renderer = new Renderer(canvas, openFile, incomplete);
	}

	/** The picture has at most as many pixels as this; 0 × 0 rests the preview. */
	setLimit(width: number, height: number): void {
		this.#limit = { width, height };
	}

	/**
	 * Shows a moment; done once it, or a newer one, is on the canvas. Moments that are
	 * overtaken before their drawing began are left out.
	 */
	show(project: EngineProject, timeSec: number): Promise<void> {
		this.#wanted = { project, timeSec };
		this.#drawing ??= this.#draw().finally(() => {
			this.#drawing = undefined;
		});
		return this.#drawing;
	}

	async #draw(): Promise<void> {
		while (this.#wanted) {
			const { project, timeSec } = this.#wanted;
			this.#wanted = undefined;
			const size = this.#sizeOf(project.canvas);
			if (!size) continue;
			const plan = planFrame(project, timeSec);
			const pictures = await this.pool.pictures(
				plan.pictures,
				() => this.#wanted !== undefined,
			);
			this.#renderer.setSize(size.width, size.height);
			await this.#renderer.draw(plan, pictures);
			for (const picture of pictures.values()) picture.close();
		}
	}

	#sizeOf({ width, height }: EngineProject["canvas"]) {
		const most = this.#limit.width * this.#limit.height;
		const pixels = width * height;
		if (!most || !pixels) return undefined;
		const scale = Math.min(1, Math.sqrt(most / pixels));
		return {
			width: Math.max(1, Math.round(width * scale)),
			height: Math.max(1, Math.round(height * scale)),
		};
	}
}
