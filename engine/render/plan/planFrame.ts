import type { EngineProject } from "../../project/engineProject.ts";
import type { FramePlan } from "../framePlan.ts";
import { lastMoment, Moment } from "./moment.ts";
import { planMainTrack } from "./planMainTrack.ts";
import { planOverlays, textOf } from "./planOverlays.ts";
import { planPasses } from "./planPasses.ts";

/**
 * What the project shows at a time of its timeline. The last moment holds after the
 * project's end.
 */
export function planFrame(project: EngineProject, timeSec: number): FramePlan {
	const now = Math.max(0, Math.min(timeSec, project.durationSec - lastMoment));
	const moment = new Moment(project, now);
	return {
		canvas: project.canvas,
		...planMainTrack(moment),
		passes: planPasses(moment),
		overlays: planOverlays(moment),
		pictures: moment.pictures,
		soon: planAhead(moment),
	};
}

/** How many seconds ahead texts and shaders are made ready. */
const foresightSec = 1.5;

function planAhead(moment: Moment): FramePlan["soon"] {
	const { edl, tracks } = moment.project;
	const isSoon = (startSec: number) =>
		startSec > moment.now && startSec < moment.now + foresightSec;
	const next = tracks.filter((track) => isSoon(track.startSec));
	return {
		texts: next.flatMap((track) =>
			track.type === "text" ? (textOf(track, moment) ?? []) : [],
		),
		effects: next.flatMap((track) =>
			track.type === "dynamic" ? track.shaderSource : [],
		),
		transitions: edl.transitions
			.filter((join) => isSoon(edl.clips[join.toClipIndex]?.offsetSec ?? 0))
			.map((join) => join.shaderSource),
	};
}
