import type { EncodingSettings } from "../../../engine/export/encodingSettings.ts";
import type { ProjectState } from "../../project/projectDocument.ts";

const shorterSide = 360;
const usualAspect = 0.5625;

/** How a template's film is saved for those who look for one: small, and soon there. */
export function previewSettings(
	{ canvasWidth, canvasHeight, isMuted }: ProjectState,
	outputPath: string,
): EncodingSettings {
	const aspect =
		canvasWidth && canvasHeight ? canvasWidth / canvasHeight : usualAspect;
	const even = (side: number) => 2 * Math.ceil(Math.round(side) / 2);
	return {
		outputPath,
		width: aspect >= 1 ? even(shorterSide * aspect) : shorterSide,
		height: aspect >= 1 ? shorterSide : even(shorterSide / aspect),
		fps: 24,
		bitrate: 800_000,
		audioBitrate: 64_000,
		muted: isMuted,
	};
}
