import type { Picture } from "./media.ts";

/** A picture that several may hold; its memory is freed when the last lets go. */
export class SharedPicture implements Picture {
	readonly image: Picture["image"];
	readonly rotation: Picture["rotation"];
	readonly flipped: boolean;
	readonly width: number;
	readonly height: number;
	readonly timeSec: number;
	#holders = 1;

	/** The maker is the first holder. */
	constructor(picture: Omit<Picture, "close">) {
		this.image = picture.image;
		this.rotation = picture.rotation;
		this.flipped = picture.flipped;
		this.width = picture.width;
		this.height = picture.height;
		this.timeSec = picture.timeSec;
	}

	hold(): Picture {
		this.#holders++;
		return this;
	}

	close(): void {
		if (--this.#holders === 0) this.image.close();
	}
}
