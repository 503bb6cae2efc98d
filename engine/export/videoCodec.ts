import type { VideoFormat } from "./encodingSettings.ts";
import { ExportError } from "./exportError.ts";

/** Of each H.264 level: its number, and the most blocks of 16 × 16 pixels and bits. */
const levels = [
	{ code: "1e", blocks: 1620, blocksPerSec: 40_500, bitrate: 12_500_000 },
	{ code: "1f", blocks: 3600, blocksPerSec: 108_000, bitrate: 17_500_000 },
	{ code: "20", blocks: 5120, blocksPerSec: 216_000, bitrate: 25_000_000 },
	{ code: "28", blocks: 8192, blocksPerSec: 245_760, bitrate: 25_000_000 },
	{ code: "29", blocks: 8192, blocksPerSec: 245_760, bitrate: 62_500_000 },
	{ code: "2a", blocks: 8704, blocksPerSec: 522_240, bitrate: 62_500_000 },
	{ code: "32", blocks: 22_080, blocksPerSec: 589_824, bitrate: 168_750_000 },
	{ code: "33", blocks: 36_864, blocksPerSec: 983_040, bitrate: 300_000_000 },
	{ code: "34", blocks: 36_864, blocksPerSec: 2_073_600, bitrate: 300_000_000 },
];

/** High, main and baseline: the first is smallest, the last plays everywhere. */
const profiles = ["6400", "4d00", "42e0"];

interface VideoCodec {
	config: VideoEncoderConfig;
	/** A chip of its own encodes; more encoders beside it would not be faster. */
	hasHardware: boolean;
}

/** How this device encodes pictures of that format. */
export async function chooseVideoCodec(
	format: VideoFormat,
): Promise<VideoCodec> {
	const { width, height, fps, bitrate, isCareful } = format;
	const blocks = Math.ceil(width / 16) * Math.ceil(height / 16);
	const level = levels.find(
		(level) =>
			blocks <= level.blocks &&
			blocks * fps <= level.blocksPerSec &&
			bitrate <= level.bitrate,
	);
	for (const profile of level ? profiles : []) {
		const config: VideoEncoderConfig = {
			codec: `avc1.${profile}${level?.code}`,
			width,
			height,
			bitrate,
			framerate: fps,
			latencyMode: "quality",
			avc: { format: "avc" },
		};
		if (!(await isSupported(config))) continue;
		const by = (hardwareAcceleration: HardwareAcceleration) => ({
			...config,
			hardwareAcceleration,
		});
		const chip = by("prefer-hardware");
		if (!isCareful && (await isSupported(chip)))
			return { config: chip, hasHardware: true };
		const program = by("prefer-software");
		const isChosen = isCareful && (await isSupported(program));
		return { config: isChosen ? program : config, hasHardware: false };
	}
	throw new ExportError(
		"unsupported",
		"This device can't save videos of this size. Choose a smaller resolution or frame rate.",
	);
}

async function isSupported(config: VideoEncoderConfig): Promise<boolean> {
	try {
		return !!(await VideoEncoder.isConfigSupported(config)).supported;
	} catch {
		return false;
	}
}
