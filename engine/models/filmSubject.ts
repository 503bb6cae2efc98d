import { liftSubject } from "../photo/mask/liftSubject.ts";
import { drawMask } from "../photo/mask/maskPicture.ts";
import { type Colors, readColors } from "../photo/mask/pixels.ts";
import { type RoughMask, refineMask } from "../photo/mask/refineMask.ts";
import { certain, findSubject, isAboutPeople } from "./cutOut.ts";
import { findPeople } from "./findPeople.ts";
import type { Models, OnLoading } from "./models.ts";

/** Where pictures differ by less than this, nothing has moved. */
const stillness = 0.05;
/** So much of what was known stays where nothing moves. */
const memory = 0.8;

/** Follows the subject of a film from picture to picture, so that its edges stay calm. */
export class FilmSubject {
	#isPeople?: boolean;
	#before?: { mask: RoughMask; colors: Colors };

	constructor(private readonly models: Models) {}

	/** The picture with a green wall behind its subject, as if it had been filmed there. */
	async beforeWall(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		const mask = await this.#find(picture, onLoading);
		const { width, height } = picture;
		const canvas = new OffscreenCanvas(width, height);
		const context = canvas.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.fillStyle = "#0f0";
		context.fillRect(0, 0, width, height);
		if (mask) {
			const covers = drawMask(refineMask(picture, mask));
			const subject = await liftSubject(picture, covers);
			context.drawImage(subject, 0, 0);
			subject.close();
		}
		return canvas.transferToImageBitmap();
	}

	async #findPeople(picture: ImageBitmap): Promise<RoughMask> {
		const people = await findPeople(picture, this.models);
		return { ...people, shares: people.shares.map(certain) };
	}

	async #find(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<RoughMask | undefined> {
		const { models } = this;
		this.#isPeople ??= await isAboutPeople(picture, models, onLoading);
		const found = this.#isPeople
			? await this.#findPeople(picture)
			: await findSubject(picture, models);
		if (!found) return undefined;
		const colors = readColors(picture, found);
		if (this.#before) calm(found, colors, this.#before);
		this.#before = { mask: found, colors };
		return found;
	}
}

/** Where the picture is still, so is the mask. */
function calm(
	mask: RoughMask,
	colors: Colors,
	before: { mask: RoughMask; colors: Colors },
): void {
	for (let at = 0; at < mask.shares.length; at++) {
		const change = (["red", "green", "blue"] as const).reduce(
			(sum, name) =>
				sum +
				Math.abs(
					(colors[name][at] as number) - (before.colors[name][at] as number),
				),
			0,
		);
		const kept = memory * Math.max(0, 1 - change / 3 / stillness);
		const share = mask.shares[at] as number;
		const known = before.mask.shares[at] as number;
		mask.shares[at] = share + kept * (known - share);
	}
}
