import type { Edl, EdlClip } from "../../../../engine/protocol/edl.ts";
import { usableSpeed } from "../../../../engine/render/timeMap.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import {
	usedSourceSeconds,
	usedSpeedSegments,
} from "../timeline/times/clipSpeed.ts";
import { timelineTotalDuration } from "../timeline/tracks/timelineLength.ts";
import type { ItemFiles } from "./itemFiles.ts";

/** The main video track as the engine plays it: the clips where the timeline has them. */
export function buildEditDecisionList(
	project: ProjectState,
	files: Pick<ItemFiles, "mediaPath" | "transitionShader">,
): Edl {
	const { videoClips } = project;
	const last = videoClips.at(-1);
	const total = timelineTotalDuration(project);
	return {
		clips: videoClips.map((item) => edlClip(item, files.mediaPath(item))),
		transitions: videoClips.flatMap((item, index) => {
			const next = videoClips[index + 1];
			const overlap = next ? itemEndSec(item) - next.startSec : 0;
			if (!item.transition || overlap <= 0) return [];
			return {
				shaderSource: files.transitionShader(item.transition.shaderPath),
				durationSec: overlap,
				fromClipIndex: index,
				toClipIndex: index + 1,
				uniforms: item.transition.uniforms,
			};
		}),
		...(total > (last ? itemEndSec(last) : 0) && { totalDurationSec: total }),
	};
}

function edlClip(item: TimelineItem, path: string): EdlClip {
	const trimStartSec = item.contentOffsetSec + item.trimStartSec;
	const speedSegments = usedSpeedSegments(item);
	return {
		clipId: item.clipId,
		path,
		...(item.isImage && { isImage: true }),
		trimStartSec,
		trimEndSec: trimStartSec + usedSourceSeconds(item),
		offsetSec: item.startSec,
		speedFactor: usableSpeed(item.speedFactor),
		...(speedSegments.length && { speedSegments }),
		audioVolume: item.audioVolume,
	};
}
