import type { Picture } from "../media/media.ts";
import type { ClipLayer, FramePlan, LayerContent } from "./framePlan.ts";
import { GlProgram } from "./glProgram.ts";
import { pictureShader } from "./pictureShader.ts";
import { placeClip, sourceArea } from "./placement.ts";
import { VideoTexture } from "./videoTexture.ts";

interface Size {
	width: number;
	height: number;
}

/** Everything that one graphics context holds; a lost context takes it along. */
export class Stage {
	private readonly videos = new Map<string, VideoTexture>();
	private readonly programs = new Map<string, GlProgram>();
	private readonly software: boolean;

	constructor(private readonly gl: WebGL2RenderingContext) {
		this.software = drawsWithoutGraphicsCard(gl);
		gl.disable(gl.DITHER);
		gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
	}

	async load(pictures: ReadonlyMap<string, Picture>): Promise<void> {
		await Promise.all(
			Array.from(pictures, ([key, picture]) => {
				let video = this.videos.get(key);
				if (!video) {
					video = new VideoTexture(this.gl, this.software);
					this.videos.set(key, video);
				}
				return video.update(picture);
			}),
		);
	}

	draw(plan: FramePlan, output: Size): void {
		const { gl } = this;
		gl.bindFramebuffer(gl.FRAMEBUFFER, null);
		gl.viewport(0, 0, output.width, output.height);
		gl.clearColor(0, 0, 0, 1);
		gl.clear(gl.COLOR_BUFFER_BIT);
		gl.enable(gl.BLEND);
		for (const clip of plan.clips) this.drawClip(clip, output);
	}

	private drawClip(clip: ClipLayer, output: Size): void {
		const picture = this.pictureOf(clip.content);
		if (!picture?.width) return;
		const program = this.program(
			pictureShader(picture.layout, [], false),
		).use();
		picture.textures.forEach((texture, i) => {
			program.setTexture(`uPlane${i}`, i, texture);
		});
		if (picture.layout !== "rgba")
			program
				.set("uColorMatrix", ...picture.colorMatrix)
				.set("uColorOffset", ...picture.colorOffset);
		program
			.set("uOpacity", clip.opacity)
			.drawQuad(
				placeClip(picture, clip.transform, output),
				sourceArea(clip.transform, picture.rotation, picture.flipped),
			);
	}

	private pictureOf(content: LayerContent): VideoTexture | undefined {
		return content.kind === "picture"
			? this.videos.get(content.key)
			: undefined;
	}

	private program(source: string): GlProgram {
		let program = this.programs.get(source);
		if (!program) {
			program = new GlProgram(this.gl, source);
			this.programs.set(source, program);
		}
		return program;
	}
}

function drawsWithoutGraphicsCard(gl: WebGL2RenderingContext): boolean {
	const info = gl.getExtension("WEBGL_debug_renderer_info");
	const name = String(
		gl.getParameter(info ? info.UNMASKED_RENDERER_WEBGL : gl.RENDERER),
	);
	return /swiftshader|llvmpipe|software|basic render/i.test(name);
}
