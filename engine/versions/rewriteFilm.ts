import {
	BlobSource,
	Conversion,
	type ConversionOptions,
	type ConversionVideoOptions,
	Input,
	type InputVideoTrack,
	Mp4OutputFormat,
	Output,
	Quality,
	StreamTarget,
	VideoSample,
} from "mediabunny";
import { provideAacEncoder } from "../export/aacEncoder.ts";
import { openWritable } from "../files/openWritable.ts";
import { combedOut } from "../media/combs/combOut.ts";
import { mayHaveCombs } from "../media/combs/mayHaveCombs.ts";
import { filmAsEdited } from "../media/edits/filmAsEdited.ts";
import { busiestPace } from "../media/film/filmPace.ts";
import {
	assumeColors,
	audibleTrack,
	formats,
} from "../media/film/openTracks.ts";
import { evenSide } from "../protocol/evenSide.ts";
import type { EngineFiles } from "../protocol/files.ts";

interface Changes extends Pick<ConversionOptions, "audio"> {
	/** May depend on how long the pictures last. */
	video?:
		| ConversionVideoOptions
		| ((seconds: number) => ConversionVideoOptions);
	/** Only this part, in seconds from the film's first picture or sound. */
	part?: readonly [fromSec: number, toSec: number];
	/** Leaves out the pictures. */
	isSoundOnly?: boolean;
}

/**
 * Writes a film anew with some of it changed. What is left as it was is copied, not
 * encoded again, and every time stays the same.
 */
export async function rewriteFilm(
	files: EngineFiles,
	from: string,
	to: string,
	onProgress: (share: number) => void,
	{ audio, video, part, isSoundOnly }: Changes,
): Promise<void> {
	if (audio) await provideAacEncoder();
	const input = new Input({
		source: new BlobSource(await filmAsEdited(await files.open(from))),
		formats,
	});
	const staged = await files.create(to);
	let output: Output | undefined;
	try {
		const track = await input.getPrimaryVideoTrack();
		if (track && !isSoundOnly) await assumeColors(track);
		const writable = await openWritable(staged.place);
		output = new Output({
			format: new Mp4OutputFormat({ fastStart: false }),
			target: new StreamTarget(writable, { chunked: true }),
		});
		const changed =
			typeof video === "function"
				? video(track ? await lengthOf(track, part) : 0)
				: video;
		// Sound that can't be played here is kept only where there is no other.
		const sound =
			(await audibleTrack(input)) ?? (await input.getPrimaryAudioTrack());
		const trim = part && (await timesOf(part, input));
		const pictures =
			changed && track && !isSoundOnly
				? { ...(await asGood(track, trim)), ...(await plain(track, changed)) }
				: {};
		const conversion = await Conversion.init({
			input,
			output,
			tracks: "all",
			showWarnings: false,
			trim,
			audio: (found, n) => {
				if (found !== sound) return { discard: true };
				return typeof audio === "function" ? audio(found, n) : audio;
			},
			video: (found) =>
				found === track && !isSoundOnly ? pictures : { discard: true },
		});
		const lost = conversion.discardedTracks.find(
			({ reason }) => reason !== "discarded_by_user",
		);
		if (lost) throw new Error(`The film can't be saved: ${lost.reason}`);
		conversion.onProgress = onProgress;
		await conversion.execute();
		await staged.commit();
	} catch (error) {
		await output?.cancel();
		await staged.discard().catch(() => {});
		throw error;
	} finally {
		input.dispose();
	}
}

async function lengthOf(track: InputVideoTrack, part: Changes["part"]) {
	if (part) return part[1] - part[0];
	const beginSec = Math.max(0, await track.getFirstTimestamp());
	return (await track.computeDuration()) - beginSec;
}

/** Films for television lose their combs before they are changed: the new one won't tell of them. */
async function plain(
	track: InputVideoTrack,
	options: ConversionVideoOptions,
): Promise<ConversionVideoOptions> {
	const { process } = options;
	if (!process || !(await mayHaveCombs(track))) return options;
	return {
		...options,
		process: async (sample) => {
			const frame = sample.toVideoFrame();
			const combed = await combedOut(frame).finally(() => frame.close());
			if (!combed) return process(sample);
			const { timestamp, duration, rotation } = sample;
			const copy = new VideoSample(combed, { timestamp, duration, rotation });
			const changed = await process(copy);
			if (changed !== copy) copy.close();
			return changed;
		},
	};
}

interface Times {
	start: number;
	end: number;
}

/** Some films begin later than at 0. */
async function timesOf(
	[fromSec, toSec]: readonly [number, number],
	input: Input,
): Promise<Times> {
	const begin = Math.max(0, await input.getFirstTimestamp());
	return { start: begin + fromSec, end: begin + toSec };
}

/** Enough bits that nobody sees the pictures that stayed as they were lose anything. */
async function asGood(track: InputVideoTrack, part?: Times) {
	const end =
		part?.end ??
		// A download that was cut short says only how long it was to be.
		((await track.computeDuration()) ||
			((await track.getDurationFromMetadata()) ?? 0));
	const seen = [part?.start ?? 0, end] as const;
	const { rate, bitrate: found } = await busiestPace(track, seen, 64);
	const pixels = (await track.getCodedWidth()) * (await track.getCodedHeight());
	const least = pixels * Math.max(1, rate) * 0.1;
	const bitrate = Math.round(Math.max(found * 1.3, least));
	return {
		...(await encodableSize(track)),
		codec: "avc",
		quality: new Quality({ bitrate }),
		keyFrameInterval: 2,
	} as const;
}

/** Encoders take even sizes only; pixels that are not square can make for others. */
async function encodableSize(track: InputVideoTrack) {
	const width = await track.getDisplayWidth();
	const height = await track.getDisplayHeight();
	if (width % 2 === 0 && height % 2 === 0) return {};
	return {
		width: evenSide(width),
		height: evenSide(height),
		fit: "fill",
	} as const;
}
