import { tidyAfter } from "../media/tidyMemory.ts";
import { mendDescription } from "./mendDescription.ts";

export interface EncodedPicture {
	data: Uint8Array<ArrayBuffer>;
	isKey: boolean;
	timeSec: number;
	durationSec: number;
	/** Comes with the first picture of each encoder. */
	decoderConfig?: VideoDecoderConfig;
}

/** A phone starts playing and seeking at key pictures. */
const keyPictureEverySec = 2;
/** Pictures that may wait in front of the encoder. */
const mostWaiting = 4;

/** Encodes drawn pictures, as fast as the device can and without piling them up. */
export class FrameEncoder {
	private readonly encoder: VideoEncoder;
	private failure?: unknown;
	/** Of the first picture, in microseconds: when it is shown, and how much later comes out. */
	private firstAt?: number;
	private delay?: number;

	constructor(
		config: VideoEncoderConfig,
		private readonly fps: number,
		private readonly encoded: (picture: EncodedPicture) => void,
	) {
		this.encoder = new VideoEncoder({
			output: (chunk, metadata) => this.take(chunk, metadata),
			error: (error) => {
				this.failure = error;
				this.encoder.dispatchEvent(new Event("dequeue"));
			},
		});
		this.encoder.configure(config);
	}

	/**
	 * The picture is the encoder's from then on. `number` counts from where a film may be
	 * begun: nothing before it is needed to show it.
	 */
	async send(frame: VideoFrame, number: number): Promise<void> {
		while (!this.failure && this.encoder.encodeQueueSize >= mostWaiting)
			await new Promise((resolve) =>
				this.encoder.addEventListener("dequeue", resolve, { once: true }),
			);
		this.firstAt ??= frame.timestamp;
		const keyEvery = Math.round(keyPictureEverySec * this.fps);
		try {
			if (this.failure) throw this.failure;
			this.encoder.encode(frame, { keyFrame: number % keyEvery === 0 });
		} finally {
			frame.close();
		}
	}

	/** Waits until every picture has come out of the encoder. */
	async flush(): Promise<void> {
		const out = this.failure ? undefined : this.encoder.flush();
		await out?.catch((error) => {
			this.failure ??= error;
		});
		if (this.failure) throw this.failure;
	}

	/** Gives up what it still holds. */
	end(): void {
		if (this.encoder.state !== "closed") this.encoder.close();
	}

	private take(
		chunk: EncodedVideoChunk,
		metadata?: EncodedVideoChunkMetadata,
	): void {
		const data = new Uint8Array(chunk.byteLength);
		chunk.copyTo(data);
		tidyAfter(chunk.byteLength);
		const { decoderConfig } = metadata ?? {};
		const isFirst = this.delay === undefined;
		// Some Firefoxes tell when a picture ends.
		this.delay ??= chunk.timestamp - (this.firstAt ?? 0);
		const shownAt = chunk.timestamp - this.delay;
		this.encoded({
			data,
			isKey: isFirst || chunk.type === "key",
			timeSec: Math.round((shownAt / 1e6) * this.fps) / this.fps,
			durationSec: 1 / this.fps,
			...(decoderConfig && { decoderConfig: mended(decoderConfig) }),
		});
	}
}

function mended(config: VideoDecoderConfig): VideoDecoderConfig {
	const { description } = config;
	return {
		...config,
		colorSpace: outputColors,
		...(description && {
			description: mendDescription(new Uint8Array(description as ArrayBuffer)),
		}),
	};
}

const outputColors: VideoColorSpaceInit = {
	primaries: "bt709",
	transfer: "bt709",
	matrix: "bt709",
	fullRange: false,
};
