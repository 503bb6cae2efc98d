import type { Around } from "../../../../../engine/models/filmSubject/aroundSubject.ts";
import type { OnLoading } from "../../../../../engine/models/models.ts";
import { ModelWorker } from "../../../../native/modelEngine.ts";
import { onceConnected } from "../../../../ui/process/onceConnected.ts";
import { showsGreenWall, wallIn } from "./showsGreenWall.ts";

/** What finds subjects comes with the first picture, once there is a connection. */
interface FirstTime {
	onLoading?: OnLoading;
	/** Nobody waits for the answer any more. */
	signal?: AbortSignal;
}

/** What was filmed before a green wall stays as it is; behind other subjects it puts one. */
export class GreenRoom {
	readonly #engine = new ModelWorker();
	readonly #ending = new AbortController();
	#isReady = false;
	#hasWall?: boolean;
	#emptySinceSec?: number;
	/** When there was nothing but the wall for a while, as the clip's file counts. */
	emptyAtSec?: number;
	/** From when on parts of the subject were missing, or came and went. */
	poorAtSec?: number;

	constructor(readonly isPhoto: boolean) {}

	/** Whether the clip was filmed before a green wall, once its first picture is known. */
	get hasWall(): boolean {
		return this.#hasWall ?? false;
	}

	/**
	 * The subject before a green wall. Give it the pictures of one clip in their order: it
	 * follows the subject.
	 */
	before(
		picture: ImageBitmap,
		timeSec = 0,
		first?: FirstTime,
	): Promise<ImageBitmap> {
		return this.#find("beforeWall", picture, timeSec, first);
	}

	/** The same, but see-through around the subject where there was no wall: so it keeps what is green. */
	alone(
		picture: ImageBitmap,
		timeSec = 0,
		first?: FirstTime,
	): Promise<ImageBitmap> {
		return this.#find("alone", picture, timeSec, first);
	}

	/** Photos keep what is see-through: so does one that was taken before a wall. */
	aloneOnPhoto(picture: ImageBitmap, first?: FirstTime): Promise<ImageBitmap> {
		this.#hasWall = false;
		return this.alone(picture, 0, first);
	}

	async #find(
		as: "beforeWall" | "alone",
		picture: ImageBitmap,
		timeSec: number,
		first?: FirstTime,
	): Promise<ImageBitmap> {
		this.#hasWall ??= showsGreenWall(picture);
		if (this.#hasWall) return picture;
		const { [as]: find, isDoubtful } = this.#engine.calls;
		const alone = await this.#whenReady(picture, first, (picture) =>
			find(picture, this.isPhoto, first?.onLoading),
		);
		if (this.poorAtSec === undefined && (await isDoubtful()))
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
		first?: FirstTime,
	): Promise<ImageBitmap> {
		return this.#whenReady(picture, first, (picture) =>
			this.#engine.calls.drawAround(
				picture,
				around,
				timeSec,
				this.isPhoto,
				first?.onLoading,
			),
		);
	}

	async #whenReady(
		picture: ImageBitmap,
		{ signal = this.#ending.signal }: FirstTime = {},
		ask: (picture: ImageBitmap) => Promise<ImageBitmap>,
	): Promise<ImageBitmap> {
		if (this.#isReady) return ask(picture);
		// Each try takes its picture along.
		const answer = await onceConnected(
			async () => ask(await createImageBitmap(picture)),
			signal,
		);
		picture.close();
		this.#isReady = true;
		return answer;
	}

	end(): void {
		this.#ending.abort();
		this.#engine.end();
	}
}

/** Somebody before it covers more than what is left. */
const mostWall = 0.992;
/** Whoever goes out of the picture may come back at once. */
const shortWhileSec = 0.3;
