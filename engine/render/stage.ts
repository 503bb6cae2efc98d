import type { Picture } from "../media/media.ts";
import { blurFaces } from "./faces/blurFaces.ts";
import type { ClipLayer, FramePlan } from "./framePlan.ts";
import { Brush, drawableOf } from "./graphics/brush.ts";
import { LutTextures } from "./graphics/lutTextures.ts";
import type { ColorStep } from "./graphics/pictureShader.ts";
import { PictureTexture } from "./graphics/pictureTexture.ts";
import type { Surface, Target } from "./graphics/target.ts";
import { TextTextures } from "./graphics/textTextures.ts";
import {
	crossFade,
	fragmentFromKernel,
	fragmentFromTransition,
} from "./kernel.ts";
import type { OpenFile } from "./openFile.ts";
import { lookOf, Overlays, viewOf } from "./overlays.ts";
import { Passes } from "./passes.ts";
import { isUpright, pixelsAcross, placeClip } from "./placement.ts";
import { PixelReader } from "./software/pixelReader.ts";
import { SoftwareFilm } from "./software/softwareFilm.ts";

/** Everything that one graphics context holds; a lost context takes it along. */
export class Stage {
	readonly texts: TextTextures;
	private readonly pictures = new Map<string, PictureTexture>();
	/** For encoders, where no graphics card helps. */
	readonly film: SoftwareFilm;
	private readonly brush: Brush;
	private readonly passes: Passes;
	private readonly tables: LutTextures;
	private readonly overlays: Overlays;

	constructor(
		private readonly gl: WebGL2RenderingContext,
		private readonly hasGraphicsCard: boolean,
		openFile: OpenFile,
		isStrict: boolean,
	) {
		this.texts = new TextTextures(gl, openFile, isStrict);
		this.brush = new Brush(gl, isStrict);
		this.film = new SoftwareFilm(this, new PixelReader(gl, this.brush.targets));
		this.tables = new LutTextures(gl);
		this.passes = new Passes(this.brush, this.tables, hasGraphicsCard);
		this.overlays = new Overlays(
			this.brush,
			this.passes,
			this.texts,
			this.pictures,
		);
	}

	/** Takes over the pictures that a plan names; those it no longer names are let go. */
	async takePictures(
		plan: FramePlan,
		pictures: ReadonlyMap<string, Picture>,
	): Promise<void> {
		const wanted = new Set(plan.pictures.map(({ key }) => key));
		for (const [key, texture] of this.pictures) {
			if (wanted.has(key)) continue;
			texture.delete();
			this.pictures.delete(key);
		}
		await Promise.all(
			plan.pictures.map(({ key, path }) => {
				const picture = pictures.get(key);
				if (!picture) return undefined;
				let texture = this.pictures.get(key);
				if (!texture) {
					texture = new PictureTexture(this.gl, !this.hasGraphicsCard);
					this.pictures.set(key, texture);
				}
				return texture.update(picture, path);
			}),
		);
	}

	/** Draws a plan's layers from back to front. */
	draw(plan: FramePlan, surface: Surface): void {
		this.drawEverything(plan, surface);
		this.prepareNext(plan);
	}

	/** Draws the main track without its filters; where no clip lies, it is see-through. */
	drawClips(plan: FramePlan, surface: Surface): void {
		this.brush.clear(surface, 0);
		this.drawMainTrack({ ...plan, passes: [] }, surface);
		this.prepareNext(plan);
	}

	private prepareNext(plan: FramePlan): void {
		for (const shader of plan.soon.effects)
			this.brush.prepare(fragmentFromKernel(shader));
		for (const shader of plan.soon.transitions)
			this.brush.prepare(fragmentFromTransition(shader || crossFade));
		this.brush.targets.tidy();
	}

	/**
	 * Frees all pictures. Shaders stay: they are small and slow to make; so do texts, which
	 * would appear late, until the project `isClosed`.
	 */
	rest(isClosed: boolean): void {
		for (const texture of this.pictures.values()) texture.delete();
		this.pictures.clear();
		if (isClosed) this.texts.clear();
		this.tables.clear();
		this.brush.targets.tidy(0);
	}

