import type { Picture } from "../media/media.ts";
import type { FramePlan } from "./framePlan.ts";
import { GraphicsLostError } from "./graphicsLostError.ts";
import type { OpenFile } from "./openFile.ts";
import { Stage } from "./stage.ts";

/** Draws frame plans on one canvas. Only one `draw` runs at a time. */
export class Renderer {
	private readonly gl: WebGL2RenderingContext;
	readonly hasGraphicsCard: boolean;
	private stage?: Stage;

	/**
	 * `openFile` reaches fonts. For the screen, a text that is still loading is left out
	 * and `onLoaded` asks for a new drawing once it is there. Without `onLoaded`, drawings
	 * are for `capture`: each one waits until it is complete, or fails with a `LookError`,
	 * and may not be on the canvas.
	 */
	constructor(
		readonly canvas: OffscreenCanvas,
		private readonly openFile: OpenFile,
		private readonly onLoaded?: () => void,
	) {
		const gl = canvas.getContext("webgl2", {
			alpha: false,
			antialias: false,
			depth: false,
			powerPreference: "high-performance",
		});
		if (!gl) throw new Error("This device can't draw videos (no WebGL 2).");
		this.gl = gl;
		this.hasGraphicsCard = drawsWithGraphicsCard(gl);
	}

	/** The graphics side has failed. Only another renderer on another canvas can go on. */
	get isLost(): boolean {
		return this.gl.isContextLost();
	}

	/** Size of the drawn picture in pixels; it should have the project's shape. */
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
		if (this.isLost) {
			if (this.onLoaded) return;
			throw new GraphicsLostError();
		}
		const stage = this.readyStage();
		const texts = stage.texts.load(plan);
		if (!this.onLoaded) await texts;
		else {
			// Words in a font that is there already take only a moment.
			await Promise.race([texts, sleep(shortMs)]);
			if (stage.texts.isLoading(plan)) texts.then(this.onLoaded);
		}
		const { width, height } = this.canvas;
		if (!this.isOnCanvas) {
			await stage.film.draw(plan, pictures, { width, height });
			return;
		}
		await stage.takePictures(plan, pictures);
		if (stage === this.stage)
			stage.draw(plan, { width, height, framebuffer: null });
	}

	/** For the screen's renderers: one complete picture, which never is on the canvas. */
	async drawAlone(
		plan: FramePlan,
		pictures: ReadonlyMap<string, Picture>,
	): Promise<ImageBitmap> {
		await this.readyStage().texts.load(plan);
		await this.draw(plan, pictures);
		const drawn = this.canvas.transferToImageBitmap();
		if (!this.isLost) return drawn;
		drawn.close();
		throw new GraphicsLostError();
	}

	/**
	 * The picture just drawn, for an encoder; sizes must be even. Call it right after
	 * `draw`; the next `draw` may begin before this has arrived.
	 */
	async capture(timestamp: number, duration: number): Promise<VideoFrame> {
		if (this.isLost) throw new GraphicsLostError();
		if (!this.stage) throw new Error("Nothing has been drawn yet.");
		if (this.isOnCanvas)
			return new VideoFrame(this.canvas, {
				timestamp,
				duration,
				alpha: "discard",
			});
		const frame = await this.stage.film.capture({ timestamp, duration });
		if (!this.isLost) return frame;
		frame.close();
		throw new GraphicsLostError();
	}

	private readyStage(): Stage {
		this.stage ??= new Stage(
			this.gl,
			this.hasGraphicsCard,
			this.openFile,
			!this.onLoaded,
		);
		return this.stage;
	}

	private get isOnCanvas(): boolean {
		return this.hasGraphicsCard || this.onLoaded !== undefined;
	}

	/** Frees what is only needed while pictures are drawn; call it between drawings. */
	rest(isClosed: boolean): void {
		if (!this.isLost) this.stage?.rest(isClosed);
	}

	close(): void {
		this.gl.getExtension("WEBGL_lose_context")?.loseContext();
	}
}

const shortMs = 12;

const sleep = (ms: number) => new Promise((done) => setTimeout(done, ms));

/** Without one, a program does its work, and other ways are faster. */
function drawsWithGraphicsCard(gl: WebGL2RenderingContext): boolean {
	const info = gl.getExtension("WEBGL_debug_renderer_info");
	const name = String(
		gl.getParameter(info ? info.UNMASKED_RENDERER_WEBGL : gl.RENDERER),
	);
	return !/swiftshader|llvmpipe|software|basic render/i.test(name);
}
