import { logError } from "../../../platform/log/appLog.ts";
import { waveFile } from "../../../platform/recorder/waveFile.ts";
import {
	forgetNotedTake,
	framesIn,
	readNotedTake,
} from "../../../project/history/notedTake.ts";
import type { OpenProject } from "../film/openProject.ts";
import { addTake, shortestTakeSec } from "./addTake.ts";

/** Puts a take into the film that was being spoken when the browser ended, as an undo step. */
export async function restoreTake(session: OpenProject): Promise<void> {
	const { projectFolder } = session;
	try {
		const take = await readNotedTake(projectFolder);
		if (!take) return;
		const { label, samples, sampleRate, trimStartSec } = take;
		const heardSec = framesIn(samples) / sampleRate;
		const durationSec = heardSec - trimStartSec;
		// It may just have come into the film.
		const isThere = session.project.value.audioClips.some(
			(sound) => sound.label === label,
		);
		if (!isThere && durationSec >= shortestTakeSec) {
			const file = waveFile(samples, sampleRate);
			const whole = { file, durationSec: heardSec };
			await (await addTake(session, whole, take, durationSec)).synced;
		}
		await forgetNotedTake(projectFolder);
	} catch (error) {
		logError("A take that was being spoken is lost", error);
	}
}