	/**
	 * Draws the overlays alone, with nothing behind them. `known` is the look that the
	 * surface had last; the same look is not drawn again. Returns the new one.
	 */
	drawOverlays(plan: FramePlan, surface: Surface, known?: string): string {
		const overlays = this.overlays.place(plan.overlays, surface);
		const look = lookOf(overlays);
		if (look === known) return look;
		this.brush.clear(surface, 0);
		for (const overlay of overlays) this.overlays.draw(overlay, surface);
		return look;
	}

	private drawEverything(plan: FramePlan, surface: Surface): void {
		this.brush.clear(surface, 1);
		this.drawMainTrack(plan, surface);
		for (const overlay of this.overlays.place(plan.overlays, surface))
			this.overlays.draw(overlay, surface);
	}

	private drawMainTrack(plan: FramePlan, surface: Surface): void {
		const [clip] = plan.clips;
		if (!clip) return;
		const steps = this.passes.stepsOf(plan.passes);
		const isPlain = !plan.transition && !clip.look.animations.length;
		// Colours change on the way, which saves drawing the whole picture again.
		const colors = isPlain && steps[0]?.kind === "colors" ? steps[0].steps : [];
		const remaining = steps.slice(colors.length ? 1 : 0);
		const picture = remaining.length
			? this.passes.firstTarget(remaining, surface)
			: surface;
		if (isPlain) this.drawClip(clip, picture, colors);
		else this.joinClips(plan, picture);
		if (remaining.length)
			this.passes.run(picture as Target, remaining, surface);
	}

	/** The main track's clips on their way from one to the next. */
	private joinClips({ clips, transition }: FramePlan, surface: Surface): void {
		if (!transition) {
			for (const clip of clips) this.drawMovingClip(clip, surface);
			return;
		}
		const { brush } = this;
		const [from, to] = clips.map((clip) => {
			const picture = brush.emptyTarget(surface);
			this.drawMovingClip(clip, picture);
			return picture;
		}) as [Target, Target];
		const program =
			(transition.shaderSource &&
				brush.program(fragmentFromTransition(transition.shaderSource))) ||
			brush.program(fragmentFromTransition(crossFade));
		brush.drawOn(surface, false);
		program
			?.use()
			.setTexture("fromImage", 0, from.texture)
			.setTexture("toImage", 1, to.texture)
			.set("uProgress", transition.progress)
			.set("uTime", transition.progress)
			.set("uIntensity", 1)
			.set("uResX", surface.width)
			.set("uResY", surface.height)
			.setDeclared(transition.uniforms)
			.drawQuad();
		brush.targets.give(from);
		brush.targets.give(to);
	}

	private drawMovingClip(clip: ClipLayer, surface: Surface): void {
		const animations = this.passes.stepsOf(clip.look.animations);
		if (!animations.length) {
			this.drawClip(clip, surface, []);
			return;
		}
		const still = this.brush.emptyTarget(surface);
		this.drawClip(clip, still, []);
		this.passes.run(still, animations, surface);
	}

	private drawClip(
		{ content, transform, look: { faceBlur, opacity } }: ClipLayer,
		surface: Surface,
		colors: readonly ColorStep[],
	): void {
		const picture =
			content.kind === "picture" ? this.pictures.get(content.key) : undefined;
		if (!picture?.width) return;
		const { brush } = this;
		const place = placeClip(picture, transform, surface);
		const view = viewOf(content, picture);
		// Without a graphics card, smoothing costs half of the drawing.
		const isExact =
			!view &&
			isUpright(place) &&
			picture.isExactAt(pixelsAcross(place, surface), transform);
		picture.setSmooth(this.hasGraphicsCard || !isExact);
		// Clips come first on their surface.
		const look = { colors, opacity, blend: false, view };
		if (!faceBlur) {
			brush.drawPicture(picture, transform, place, surface, look);
			return;
		}
		const blurred = blurFaces(picture, faceBlur, surface, brush);
		const shown = drawableOf(blurred, picture);
		brush.drawPicture(shown, transform, place, surface, look);
		brush.targets.give(blurred);
	}
}
