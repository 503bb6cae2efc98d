import { VideoSample } from "mediabunny";
import type { FramePlan } from "../render/framePlan.ts";
import { Renderer } from "../render/renderer.ts";
import type { SteadyViews } from "../steady/steadyViews.ts";

const key = "film";

/** Draws a film's pictures anew, one after the other, with a shader. */
export class Restyler {
	private renderer?: Renderer;
	private began?: number;

	constructor(
		private readonly shader: string,
		/** How the film is seen, at times of its own that begin at `fromSec`. */
		private readonly steady: SteadyViews | undefined,
		private readonly fromSec: number,
	) {}

	async redraw(sample: VideoSample): Promise<VideoSample> {
		const { timestamp, duration, displayWidth, displayHeight } = sample;
		this.began ??= timestamp;
		this.renderer ??= new Renderer(
			new OffscreenCanvas(displayWidth, displayHeight),
			() => Promise.reject(new Error("Styles need no files")),
		);
		const { renderer } = this;
		renderer.setSize(displayWidth, displayHeight);
		const image = sample.toVideoFrame();
		const size = { width: displayWidth, height: displayHeight };
		const timeSec = timestamp + this.fromSec;
		const picture = {
			image,
			rotation: 0 as const,
			flipped: false,
			...size,
			timeSec,
			close() {},
		};
		try {
			await renderer.draw(
				this.planOf(size, timeSec, timestamp - this.began),
				new Map([[key, picture]]),
			);
			const drawn = await renderer.capture(
				Math.round(timestamp * 1e6),
				Math.round(duration * 1e6),
			);
			return new VideoSample(drawn);
		} finally {
			image.close();
		}
	}

	close(): void {
		this.renderer?.close();
	}

	private planOf(
		canvas: { width: number; height: number },
		timeSec: number,
		seconds: number,
	): FramePlan {
		return {
			canvas,
			clips: [
				{
					clipId: key,
					content: { kind: "picture", key, steady: this.steady },
					transform: {
						positionX: 0,
						positionY: 0,
						scale: 1,
						rotation: 0,
						mirrored: false,
						cropLeft: 0,
						cropTop: 0,
						cropRight: 1,
						cropBottom: 1,
					},
					opacity: 1,
					animations: [],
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
				},
			],
			overlays: [],
			pictures: [{ key, path: key, sourceSec: timeSec }],
			soon: { texts: [], effects: [], transitions: [] },
		};
	}
}
