import type { Picture } from "../../engine/media/media.ts";
import {
	type EngineProject,
	emptyProject,
} from "../../engine/project/engineProject.ts";
import { planFrame } from "../../engine/render/framePlan.ts";
import { Renderer } from "../../engine/render/renderer.ts";
import { parseCubeLut } from "../../src/editor/video/sync/cubeLut.ts";
import { sampleScene } from "./sampleScene.ts";

const size = 160;
const framesPerSecond = 12;

export interface Look {
	kind: "effect" | "animation" | "transition" | "filter";
	/** The text of its shader or table. */
	source: string;
	uniforms: Record<string, unknown>;
}

/** Draws a look with the engine itself: WebP pictures in base64, one for a filter. */
export async function drawPreview(look: Look): Promise<string[]> {
	const canvas = new OffscreenCanvas(size, size);
	const renderer = new Renderer(
		canvas,
		() => Promise.reject(new Error("Previews need no files")),
		() => {},
	);
	const pictures = new Map([
		["evening", pictureOf(sampleScene(size * 2, "evening"))],
		["morning", pictureOf(sampleScene(size * 2, "morning"))],
	]);
	const { project, seconds } = projectOf(look);
	const frames: string[] = [];
	const count = Math.max(1, Math.round(seconds * framesPerSecond));
	for (let i = 0; i < count; i++) {
		await renderer.draw(planFrame(project, i / framesPerSecond), pictures);
		const blob = await canvas.convertToBlob({
			type: "image/webp",
			quality: 0.75,
		});
		const bytes = Array.from(new Uint8Array(await blob.arrayBuffer()));
		frames.push(btoa(bytes.map((byte) => String.fromCharCode(byte)).join("")));
	}
	renderer.close();
	return frames;
}

function projectOf({ kind, source, uniforms }: Look): {
	project: EngineProject;
	seconds: number;
} {
	const clip = (clipId: string, offsetSec: number, lengthSec: number) => ({
		...{ clipId, path: clipId, offsetSec, isImage: true as const },
		...{
			trimStartSec: 0,
			trimEndSec: lengthSec,
			speedFactor: 1,
			audioVolume: 100,
		},
	});
	const isTransition = kind === "transition";
	const track = {
		...{ startSec: 0, endSec: 1.5, intensity: 100, opacity: 100 },
		...{ shaderSource: source, effectFilePath: "", label: "" },
	};
	const lut = kind === "filter" ? parseCubeLut(source) : undefined;
	const tracks = {
		effect: [{ ...track, trackId: "effect", type: "dynamic" }],
		animation: [
			{
				...{ ...track, trackId: "animation", type: "dynamic", endSec: 1 },
				...{ clipId: "evening", phase: "start" },
			},
		],
		transition: [],
		filter: [
			{
				...track,
				trackId: "filter",
				type: "filter",
				lutSize: lut?.size,
				lutData: lut?.data,
			},
		],
	}[kind];
	return {
		seconds: kind === "filter" ? 0 : isTransition ? 2 : 1.5,
		project: {
			...emptyProject,
			edl: {
				clips: isTransition
					? [clip("evening", 0, 1.5), clip("morning", 0.5, 1.5)]
					: [clip("evening", 0, 2)],
				transitions: isTransition
					? [
							{
								shaderSource: source,
								durationSec: 1,
								fromClipIndex: 0,
								toClipIndex: 1,
								uniforms,
							},
						]
					: [],
			},
			tracks: tracks as unknown as EngineProject["tracks"],
			durationSec: 2,
			canvas: { width: size, height: size },
		},
	};
}

const pictureOf = (image: ImageBitmap): Picture => ({
	...{ image, rotation: 0, flipped: false, timeSec: 0, close() {} },
	width: image.width,
	height: image.height,
});
