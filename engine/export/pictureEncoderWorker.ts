import { insideWorker } from "../worker/insideWorker.ts";
import type { EncodedPicture } from "./frameEncoder.ts";
import { PictureEncoder } from "./pictureEncoder.ts";
import type { SavedFilm } from "./savedFilm.ts";

// A thread of the export that makes and encodes stretches of the film.

/** What this thread does for the export. */
export interface EncodingWorker {
	start(film: SavedFilm, config: VideoEncoderConfig): void;
	encode(from: number, to: number): Promise<void>;
	flush(): Promise<void>;
}

/** What it asks of the export. */
export interface EncodingHost {
	/** A picture is on its way through the encoder, which may keep many. */
	drawn(): void;
	/** `data` is the picture's own: named by itself, it moves instead of being copied. */
	encoded(picture: EncodedPicture, data: ArrayBuffer): void;
}

insideWorker<EncodingHost>((files, host): EncodingWorker => {
	let encoder: PictureEncoder;
	return {
		start(film, config) {
			encoder = new PictureEncoder(
				film,
				config,
				files,
				() => void host.drawn(),
				(picture) => void host.encoded(picture, picture.data.buffer),
			);
		},
		encode: (from, to) => encoder.encode(from, to),
		flush: () => encoder.flush(),
	};
});
