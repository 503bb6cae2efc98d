import {
	ADTS,
	EncodedPacketSink,
	FLAC,
	Input,
	type InputAudioTrack,
	type InputTrack,
	type InputVideoTrack,
	MATROSKA,
	MP3,
	MP4,
	MPEG_TS,
	OGG,
	QTFF,
	WAVE,
	WEBM,
} from "mediabunny";
import type { MediaInfo } from "../../protocol/mediaInfo.ts";
import { mayHaveCombs } from "../combs/mayHaveCombs.ts";
import { filmAsEdited } from "../edits/filmAsEdited.ts";
import { FileSource, type Reading } from "../fileSource.ts";
import type { Media } from "../media.ts";
import { MediaError } from "../mediaError.ts";
import { bitDepthOf } from "./bitDepth.ts";
import { busiestPace } from "./filmPace.ts";
import { pictureTimes, usualStep } from "./pictureTimes.ts";
import { TrackMedia } from "./trackMedia.ts";

/** Only formats that are whole in one file; playlists would fetch from elsewhere. */
export const formats = [
	MP4,
	QTFF,
	MATROSKA,
	WEBM,
	MPEG_TS,
	MP3,
	WAVE,
	OGG,
	ADTS,
	FLAC,
];

/** Pictures a second of a video that has only one. */
const usualRate = 30;

/** Films that begin so slowly may have begun still. */
const slowRate = 23;
/** No camera makes more pictures a second. */
const fastestRate = 1000;
/** So much of a film tells its rate. */
const rateLookSec = 10;

/** Opens a file with video or sound, or says why it cannot be played. */
export async function openTracks(file: Blob, reading: Reading): Promise<Media> {
	const source = new FileSource(await filmAsEdited(file), reading);
	const endReading = source.beginReading();
	const input = new Input({ source, formats });
	try {
		return await openInput(input, source);
	} catch (error) {
		input.dispose();
		if (error instanceof MediaError) throw error;
		const head = await file.slice(4, 8).text();
		// What says where everything lies is often the last to arrive.
		throw new MediaError(
			head === "ftyp" ? "incomplete" : "damaged",
			"This file is damaged or incomplete.",
			{ cause: error },
		);
	} finally {
		endReading();
	}
}

async function openInput(input: Input, source: FileSource): Promise<Media> {
	if (!(await input.canRead()))
		throw new MediaError("notMedia", "This file is not a video or a sound.");
	const video = await input.getPrimaryVideoTrack();
	const foundAudio = await input.getPrimaryAudioTrack();
	if (!video && !foundAudio)
		throw new MediaError("empty", "This file has no picture and no sound.");
	if (video) await requireDecoder(video);
	if (video) await assumeColors(video);
	const audio = await audibleTrack(input);
	// A video whose sound the browser cannot decode still shows its pictures.
	if (!video && !audio && foundAudio) await requireDecoder(foundAudio);
	const tracks = [video, audio].filter((track) => track !== null);
	const startSec = Math.max(0, await input.getFirstTimestamp(tracks));
	const duration = (await endOf(video, audio)) - startSec;
	const container = (await input.getFormat()).name;
	const info = video
		? await videoInfo(video, [startSec, startSec + duration])
		: await soundInfo(audio as InputAudioTrack);
	const isSoundForeign = foundAudio !== null && audio === null;
	return new TrackMedia(
		{ ...info, duration, container, hasAudio: audio !== null, isSoundForeign },
		video,
		audio,
		startSec,
		video !== null && (await mayHaveCombs(video)),
		{
			beginReading: () => source.beginReading(),
			close: () => input.dispose(),
		},
	);
}

/** Some phones keep surround sound, which browsers can't decode, beside the usual one. */
export async function audibleTrack(
	input: Input,
): Promise<InputAudioTrack | null> {
	const primary = await input.getPrimaryAudioTrack();
	if (!primary || (await primary.canDecode())) return primary;
	for (const track of await input.getAudioTracks())
		if (await track.canDecode()) return track;
	return null;
}

