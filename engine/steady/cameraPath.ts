import {
	BlobSource,
	Input,
	type VideoSample,
	VideoSampleSink,
} from "mediabunny";
import { filmAsEdited } from "../media/edits/filmAsEdited.ts";
import { formats } from "../media/film/openTracks.ts";
import { type Move, moveOf, noMove } from "./cameraMove.ts";
import { followPoints } from "./followPoints.ts";
import {
	type Pyramid,
	pyramidOf,
	type Shades,
	shadesOf,
	shrink,
} from "./shades.ts";
import type { CameraPath } from "./steadyViews.ts";

/** Pictures are looked at in about this size: finer ones tell nothing more. */
const longestSide = 360;

/**
 * Finds out how the camera moved. Of a film that several threads share, each one takes the
 * pictures that begin after `fromSec`, up to `toSec`.
 */
export async function findCameraPath(
	file: Blob,
	[fromSec, toSec]: readonly [fromSec: number, toSec: number],
	onProgress: (timeSec: number) => void,
): Promise<CameraPath> {
	const source = new BlobSource(await filmAsEdited(file));
	const input = new Input({ source, formats });
	try {
		const track = await input.getPrimaryVideoTrack();
		if (!track) throw new Error("The film has no pictures.");
		const startSec = Math.max(0, await input.getFirstTimestamp());
		const rotation = await track.getRotation();
		const isFlipped = await track.getFlip();
		const aspect =
			(await track.getDisplayWidth()) / (await track.getDisplayHeight());
		const reader = new ShadesReader();
		const times: number[] = [];
		const moves: Move[] = [];
		let before: Pyramid | undefined;
		const samples = new VideoSampleSink(track).samples(fromSec + startSec);
		for await (const sample of samples) {
			const timeSec = sample.timestamp - startSec;
			const isBeyond = timeSec > toSec;
			const shades = isBeyond ? undefined : await reader.read(sample);
			sample.close();
			if (!shades) break;
			const pyramid = pyramidOf(shades);
			if (timeSec > fromSec || (fromSec === 0 && !times.length)) {
				const { width, height } = shades;
				const move =
					before && moveOf(followPoints(before, pyramid), width, height);
				times.push(timeSec);
				moves.push(
					upright(move ?? noMove, rotation, isFlipped, height / width),
				);
				onProgress(timeSec);
			}
			before = pyramid;
		}
		return { aspect, times, moves };
	} finally {
		input.dispose();
	}
}

/** The move of a picture as it is shown, from that of its stored pixels. */
function upright(
	{ a, b, x, y }: Move,
	rotation: number,
	isFlipped: boolean,
	aspect: number,
): Move {
	// Heights of the stored picture are widths of the shown one when it is turned.
	const scale = rotation % 180 ? aspect : 1;
	const [cos, sin] = [
		[1, 0],
		[0, 1],
		[-1, 0],
		[0, -1],
	][rotation / 90] as [number, number];
	const turned = {
		a,
		b,
		x: (cos * x - sin * y) * scale,
		y: (sin * x + cos * y) * scale,
	};
	return isFlipped ? { ...turned, b: -b, x: -turned.x } : turned;
}

/** Turns decoded pictures into small grey ones. */
class ShadesReader {
	#bytes = new Uint8Array();
	#canvas?: OffscreenCanvasRenderingContext2D;

	async read(sample: VideoSample): Promise<Shades> {
		const frame = sample.toVideoFrame();
		try {
			const { visibleRect, format } = frame;
			const width = visibleRect?.width ?? frame.codedWidth;
			const height = visibleRect?.height ?? frame.codedHeight;
			const times = Math.max(
				1,
				Math.round(Math.max(width, height) / longestSide),
			);
			if (format !== "I420" && format !== "NV12")
				return this.#draw(frame, width, height, times);
			const size = frame.allocationSize();
			if (this.#bytes.length < size) this.#bytes = new Uint8Array(size);
			const [luma] = await frame.copyTo(this.#bytes);
			const { offset, stride } = luma as PlaneLayout;
			return shrink(this.#bytes.subarray(offset), stride, width, height, times);
		} finally {
			frame.close();
		}
	}

	/** What is stored in other ways is drawn. */
	#draw(
		frame: VideoFrame,
		fullWidth: number,
		fullHeight: number,
		times: number,
	): Shades {
		const width = Math.floor(fullWidth / times);
		const height = Math.floor(fullHeight / times);
		this.#canvas ??= new OffscreenCanvas(width, height).getContext("2d", {
			willReadFrequently: true,
		}) as OffscreenCanvasRenderingContext2D;
		this.#canvas.drawImage(frame, 0, 0, width, height);
		return shadesOf(this.#canvas.getImageData(0, 0, width, height));
	}
}
