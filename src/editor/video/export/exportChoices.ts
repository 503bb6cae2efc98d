import type { ProjectState } from "../../../project/projectDocument.ts";
import {
	audioBitrate,
	type ExportSettings,
	exportBitrates,
	exportFps,
	exportResolutions,
	exportSize,
} from "../session/exportSettings.ts";

type Resolution = ExportSettings["resolution"];

interface Size {
	width: number;
	height: number;
}

export const canvasOf = ({
	canvasWidth = 0,
	canvasHeight = 0,
}: ProjectState): Size => ({ width: canvasWidth, height: canvasHeight });

const resolutions = Object.keys(exportResolutions) as Resolution[];

/**
 * No film grows beyond its canvas. The first choice that is larger stands for the film's own
 * size: with the one below, it would lose some of it.
 */
export function isResolutionOffered(
	resolution: Resolution,
	{ width, height }: Size,
): boolean {
	const below = resolutions[resolutions.indexOf(resolution) - 1];
	return !below || exportResolutions[below].value < Math.min(width, height);
}

/** What the sheet proposes: the film as it is, in good quality. */
export function suggestedSettings(project: ProjectState): ExportSettings {
	const canvas = canvasOf(project);
	const resolution =
		resolutions.findLast((each) => isResolutionOffered(each, canvas)) ?? "p480";
	return {
		resolution,
		fps: closestFps(project.videoClips[0]?.fps || 30),
		bitrate: suggestedBitrates[resolution],
	};
}

/** Of two that are equally close the lower one. */
function closestFps(fps: number): ExportSettings["fps"] {
	const choices = Object.keys(exportFps) as ExportSettings["fps"][];
	const distance = (choice: ExportSettings["fps"]) =>
		Math.abs(exportFps[choice] - fps);
	return choices.reduce((best, choice) =>
		distance(choice) < distance(best) ? choice : best,
	);
}

export const suggestedBitrates: Record<Resolution, ExportSettings["bitrate"]> =
	{ p480: "mbps5", p720: "mbps5", p1080: "mbps10", k2: "mbps20" };

/** What the file's own bookkeeping and uneven pictures may add. */
const sizeMargin = 1.03;

/** The film that the settings make: its size in pixels and the bytes it takes at most. */
export function expectedFilm(
	settings: ExportSettings,
	canvas: Size,
	durationSec: number,
): Size & { bytes: number } {
	const mbps = exportBitrates[settings.bitrate];
	const bits = (mbps * 1_000_000 + audioBitrate(mbps)) * durationSec;
	return {
		...exportSize(settings.resolution, canvas),
		bytes: (bits / 8) * sizeMargin,
	};
}
