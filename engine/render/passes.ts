import type { KernelPass, Pass } from "./framePlan.ts";
import { blurShader, sharpenShader } from "./graphics/areaShaders.ts";
import { type Brush, drawableOf, pixelUnits } from "./graphics/brush.ts";
import type { GlProgram } from "./graphics/glProgram.ts";
import type { LutTextures } from "./graphics/lutTextures.ts";
import {
	type ColorStep,
	pictureShader,
	setPicture,
} from "./graphics/pictureShader.ts";
import type { Surface, Target } from "./graphics/target.ts";
import { fragmentFromKernel, needsSoftPicture } from "./kernel.ts";
import { LookError } from "./lookError.ts";
import type { Size } from "./placement.ts";
import { paintsOver, type StudyName, studies, studiesFor } from "./studies.ts";

/** One drawing over the whole picture. */
type PassStep =
	| { kind: "colors"; steps: ColorStep[] }
	| (KernelPass & {
			isSoft: boolean;
			studies: readonly StudyName[];
			/** How large its own picture has to be. */
			detail: number;
			/** Nothing below it is seen. */
			covers: boolean;
			share: number;
	  })
	| { kind: "blur"; strength: number }
	| { kind: "sharpen"; strength: number };

/** Where a target lies in a picture that is too large to be drawn at once. */
export interface Piece {
	whole: Size;
	/** From its bottom left corner, in pixels. */
	left: number;
	bottom: number;
	/** The whole picture, smaller. */
	overview: Target;
}

/** Runs what filters, adjustments, effects and animations do to a whole picture. */
export class Passes {
	/** What the film's picture before was like, for passes that follow on. */
	private calmBefore?: Target;
	private grain?: Target;

	constructor(
		private readonly brush: Brush,
		private readonly tables: LutTextures,
		/** Without a graphics card, studies are coarser. */
		private readonly hasGraphicsCard: boolean,
	) {}

	/**
	 * Passes as drawings; colour changes that follow each other share one. Broken shaders
	 * and tables are left out, so that the picture stays. `share`: how much of the width and
	 * height the picture takes up.
	 */
	stepsOf(passes: readonly Pass[], share = 1, isPiece = false): PassStep[] {
		const steps: PassStep[] = [];
		const addColors = (step: ColorStep) => {
			const last = steps.at(-1);
			if (last?.kind === "colors") last.steps.push(step);
			else steps.push({ kind: "colors", steps: [step] });
		};
		for (const pass of passes) {
			if (pass.kind === "kernel") {
				const isPaintedOver = paintsOver(pass.source, pass.intensity);
				const covers = isPaintedOver && !!pass.fills;
				const source = fragmentFromKernel(
					pass.source,
					covers ? "covered" : isPiece ? "piece" : "whole",
				);
				const isSoft = needsSoftPicture(pass.source);
				if (this.brush.program(source))
					steps.push({
						...pass,
						source,
						isSoft,
						studies: studiesFor(pass.source),
						detail: isPaintedOver ? 0.5 : 1,
						covers,
						share,
					});
			} else if (pass.kind === "lut") {
				const { size, data, intensity } = pass;
				if (size < 2 || data.length !== 3 * size ** 3) {
					if (this.brush.isStrict) throw new LookError("A table is broken.");
					continue;
				}
				const texture = this.tables.textureOf(data, size);
				addColors({ kind: "lut", texture, size, intensity });
			} else {
				const { colors, blur, sharpness } = pass.values;
				if (colors) addColors({ kind: "matrix", ...colors });
				if (blur) steps.push({ kind: "blur", strength: blur });
				if (sharpness) steps.push({ kind: "sharpen", strength: sharpness });
			}
		}
		return steps;
	}

	/** A see-through target for the picture that the steps begin with. */
	firstTarget([first]: readonly PassStep[], surface: Surface): Target {
		const isLarge =
			Math.min(surface.width, surface.height) >= 2 * studies.calm.size;
		const detail = first?.kind === "kernel" && isLarge ? first.detail : 1;
		return this.brush.emptyTarget({
			width: Math.ceil(surface.width * detail),
			height: Math.ceil(surface.height * detail),
		});
	}

