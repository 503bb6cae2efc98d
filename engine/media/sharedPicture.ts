import type { VideoSample } from "mediabunny";
import type { Picture } from "./media.ts";

/** A decoded picture that several may hold; its memory is freed when the last lets go. */
export class SharedPicture implements Picture {
	readonly image: VideoFrame;
	readonly rotation: Picture["rotation"];
	readonly flipped: boolean;
	readonly width: number;
	readonly height: number;
	#holders = 1;

	/** Takes over the sample. */
	constructor(
		sample: VideoSample,
		readonly timeSec: number,
	) {
		this.image = sample.toVideoFrame();
		this.rotation = sample.rotation;
		this.flipped = sample.flip;
		this.width = sample.displayWidth;
		this.height = sample.displayHeight;
		sample.close();
	}

	hold(): Picture {
		this.#holders++;
		return this;
	}

	close(): void {
		if (--this.#holders === 0) this.image.close();
	}
}
