import { readableCanvas } from "../../../../../engine/media/readableCanvas.ts";
import type { Around } from "../../../../../engine/models/aroundSubject.ts";
import type { OnLoading } from "../../../../../engine/models/models.ts";
import { ModelWorker } from "../../../../native/modelEngine.ts";

/** What was filmed before a green wall stays as it is; behind other subjects it puts one. */
export class GreenRoom {
	readonly #engine = new ModelWorker();
	#hasWall?: boolean;
	#emptySinceSec?: number;
	/** When there was nothing but the wall for a while, as the clip's file counts. */
	emptyAtSec?: number;
	/** From when on people were missing, or only there in pieces. */
	poorAtSec?: number;

	constructor(private readonly isPhoto: boolean) {}

	/** Give it the pictures of one clip in their order: it follows the subject. */
	async before(
		picture: ImageBitmap,
		timeSec = 0,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		this.#hasWall ??= showsGreenWall(picture);
		if (this.#hasWall) return picture;
		const { beforeWall, lacksPeople } = this.#engine.calls;
		const alone = await beforeWall(picture, this.isPhoto, onLoading);
		if (this.poorAtSec === undefined && (await lacksPeople()))
			this.poorAtSec = timeSec;
		if (wallIn(alone) < mostWall) this.#emptySinceSec = undefined;
		else {
			this.#emptySinceSec ??= timeSec;
			if (timeSec - this.#emptySinceSec > shortWhileSec)
				this.emptyAtSec ??= this.#emptySinceSec;
		}
		return alone;
	}

	/** The picture with something drawn around its subject. `timeSec` is its own in the clip. */
	around(
		picture: ImageBitmap,
		around: Around,
		timeSec: number,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		return this.#engine.calls.drawAround(
			picture,
			around,
			timeSec,
			this.isPhoto,
			onLoading,
		);
	}

	end(): void {
		this.#engine.end();
	}
}

const side = 64;
/** Walls that are made for this have little red and more blue than meadows, in any light. */
const leastOverRed = 0.5;
const leastOverBlue = 0.3;
const leastShare = 0.15;

/** Somebody before it covers more than what is left. */
const mostWall = 0.992;
/** Whoever goes out of the picture may come back at once. */
const shortWhileSec = 0.3;

/** Whether a good part of the picture is a green wall. */
export const showsGreenWall = (picture: ImageBitmap): boolean =>
	wallIn(picture) > leastShare;

/** How much of the picture a green wall is. */
function wallIn(picture: ImageBitmap): number {
	const { context } = readableCanvas({ width: side, height: side });
	context.drawImage(picture, 0, 0, side, side);
	const { data } = context.getImageData(0, 0, side, side);
	let seen = 0;
	for (let at = 0; at < data.length; at += 4) {
		const [red = 0, green = 0, blue = 0] = data.subarray(at, at + 3);
		const isWall =
			green - Math.max(red, blue) > 20 &&
			green - red > leastOverRed * green &&
			green - blue > leastOverBlue * green;
		if (isWall) seen++;
	}
	return seen / side ** 2;
}
