/*
 * Puts combedOut between a reader and whoever asks it for pictures. Requests reach the reader at
 * once, but their results are combed one after another, since they share the last combed picture,
 * which is kept for requests of the same time.
 */
import type { Picture, PictureReader } from "../media.ts";
import { SharedPicture } from "../sharedPicture.ts";
import { combedOut } from "./combOut.ts";

/** The pictures of a film made for television, without its combs. */
export class CombedPictures implements PictureReader {
	#last: Promise<unknown> = Promise.resolve();
	#shown?: SharedPicture;

	constructor(private readonly pictures: PictureReader) {}

	frameAt(sourceSec: number, isOvertaken?: () => boolean): Promise<Picture> {
		const found = this.pictures.frameAt(sourceSec, isOvertaken);
		const combed = this.#last.then(async () => this.#comb(await found));
		// A failure reaches its own caller through combed; here it is swallowed so that later
		// requests still run.
		this.#last = combed.catch(() => {});
		return combed;
	}

	async #comb(picture: Picture): Promise<Picture> {
		const { rotation, flipped, width, height, timeSec } = picture;
		if (this.#shown?.timeSec !== timeSec) {
			const image = await combedOut(picture.image as VideoFrame);
			// The picture goes on as it came, still open.
			if (!image) return picture;
			this.#shown?.close();
			const shape = { rotation, flipped, width, height };
			this.#shown = new SharedPicture({ image, timeSec, ...shape });
		}
		picture.close();
		return this.#shown.hold();
	}

	close(): void {
		this.pictures.close();
		// Waits for requests under way, which may still replace the shown picture.
		void this.#last.then(() => {
			this.#shown?.close();
			this.#shown = undefined;
		});
	}
}
