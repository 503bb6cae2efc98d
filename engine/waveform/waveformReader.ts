import type { Media } from "../media/media.ts";
import { openMedia } from "../media/openMedia.ts";
import { type SoundLevels, soundLevels } from "./soundLevels.ts";

/** Measures sounds piece by piece. The last file stays open for its next piece. */
export class WaveformReader {
	#path = "";
	#media?: Promise<Media>;

	constructor(private readonly openFile: (path: string) => Promise<File>) {}

	async duration(path: string): Promise<number> {
		const { info } = await this.#open(path);
		return info.hasAudio ? info.duration : 0;
	}

	async levels(
		path: string,
		fromSec: number,
		toSec: number,
		perSecond: number,
	): Promise<SoundLevels> {
		return soundLevels(await this.#open(path), fromSec, toSec, perSecond);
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
