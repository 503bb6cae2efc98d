/*
 * Works out at which size a video or image is processed, and keeps the result as a JSON record
 * that can be read back. Probed values and plain image sizes both go through the same fitting to a
 * pixel budget, which is module state and has to be set before either is turned into a record.
 * Videos then get even sides, images keep odd ones. Reading checks the fields strictly and throws,
 * and ensureVideoInfo turns such a failure into a new measurement.
 */
import {
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { asMap, optional, required, withoutAbsent } from "../storedFields.ts";

const videoTypes = [
	"videoWithAudio",
	"videoWithoutAudio",
	"videoUnknown",
] as const;

type VideoTypes = (typeof videoTypes)[number];

/** What is known of a clip version's source, kept beside it as "info.json". */
export interface VideoInfo {
	/** Size in pixels as shown: turned upright. */
	readonly realWidth: number;
	readonly realHeight: number;
	/** The smaller size at which the app works on it. */
	readonly processWidth: number;
	readonly processHeight: number;
	/** Of the processing size. */
	readonly aspectRatio: number;
	readonly videoType: VideoTypes;
	readonly fps: number;
	readonly frameCount: number;
	readonly durationSec: number;
	readonly rotationDegrees: number;
	readonly codec?: string;
	readonly container?: string;
	readonly bitDepth?: number;
	readonly isHDR: boolean;
	readonly isVFR: boolean;
}

let pixelBudget: number | undefined;

/** Set once at start, from what the media engine says it can work on. */
export function setProcessingPixelBudget(pixels: number): void {
	pixelBudget = pixels;
}

export function processingPixelBudget(): number {
	// Throwing here keeps a record from being made, and perhaps stored, with sizes that fit no
	// real budget.
	if (pixelBudget === undefined)
		throw new Error("The media engine has not told its pixel budget yet");
	return pixelBudget;
}

interface Size {
	width: number;
	height: number;
}

/** The size made smaller, in its shape, until it has no more pixels than the budget. */
export function fitToPixelBudget(size: Size, budget: number): Size {
	const width = Math.trunc(size.width);
	const height = Math.trunc(size.height);
	// The pixel count shrinks by the square of what each side is divided by, hence the root. Four
	// times the budget gives a scale of 2 and halves both sides. The result may have fractions,
	// which withProcessingSize cuts off.
	if (width * height < budget) return size;
	const scale = Math.sqrt((width * height) / budget);
	return { width: width / scale, height: height / scale };
}

/**
 * The processing size and its ratio are left out because they are derived here. The two flags may
 * be missing and then count as false.
 */
type Probed = Omit<
	VideoInfo,
	"processWidth" | "processHeight" | "aspectRatio" | "isHDR" | "isVFR"
> &
	Partial<Pick<VideoInfo, "isHDR" | "isVFR">>;

export function videoInfoFromProbe(probed: Probed): VideoInfo {
	// Takes one pixel off an odd side: 361 becomes 360, and 1 becomes 0, which videoInfoIsComplete
	// then refuses.
	const even = (side: number) => side - (side % 2);
	return withProcessingSize(probed, even);
}

export function videoInfoForImage(width: number, height: number): VideoInfo {
	// A still counts as one frame lasting one second, so that its record passes
	// videoInfoIsComplete like a video's.
	const still = { fps: 1, frameCount: 1, durationSec: 1, rotationDegrees: 0 };
	return withProcessingSize(
		{
			realWidth: width,
			realHeight: height,
			videoType: "videoUnknown",
			...still,
		},
		(side) => side,
	);
}

function withProcessingSize(
	probed: Probed,
	rounded: (side: number) => number,
): VideoInfo {
	const { width, height } = fitToPixelBudget(
		{ width: probed.realWidth, height: probed.realHeight },
		processingPixelBudget(),
	);
	const processWidth = rounded(Math.trunc(width));
	const processHeight = rounded(Math.trunc(height));
	// The flags' defaults come before the spread so that probed ones win; the derived sizes come
	// after it so that nothing probed can replace them. The ratio is taken from the rounded sides,
	// so it can differ slightly from the source's.
	return {
		isHDR: false,
		isVFR: false,
		...probed,
		processWidth,
		processHeight,
		aspectRatio: processWidth / processHeight,
	};
}

/** A record that lacks any of this can't be edited. */
export function videoInfoIsComplete(info: VideoInfo): boolean {
	// Comparisons with NaN are false, so a value that could not be worked out counts as lacking,
	// too.
	return (
		info.processWidth > 0 &&
		info.processHeight > 0 &&
		info.fps > 0 &&
		info.frameCount > 0 &&
		info.durationSec > 0
	);
}

/**
 * The folder has to end with its slash, as none is put in between.
 */
export function infoJsonPathIn(versionFolder: string): string {
	return `${versionFolder}info.json`;
}

export async function saveVideoInfo(
	info: VideoInfo,
	path: string,
): Promise<void> {
	// The ratio is not stored, since loading derives it from the two sides. JSON.stringify drops
	// undefined values, so a flag is written only when it is true, and unknown codec, container or
	// bit depth leave no key.
	const stored = {
		realWidth: info.realWidth,
		realHeight: info.realHeight,
		processWidth: info.processWidth,
		processHeight: info.processHeight,
		videoType: `VideoTypes.${info.videoType}`,
		fps: info.fps,
		frameCount: info.frameCount,
		durationSec: info.durationSec,
		rotationDegrees: info.rotationDegrees,
		codec: info.codec,
		container: info.container,
		bitDepth: info.bitDepth,
		isHDR: info.isHDR || undefined,
		isVFR: info.isVFR || undefined,
	};
	await writeLocalFile(path, JSON.stringify(stored));
}

/** Fails when the file is missing or damaged. */
export async function loadVideoInfo(path: string): Promise<VideoInfo> {
	const map = asMap(JSON.parse(await (await openLocalFile(path)).text()));
	const processWidth = required(map, "processWidth", "integer");
	const processHeight = required(map, "processHeight", "integer");
	const typeText = required(map, "videoType", "text");
	// Only the prefixed form that saveVideoInfo writes is matched; a bare "videoWithAudio" is
	// refused as unknown.
	const videoType = videoTypes.find(
		(type) => `VideoTypes.${type}` === typeText,
	);
	if (!videoType) throw new TypeError(`"videoType" is unknown: ${typeText}`);
	return withoutAbsent({
		realWidth: required(map, "realWidth", "integer"),
		realHeight: required(map, "realHeight", "integer"),
		processWidth,
		processHeight,
		aspectRatio: processWidth / processHeight,
		videoType,
		fps: required(map, "fps", "number"),
		frameCount: required(map, "frameCount", "integer"),
		durationSec: required(map, "durationSec", "number"),
		rotationDegrees: optional(map, "rotationDegrees", "integer") ?? 0,
		codec: optional(map, "codec", "text"),
		container: optional(map, "container", "text"),
		bitDepth: optional(map, "bitDepth", "integer"),
		isHDR: optional(map, "isHDR", "flag") ?? false,
		isVFR: optional(map, "isVFR", "flag") ?? false,
	});
}

/** The stored record; a missing or damaged one is measured again and stored. */
export async function ensureVideoInfo(
	path: string,
	measure: () => Promise<VideoInfo>,
): Promise<VideoInfo> {
	if (localFileExists(path)) {
		try {
			// The await is needed inside the try: a promise returned without it would reject past
			// the catch, and nothing would be measured again.
			return await loadVideoInfo(path);
		} catch (error) {
			logWarning(`Damaged ${path} is measured again`, error);
		}
	}
	// When measuring or saving fails, the caller gets that error and no record.
	const info = await measure();
	await saveVideoInfo(info, path);
	return info;
}
