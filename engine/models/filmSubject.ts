import { boxBlur } from "../mask/boxBlur.ts";
import { type Colors, readColors } from "../mask/colors.ts";
import { liftSubject } from "../mask/liftSubject.ts";
import { drawMask, type MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import { stretch, stretcher } from "../mask/stretch.ts";
import type { Size } from "../render/placement.ts";
import { findSubject, isAboutPeople } from "./cutOut.ts";
import { findPeople } from "./findPeople.ts";
import type { Models, OnLoading } from "./models.ts";
import { certain } from "./withPeople.ts";

/** Where pictures differ by less than this, nothing has moved. */
const stillness = 0.08;
/** So much of what was known stays where nothing moves. */
const memory = 0.85;

/** So often, in pictures, a film with people gets a closer look. */
const closerLook = 12;
/** How far people get in the meantime, by the side of the picture. */
const farthest = 0.05;

/** Movement is looked for at this size, where grain is no longer seen. */
const side = 128;

/** What the picture before has shown. */
interface Known {
	refined: MaskPicture;
	colors: Colors;
}

/** Follows the subject of a film from picture to picture, so that its edges stay calm. */
export class FilmSubject {
	#isPeople?: boolean;
	#pictures = 0;
	#around?: Float32Array;
	#before?: Known;

	constructor(private readonly models: Models) {}

	/** The picture with a green wall behind its subject, as if it had been filmed there. */
	async beforeWall(
		picture: ImageBitmap,
		isPhoto: boolean,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		// A single picture is worth the closest look.
		const mask = isPhoto
			? await findSubject(picture, this.models, onLoading)
			: await this.#find(picture, onLoading);
		const { width, height } = picture;
		const canvas = new OffscreenCanvas(width, height);
		const context = canvas.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.fillStyle = "#0f0";
		context.fillRect(0, 0, width, height);
		if (mask) {
			const refined = refineMask(picture, mask);
			const colors = readColors(picture, { width: side, height: side });
			if (this.#before) calm(refined, colors, this.#before);
			this.#before = { refined, colors };
			const subject = await liftSubject(picture, drawMask(refined));
			context.drawImage(subject, 0, 0);
			subject.close();
		}
		return canvas.transferToImageBitmap();
	}

	/** Quickly, as long as they stay near the place where a closer look has found them. */
	async #findPeople(picture: ImageBitmap): Promise<RoughMask> {
		const people = await findPeople(picture, this.models);
		if (this.#pictures++ % closerLook === 0) {
			const subject = await findSubject(picture, this.models);
			this.#around = subject && placesAround(subject, people);
		}
		const around = this.#around;
		const shares = people.shares.map(
			(share, at) => certain(share) * (around?.[at] ?? 1),
		);
		return { ...people, shares };
	}

	async #find(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<RoughMask | undefined> {
		const { models } = this;
		this.#isPeople ??= await isAboutPeople(picture, models, onLoading);
		return this.#isPeople
			? this.#findPeople(picture)
			: findSubject(picture, models);
	}
}

/** 1 for all places on or near the subject, 0 far from it. */
function placesAround(subject: RoughMask, size: Size): Float32Array {
	const shares = stretch(subject.shares, subject, size);
	const radius = Math.round(farthest * size.width);
	const near = boxBlur(shares, size.width, size.height, radius);
	return near.map((share) => Math.min(1, 8 * share));
}

/** Where the picture is still, so is the mask. */
function calm(mask: MaskPicture, colors: Colors, before: Known): void {
	const { refined } = before;
	if (refined.width !== mask.width || refined.height !== mask.height) return;
	const kept = colors.red.map((_, at) => {
		const change = channels.reduce(
			(sum, name) =>
				sum +
				Math.abs(
					(colors[name][at] as number) - (before.colors[name][at] as number),
				),
			0,
		);
		return memory * Math.max(0, 1 - change / channels.length / stillness);
	});
	const fill = stretcher(colors, mask);
	const row = new Float32Array(mask.width);
	for (let y = 0, at = 0; y < mask.height; y++) {
		fill(kept, y, row);
		for (let x = 0; x < mask.width; x++, at++) {
			const alpha = mask.alpha[at] as number;
			const known = refined.alpha[at] as number;
			mask.alpha[at] = alpha + (row[x] as number) * (known - alpha);
		}
	}
}

const channels = ["red", "green", "blue"] as const;