/** Sound often ends a little after the picture; that rest is not shown as a frozen picture. */
async function endOf(
	video: InputVideoTrack | null,
	audio: InputAudioTrack | null,
): Promise<number> {
	const soundEnd = audio ? await readableEnd(audio) : 0;
	const pictureEnd = video ? await readableEnd(video) : 0;
	const isRest = video && soundEnd - pictureEnd < 0.1;
	return isRest ? pictureEnd : Math.max(soundEnd, pictureEnd);
}

/**
 * Small videos that do not say how their colours are stored, such as those that
 * messengers send, are shown like old television, as players do.
 */
export async function assumeColors(track: InputVideoTrack): Promise<void> {
	// The track's decoders all get this same object.
	const config = await track.getDecoderConfig();
	if (!config || config.colorSpace?.matrix) return;
	if ((await track.getCodedHeight()) >= 720) return;
	config.colorSpace = {
		primaries: "smpte170m",
		transfer: "smpte170m",
		matrix: "smpte170m",
		fullRange: config.colorSpace?.fullRange ?? false,
	};
}

/** A download that was cut short holds less than it promises. */
async function readableEnd(track: InputTrack): Promise<number> {
	const whole = await track.computeDuration();
	if (whole > 0) return whole;
	const packets = new EncodedPacketSink(track);
	let end = 0;
	let missing = (await track.getDurationFromMetadata()) ?? 0;
	while (missing - end > 0.01) {
		const middle = (end + missing) / 2;
		const packet = await packets.getPacket(middle, { metadataOnly: true });
		if (packet) end = Math.max(middle, packet.timestamp + packet.duration);
		else missing = middle;
	}
	return end;
}

async function requireDecoder(track: InputVideoTrack | InputAudioTrack) {
	if (await track.canDecode()) return;
	const codec = (await track.getCodec()) ?? (await track.getInternalCodecId());
	throw new MediaError(
		track.isVideoTrack() ? "codec" : "soundCodec",
		`This device cannot play ${names[String(codec)] ?? `"${codec}"`} files. Convert the file to H.264 first.`,
	);
}

const names: Record<string, string> = {
	hevc: "HEVC (H.265)",
	av1: "AV1",
	vp9: "VP9",
	avc: "this kind of H.264",
	prores: "ProRes",
	mp4v: "MPEG-4 Part 2",
};

type TrackInfo = Omit<MediaInfo, "duration" | "container" | "hasAudio">;

async function soundInfo(track: InputAudioTrack): Promise<TrackInfo> {
	return {
		kind: "audio",
		width: 0,
		height: 0,
		fps: 0,
		rotation: 0,
		codec: (await track.getCodec()) ?? "",
		bitDepth: 0,
		isHDR: false,
		isVFR: false,
	};
}

/** How many pictures a second are to be seen. */
async function seenRate(track: InputVideoTrack): Promise<number> {
	const step = usualStep(await pictureTimes(track, 0, rateLookSec));
	return step ? Math.round(1000 / step) / 1000 : usualRate;
}

async function videoInfo(
	track: InputVideoTrack,
	part: readonly [fromSec: number, toSec: number],
): Promise<TrackInfo> {
	const rate = await track.computeFrameRateMetrics();
	// Other formats have no list of their pictures: looking around in them takes long.
	const format = await track.input.getFormat();
	const hasList = format === MP4 || format === QTFF;
	const isWorthALook = hasList || rate.bestGuessFrameRate < slowRate;
	const places = isWorthALook ? 16 : 0;
	const busiest = Math.round((await busiestPace(track, part, places)).rate);
	const isSlowAtFirst = busiest > 1.25 * rate.bestGuessFrameRate;
	const usual = isSlowAtFirst ? busiest : rate.bestGuessFrameRate;
	// Of films in which parts were cut out, some pictures only lead to others.
	const isCut = rate.maxFrameRate > fastestRate;
	const fps = isCut ? await seenRate(track) : usual;
	return {
		kind: "video",
		width: await track.getDisplayWidth(),
		height: await track.getDisplayHeight(),
		fps: rate.probedPacketCount > 1 ? fps : usualRate,
		rotation: await track.getRotation(),
		codec: (await track.getCodec()) ?? "",
		bitDepth: bitDepthOf((await track.getCodecParameterString()) ?? ""),
		isHDR: await track.hasHighDynamicRange(),
		isVFR: isSlowAtFirst || !rate.frameRateIsConstant,
	};
}
