import {
	type EngineProject,
	emptyEngineProject,
} from "../../engine/project/engineProject.ts";
import { parseCubeLut } from "../../src/editor/looks/cubeLut.ts";

export interface Look {
	kind: "effect" | "animation" | "transition" | "filter";
	/** The text of its shader or table. */
	source: string;
	/** Where an animation plays: when its clip comes, when it goes, or in between. */
	part?: "start" | "end" | "combo";
	uniforms?: Record<string, unknown>;
	/** In percent. */
	intensity?: number;
}

/** How long a look plays in its project, in seconds. */
export const lookLength = 1;

/**
 * A film of one or two pictures that shows one look from its first moment on; a transition
 * leads from one to the other.
 */
export function lookProject(
	{ kind, source, part = "start", uniforms = {}, intensity = 100 }: Look,
	canvas: { width: number; height: number },
	[first = "", second = ""]: readonly string[],
): EngineProject {
	const clip = (clipId: string, offsetSec: number, lengthSec: number) => ({
		...{ clipId, path: clipId, offsetSec, isImage: true as const },
		...{ trimStartSec: 0, trimEndSec: lengthSec },
		...{ speedFactor: 1, audioVolume: 100 },
	});
	const isTransition = kind === "transition";
	const track = {
		...{ startSec: 0, endSec: 9, intensity, opacity: 100 },
		shaderSource: source,
	};
	const lut = kind === "filter" ? parseCubeLut(source) : undefined;
	const tracks = {
		effect: { ...track, trackId: "effect", type: "dynamic" },
		animation: {
			...{ ...track, trackId: "animation", type: "dynamic" },
			...{ clipId: first, phase: part, endSec: lookLength },
		},
		transition: undefined,
		filter: {
			...{ ...track, trackId: "filter", type: "filter" },
			...{ lutSize: lut?.size, lutData: lut?.data },
		},
	}[kind];
	return {
		...emptyEngineProject,
		edl: {
			clips: isTransition
				? [clip(first, 0, lookLength), clip(second, 0, lookLength + 1)]
				: [clip(first, 0, 9)],
			transitions: isTransition
				? [
						{
							...{ shaderSource: source, durationSec: lookLength, uniforms },
							...{ fromClipIndex: 0, toClipIndex: 1 },
						},
					]
				: [],
		},
		tracks: (tracks ? [tracks] : []) as unknown as EngineProject["tracks"],
		durationSec: isTransition ? lookLength + 1 : 9,
		canvas,
	};
}
