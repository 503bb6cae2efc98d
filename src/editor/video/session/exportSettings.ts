import { evenSide } from "../../../../engine/protocol/evenSide.ts";

/** Length of the film's shorter side in pixels. */
export const exportResolutions = {
	p480: { value: 480, label: "480 P" },
	p720: { value: 720, label: "720 P" },
	p1080: { value: 1080, label: "1080 P" },
	k2: { value: 1440, label: "2K" },
} as const;

export const exportFps = {
	fps25: 25,
	fps30: 30,
	fps50: 50,
	fps60: 60,
} as const;

/** Megabits of picture for each second. */
export const exportBitrates = {
	mbps5: 5,
	mbps10: 10,
	mbps20: 20,
	mbps50: 50,
	mbps100: 100,
} as const;

export interface ExportSettings {
	resolution: keyof typeof exportResolutions;
	fps: keyof typeof exportFps;
	bitrate: keyof typeof exportBitrates;
}

interface Size {
	width: number;
	height: number;
}

/** Encoders refuse pictures with shorter sides, and phones don't play those with longer ones. */
const shortestSide = 16;
const longestSide = 4096;

/**
 * The film's size: as large as asked for, in the canvas's shape, but never larger than
 * the canvas, unless that is a mere strip. Both sides are even, as encoders need them.
 */
export function exportSize(
	resolution: ExportSettings["resolution"],
	canvas: Size,
): Size {
	const { value } = exportResolutions[resolution];
	const ratio = canvas.width / canvas.height;
	const evenUp = (side: number) => evenSide(Math.round(side), Math.ceil);
	const wanted =
		ratio >= 1
			? { width: evenUp(value * ratio), height: value }
			: { width: value, height: evenUp(value / ratio) };
	const scale = Math.min(
		Math.round(canvas.width) / wanted.width,
		Math.round(canvas.height) / wanted.height,
		longestSide / Math.max(wanted.width, wanted.height),
	);
	if (scale >= 1) return wanted;
	const evenDown = (side: number) =>
		Math.max(shortestSide, evenSide(Math.round(side * scale), Math.floor));
	return { width: evenDown(wanted.width), height: evenDown(wanted.height) };
}

/** Bits of sound for each second that go with a picture bitrate in megabits. */
export function audioBitrate(videoMbps: number): number {
	if (videoMbps <= 10) return 96_000;
	if (videoMbps <= 20) return 128_000;
	return videoMbps <= 50 ? 192_000 : 256_000;
}
