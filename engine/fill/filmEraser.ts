import { readableCanvas } from "../media/readableCanvas.ts";
import type { Size } from "../render/placement.ts";
import { back, type Move, noMove } from "../steady/cameraMove.ts";
import type { People } from "./bystanders.ts";
import { HoledPart } from "./holedPart.ts";
import { SceneFollower } from "./sceneFollower.ts";

/** By so much of the picture's height the camera has to move to tell what moves with it. */
const tellingWay = 0.03;
/** So small is it seen for that. */
const glance: Size = { width: 48, height: 48 };

/**
 * Takes something away from the pictures of a film, which come one after the other. A thing
 * keeps its place in the scene when the camera moves; a text or a logo that was laid over the
 * film keeps its place on the screen.
 */
export class FilmEraser {
	#part?: HoledPart;
	#scene?: SceneFollower;
	/** How what shall go looked at first. */
	#look?: Uint8ClampedArray;
	#isOnScreen?: boolean;
	#hasErased = false;

	/** `mask` covers what shall go from here on, as `picture` shows it with its people. */
	setThing(mask: ImageBitmap, picture: ImageBitmap, people?: People): void {
		const { canvas, context } = readableCanvas(mask);
		context.drawImage(mask, 0, 0);
		mask.close();
		this.#part = HoledPart.under(picture, canvas, people);
		this.#scene = new SceneFollower(picture);
		this.#look = this.#lookAt(picture, noMove);
		picture.close();
	}

	erase(picture: ImageBitmap): ImageBitmap {
		const part = this.#part;
		const move = this.#follow(picture);
		if (!part || !move) return picture;
		this.#hasErased = true;
		const filling = part.fill((context) => {
			context.transform(...inPixels(back(move), picture));
			context.drawImage(picture, 0, 0);
		});
		const { canvas, context } = readableCanvas(picture);
		context.drawImage(picture, 0, 0);
		context.transform(...inPixels(move, picture));
		context.drawImage(filling, part.hole.left, part.hole.top);
		picture.close();
		return canvas.transferToImageBitmap();
	}

	/** Whether it was to be seen in any of the pictures. */
	hasErased(): boolean {
		return this.#hasErased;
	}

	/** Where it is by now; nothing before it came into sight, and once it has left it for good. */
	#follow(picture: ImageBitmap): Move | undefined {
		if (this.#isOnScreen) return noMove;
		const move = this.#scene?.follow(picture);
		if (!move) {
			if (this.#hasErased) this.#scene = undefined;
			return undefined;
		}
		const isTelling = Math.hypot(move.x, move.y) > tellingWay;
		if (this.#isOnScreen === undefined && isTelling)
			this.#isOnScreen =
				this.#difference(picture, noMove) < this.#difference(picture, move);
		return this.#isOnScreen ? noMove : move;
	}

	/** How much what is at a place now differs from what shall go. */
	#difference(picture: ImageBitmap, move: Move): number {
		const before = this.#look;
		const now = this.#lookAt(picture, move);
		if (!before || !now) return 0;
		return now.reduce(
			(sum, value, at) => sum + Math.abs(value - (before[at] as number)),
			0,
		);
	}

	#lookAt(picture: ImageBitmap, move: Move): Uint8ClampedArray | undefined {
		if (!this.#part) return undefined;
		const { left, right, top, bottom } = this.#part.hole;
		const { context } = readableCanvas(glance);
		context.scale(
			glance.width / (right - left),
			glance.height / (bottom - top),
		);
		context.translate(-left, -top);
		context.transform(...inPixels(back(move), picture));
		context.drawImage(picture, 0, 0);
		return context.getImageData(0, 0, glance.width, glance.height).data;
	}
}

/** Moves are counted from the picture's middle, in heights of it. */
function inPixels({ a, b, x, y }: Move, { width, height }: Size) {
	const [middleX, middleY] = [width / 2, height / 2];
	return [
		a,
		b,
		-b,
		a,
		middleX + x * height - a * middleX + b * middleY,
		middleY + y * height - b * middleX - a * middleY,
	] as const;
}
