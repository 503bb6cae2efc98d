import type { Picture } from "../media/media.ts";
import type { FramePlan } from "./framePlan.ts";
import { Stage } from "./stage.ts";

/** Draws frame plans on one canvas. Only one `draw` runs at a time. */
export class Renderer {
	private readonly gl: WebGL2RenderingContext;
	private stage?: Stage;

	constructor(readonly canvas: OffscreenCanvas) {
		const gl = canvas.getContext("webgl2", {
			alpha: false,
			antialias: false,
			depth: false,
			powerPreference: "high-performance",
		});
		if (!gl) throw new Error("This device can't draw videos (no WebGL 2).");
		this.gl = gl;
		canvas.addEventListener("webglcontextlost", (event) => {
			event.preventDefault();
			this.stage = undefined;
		});
	}

	/** Size of the drawn picture in pixels; the project's shape is kept by the caller. */
	setSize(width: number, height: number): void {
		if (this.canvas.width !== width) this.canvas.width = width;
		if (this.canvas.height !== height) this.canvas.height = height;
	}

	/**
	 * Draws a plan with the pictures it names. The caller keeps the pictures and may
	 * close them when this is done; a layer whose picture is missing shows its last one.
	 */
	async draw(
		plan: FramePlan,
		pictures: ReadonlyMap<string, Picture>,
	): Promise<void> {
		if (this.gl.isContextLost()) return;
		this.stage ??= new Stage(this.gl);
		const { stage } = this;
		await stage.load(pictures);
		if (stage === this.stage) stage.draw(plan, this.canvas);
	}

	close(): void {
		this.gl.getExtension("WEBGL_lose_context")?.loseContext();
	}
}
