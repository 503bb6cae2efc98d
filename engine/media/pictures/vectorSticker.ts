import type { AudioSample } from "mediabunny";
import type { MediaInfo } from "../../protocol/mediaInfo.ts";
import type { Media, Picture, PictureReader } from "../media.ts";
import { MediaError } from "../mediaError.ts";
import { SharedPicture } from "../sharedPicture.ts";
import { drawSvg, parseSvg, type SvgElement } from "./drawSvg.ts";

const size = 512;
const fps = 30;

/** What our stickers begin with; their drawings keep to what `drawSvg` knows. */
export const stickerStart = "<svg xmlns=";

/** A drawing of ours, which stays sharp however large it is, and may move. */
export class VectorSticker implements Media {
	readonly info: MediaInfo;
	#shown?: { frame: number; picture: SharedPicture };

	private constructor(
		private readonly drawing: SvgElement,
		duration: number,
	) {
		this.info = {
			kind: "image",
			width: size,
			height: size,
			duration,
			fps: duration ? fps : 0,
			hasAudio: false,
			rotation: 0,
			codec: "svg",
			container: "svg",
			bitDepth: 8,
			isHDR: false,
			isVFR: false,
		};
	}

	static async open(file: Blob): Promise<VectorSticker> {
		const drawing = parseSvg(await file.text());
		const duration = Number(drawing?.attributes["data-sticker"]);
		if (!drawing || !Number.isFinite(duration))
			throw new MediaError("unsupported", "This drawing can't be opened.");
		return new VectorSticker(drawing, duration);
	}

	/** One drawing serves all who show the file. */
	pictures(): PictureReader {
		return {
			frameAt: async (sourceSec) => this.#frameAt(sourceSec),
			close() {},
		};
	}

	async *sound(): AsyncGenerator<AudioSample, void, unknown> {}

	async nextKeyTime(): Promise<undefined> {}

	close(): void {
		this.#shown?.picture.close();
	}

	#frameAt(sourceSec: number): Picture {
		const { duration } = this.info;
		const time = duration ? Math.max(0, sourceSec) % duration : 0;
		const frame = Math.floor(time * fps + 1e-6);
		if (this.#shown?.frame !== frame) {
			this.#shown?.picture.close();
			const canvas = new OffscreenCanvas(size, size);
			const context = canvas.getContext(
				"2d",
			) as OffscreenCanvasRenderingContext2D;
			drawSvg(context, this.drawing, frame / fps);
			const picture = new SharedPicture({
				image: canvas.transferToImageBitmap(),
				rotation: 0,
				flipped: false,
				width: size,
				height: size,
				timeSec: frame / fps,
			});
			this.#shown = { frame, picture };
		}
		return this.#shown.picture.hold();
	}
}