	/**
	 * Runs the steps one after the other; the last one lands on the surface, over what is
	 * there. The target is given back.
	 */
	run(
		input: Target,
		steps: readonly PassStep[],
		surface: Surface,
		piece?: Piece,
	): void {
		const { targets } = this.brush;
		let picture = input;
		for (const step of steps.slice(0, -1)) {
			const next = targets.take(surface.width, surface.height);
			this.runStep(step, picture, next, false, piece);
			targets.give(picture);
			picture = next;
		}
		const last = steps.at(-1) ?? { kind: "colors", steps: [] };
		this.runStep(last, picture, surface, true, piece);
		targets.give(picture);
	}

	/** `sigma` in pixels. Wide blurs run on smaller copies, which look the same. */
	blur(picture: Target, sigma: number, surface: Surface, blend: boolean): void {
		const { targets } = this.brush;
		let small = picture;
		let smallSigma = sigma;
		while (smallSigma > 3 && small.width > 16 && small.height > 16) {
			const half = targets.take(
				Math.ceil(small.width / 2),
				Math.ceil(small.height / 2),
			);
			this.changeColors([], small, half, false);
			if (small !== picture) targets.give(small);
			small = half;
			smallSigma /= 2;
		}
		const wide = targets.take(small.width, small.height);
		this.spread(small, smallSigma, 1 / small.width, 0, wide, false);
		this.spread(wide, smallSigma, 0, 1 / small.height, surface, blend);
		targets.give(wide);
		if (small !== picture) targets.give(small);
	}

	private runStep(
		step: PassStep,
		picture: Target,
		surface: Surface,
		blend: boolean,
		piece: Piece | undefined,
	): void {
		const { height } = piece?.whole ?? picture;
		switch (step.kind) {
			case "colors":
				this.changeColors(step.steps, picture, surface, blend);
				break;
			case "kernel":
				this.runKernel(step, picture, surface, blend, piece);
				break;
			case "blur": {
				const widest = height / 40;
				this.blur(picture, step.strength * widest, surface, blend);
				break;
			}
			case "sharpen": {
				const reach = Math.max(1, height / 720);
				this.sharpen(step.strength, reach, picture, surface, blend);
				break;
			}
		}
	}

	private runKernel(
		kernel: PassStep & { kind: "kernel" },
		picture: Target,
		surface: Surface,
		blend: boolean,
		piece: Piece | undefined,
	): void {
		const soft = kernel.isSoft
			? this.softened(piece?.overview ?? picture)
			: undefined;
		const studied = this.study(piece?.overview ?? picture, kernel);
		this.brush.drawOn(surface, blend && !kernel.covers);
		const program = this.brush.program(kernel.source)?.use();
		if (soft) program?.setTexture("softImage", 1, soft.texture);
		if (program) setStudies(program, studied);
		if (piece)
			program
				?.setTexture("overview", 2, piece.overview.texture)
				.set("uFrom", piece.left, piece.bottom);
		const { width, height } = piece?.whole ?? surface;
		program
			?.setTexture("inputImage", 0, picture.texture)
			.set("uTime", kernel.time)
			.set("uSeconds", kernel.seconds)
			.set("uLength", kernel.length)
			.set("uShare", kernel.share)
			.set("uResX", width)
			.set("uResY", height)
			.set("uIntensity", kernel.intensity)
			.drawQuad();
		if (soft) this.brush.targets.give(soft);
		this.putAway(studied, kernel.follows);
	}

