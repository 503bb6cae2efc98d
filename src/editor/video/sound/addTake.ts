import { writeLocalFile } from "../../../platform/files/localFiles.ts";
import type { Take } from "../../../platform/recorder/microphone.ts";
import type { TakePlace } from "../../../project/history/notedTake.ts";
import { newTimelineItem } from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";
import { withSound } from "./soundItem.ts";
import { soundFolder } from "./storeSound.ts";

/** Whoever stops so soon wanted none: the tap was for the countdown. */
export const shortestTakeSec = 0.5;

/** Puts a take where it was spoken, as an undo step. */
export async function addTake(
	session: OpenProject,
	{ file, durationSec: contentDurationSec }: Pick<Take, "file" | "durationSec">,
	{ label, startSec, trimStartSec }: TakePlace,
	durationSec: number,
): Promise<{ clipId: string; synced: Promise<void> }> {
	const path = soundFolder(session.projectFolder) + label;
	await writeLocalFile(path, file);
	const clipId = session.takeId("audio");
	const sound = newTimelineItem({
		...{ clipId, label, startSec, durationSec, trimStartSec },
		...{ fps: 0, contentDurationSec, audioFilePath: path },
	});
	const synced = session.edit(undefined, (project) =>
		withSound(project, sound),
	);
	return { clipId, synced };
}
