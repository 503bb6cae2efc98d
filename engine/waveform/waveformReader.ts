import type { Media } from "../media/media.ts";
import { openMedia } from "../media/openMedia.ts";
import { type SoundLevels, soundLevels } from "./soundLevels.ts";

/** Measures sounds piece by piece. The last file stays open for its next piece. */
export class WaveformReader {
	#path = "";
	#media?: Promise<Media>;
	/** Of the piece asked for last: the next must not close its file. */
	#measuring: Promise<unknown> = Promise.resolve();

	constructor(private readonly openFile: (path: string) => Promise<File>) {}

	duration(path: string): Promise<number> {
		return this.#read(path, ({ info }) => (info.hasAudio ? info.duration : 0));
	}

	levels(
		path: string,
		fromSec: number,
		toSec: number,
		perSecond: number,
	): Promise<SoundLevels> {
		return this.#read(path, (media) =>
			soundLevels(media, fromSec, toSec, perSecond),
		);
	}

	#read<T>(path: string, read: (media: Media) => T | Promise<T>): Promise<T> {
		const result = this.#measuring.then(async () =>
			read(await this.#open(path)),
		);
		this.#measuring = result.catch(() => {});
		return result;
	}

	#open(path: string): Promise<Media> {
		if (path === this.#path && this.#media) return this.#media;
		void this.#media?.then(
			(media) => media.close(),
			() => {},
		);
		this.#path = path;
		this.#media = this.openFile(path).then((file) => openMedia(file));
		return this.#media;
	}
}