	/** Makes the smaller pictures that a drawing begins with. */
	private study(
		picture: Target,
		{ studies: names, follows }: PassStep & { kind: "kernel" },
	): Map<StudyName, Target> {
		const made = new Map<StudyName, Target>();
		if (!names.length) return made;
		const { targets } = this.brush;
		const small = this.reduced(picture, studies.calm.size);
		for (const name of names) {
			if (name === "grain" && this.grain) {
				made.set(name, this.grain);
				continue;
			}
			const study = studies[name];
			const isSquare = name === "grain" || name === "light";
			const shape = isSquare ? { width: 1, height: 1 } : picture;
			const isCoarser = !isSquare && !this.hasGraphicsCard;
			const size = study.size * (isCoarser ? 0.8 : 1);
			const scale = size / Math.min(shape.width, shape.height);
			const width = Math.round(shape.width * scale);
			const height = Math.round(shape.height * scale);
			const drawn = targets.take(width, height);
			const program = this.brush
				.program(fragmentFromKernel(study.kernel, "covered"))
				?.use();
			this.brush.drawOn(drawn, false);
			const before = follows ? this.calmBefore : undefined;
			const hasLast = before?.width === width && before.height === height;
			if (program) setStudies(program, made);
			program
				?.setTexture("inputImage", 0, small.texture)
				.setTexture("inputPixels", pixelUnits, small.texture)
				.setTexture("lastImage", 3, (hasLast ? before : small).texture)
				.set("uHasLast", hasLast ? 1 : 0)
				.set("uResX", width)
				.set("uResY", height)
				.drawQuad();
			made.set(name, drawn);
			if (name === "grain") this.grain = drawn;
		}
		if (small !== picture) targets.give(small);
		return made;
	}

	private putAway(
		studied: ReadonlyMap<StudyName, Target>,
		isRemembered = false,
	): void {
		const { targets } = this.brush;
		for (const [name, target] of studied) {
			if (name === "grain") continue;
			if (name !== "calm" || !isRemembered) {
				targets.give(target);
				continue;
			}
			if (this.calmBefore) targets.give(this.calmBefore);
			this.calmBefore = target;
		}
	}

	/** Halved until it is less than twice as large, so that nothing is skipped. */
	private reduced(picture: Target, size: number): Target {
		let small = picture;
		while (Math.min(small.width, small.height) >= 2 * size) {
			const half = this.brush.targets.take(
				Math.ceil(small.width / 2),
				Math.ceil(small.height / 2),
			);
			this.changeColors([], small, half, false);
			if (small !== picture) this.brush.targets.give(small);
			small = half;
		}
		return small;
	}

	/** The picture out of focus; it has no details to lose, so it is small. */
	private softened(picture: Target): Target {
		const width = Math.ceil(picture.width / 4);
		const height = Math.ceil(picture.height / 4);
		const soft = this.brush.targets.take(width, height);
		const sigma = Math.min(picture.width, picture.height) / 40;
		this.blur(picture, sigma, soft, false);
		return soft;
	}

	private changeColors(
		steps: readonly ColorStep[],
		picture: Target,
		surface: Surface,
		blend: boolean,
	): void {
		const program = this.brush.program(pictureShader("rgba", steps, false));
		if (!program) return;
		this.brush.drawOn(surface, blend);
		setPicture(program.use(), drawableOf(picture), steps, 1);
		program.drawQuad();
	}

	private sharpen(
		strength: number,
		reach: number,
		picture: Target,
		surface: Surface,
		blend: boolean,
	): void {
		this.brush.drawOn(surface, blend);
		this.brush
			.program(sharpenShader)
			?.use()
			.setTexture("uPicture", 0, picture.texture)
			.set("uStep", reach / picture.width, reach / picture.height)
			.set("uAmount", strength * 2)
			.drawQuad();
	}

	private spread(
		picture: Target,
		sigma: number,
		stepX: number,
		stepY: number,
		surface: Surface,
		blend: boolean,
	): void {
		this.brush.drawOn(surface, blend);
		this.brush
			.program(blurShader)
			?.use()
			.setTexture("uPicture", 0, picture.texture)
			.set("uStep", stepX, stepY)
			.set("uSigma", Math.max(sigma, 0.1))
			.drawQuad();
	}
}

function setStudies(
	program: GlProgram,
	studied: ReadonlyMap<StudyName, Target>,
): void {
	let unit = 4;
	for (const [name, { texture }] of studied) {
		program.setTexture(`${name}Image`, unit, texture);
		program.setTexture(`${name}Pixels`, pixelUnits + unit, texture);
		unit++;
	}
}
