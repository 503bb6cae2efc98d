import { VideoSample } from "mediabunny";
import type { Picture } from "../media/media.ts";
import { pictureBitmap } from "../media/pictureBitmap.ts";
import { turned } from "../models/faces/turnedPictures.ts";
import { evenSide } from "../protocol/evenSide.ts";
import { type FramePlan, plainLook } from "../render/framePlan.ts";
import { type Size, wholePicture } from "../render/placement.ts";
import { Renderer } from "../render/renderer.ts";
import type { SteadyViews } from "../steady/steadyViews.ts";

const key = "film";
/** Hardly any picture is shown for longer. */
const lateSec = 0.5;

const even = (side: number) => evenSide(side, Math.ceil);

const plainPlace = { rotation: 0, flipped: false } as const;

const inPlace = {
	positionX: 0,
	positionY: 0,
	scale: 1,
	rotation: 0,
	mirrored: false,
	...wholePicture,
};

/** Draws pictures that follow each other anew, with a shader. */
export class Restyler {
	private renderer?: Renderer;
	private began?: number;
	/** The picture before, which may still be on its way. */
	private drawn?: Promise<VideoFrame>;

	constructor(
		/** Another one draws the pictures from then on. */
		public shader: string,
		/** How the film is seen, at times of the whole film. */
		private readonly steady?: SteadyViews,
		/** Where in the whole film the pictures begin. */
		private readonly fromSec = 0,
		/** By so many quarters clockwise they are turned while they are drawn: styles know up and down. */
		private readonly turns = 0,
	) {}

	/**
	 * Gives back the pictures that are ready, mostly the one before: while that is read, the next
	 * one is drawn. Towards the film's end nothing is held back any more.
	 */
	async redraw(sample: VideoSample, filmSec: number): Promise<VideoSample[]> {
		const { timestamp, duration, displayWidth, displayHeight } = sample;
		const before = this.drawn;
		const image = sample.toVideoFrame();
		const size = { width: displayWidth, height: displayHeight };
		const renderer = await this.draw(image, size, timestamp).finally(() =>
			image.close(),
		);
		const times = [timestamp, duration].map((sec) => Math.round(sec * 1e6));
		const drawn = this.turnedBack(
			renderer.capture(...(times as [number, number])),
		);
		// Its failure counts when it is asked for.
		drawn.catch(() => {});
		const isLate = timestamp > filmSec - lateSec;
		this.drawn = isLate ? undefined : drawn;
		const ready = await Promise.all([before, isLate ? drawn : undefined]);
		return ready.flatMap((frame) => (frame ? new VideoSample(frame) : []));
	}

	/** As it was filmed, the picture lies as it did. */
	private async turnedBack(drawn: Promise<VideoFrame>): Promise<VideoFrame> {
		if (!this.turns) return drawn;
		const frame = await drawn;
		const { timestamp, duration, displayWidth, displayHeight } = frame;
		const size = { width: displayWidth, height: displayHeight };
		const picture = { image: frame, ...plainPlace, ...size, timeSec: 0 };
		const back = pictureBitmap(
			turned({ ...picture, close() {} }, 4 - this.turns),
		);
		frame.close();
		const lying = new VideoFrame(back, {
			timestamp,
			duration: duration ?? undefined,
		});
		back.close();
		return lying;
	}

	async redrawPicture(picture: ImageBitmap, timeSec = 0): Promise<ImageBitmap> {
		const { width, height } = picture;
		// Without a graphics card, only frames with even sides can be read.
		const size = { width: even(width), height: even(height) };
		const renderer = await this.draw(picture, size, timeSec);
		const frame = await renderer.capture(0, 1);
		try {
			return await createImageBitmap(frame, 0, 0, width, height);
		} finally {
			frame.close();
		}
	}

	close(): void {
		this.renderer?.close();
	}

	private async draw(
		image: Picture["image"],
		size: Size,
		timestamp: number,
	): Promise<Renderer> {
		this.began ??= timestamp;
		this.renderer ??= new Renderer(
			new OffscreenCanvas(size.width, size.height),
			() => Promise.reject(new Error("Styles need no files")),
		);
		const timeSec = timestamp + this.fromSec;
		const picture = turned(
			{ image, ...plainPlace, ...size, timeSec, close() {} },
			this.turns,
		);
		const { width, height } = picture;
		this.renderer.setSize(width, height);
		await this.renderer.draw(
			this.planOf({ width, height }, timeSec, timestamp - this.began),
			new Map([[key, picture]]),
		);
		return this.renderer;
	}

	private planOf(canvas: Size, timeSec: number, seconds: number): FramePlan {
		return {
			canvas,
			clips: [
				{
					clipId: key,
					content: { kind: "picture", key, steady: this.steady },
					transform: inPlace,
					look: plainLook,
				},
			],
			passes: [
				{
					kind: "kernel",
					source: this.shader,
					time: seconds,
					seconds,
					length: Number.MAX_SAFE_INTEGER,
					intensity: 1,
					follows: true,
					fills: true,
				},
			],
			overlays: [],
			pictures: [{ key, path: key, sourceSec: timeSec }],
			soon: { texts: [], effects: [], transitions: [] },
		};
	}
}
