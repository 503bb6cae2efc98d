/*
 * Runs noise removal on a clip as a version job: `makeVersion` supplies the paths and puts the
 * result into the project, while a version maker of its own does the work.
 */
import { appStrings } from "../../../../l10n/appStrings.ts";
import { startVersionMaker } from "../../../../native/versionMaker.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import type { PendingJob } from "../pendingJobs.ts";
import { makeVersion } from "./makeVersion.ts";

/** Takes wind, hum and hiss out of a clip's sound. */
export const deNoiseAudio = (
	session: EditorSession,
	{ clipIds }: Omit<PendingJob, "tool">,
): Promise<unknown> =>
	makeVersion(session, {
		clipIds,
		again: {},
		tool: "deNoise",
		title: appStrings.denoise,
		keepsPictures: true,
		make: async ({ from, to }, { signal, onProgress }) => {
			const maker = startVersionMaker();
			signal.addEventListener("abort", () => maker.end());
			try {
				// False means there was no sound; throwing makes `makeVersion` delete the new
				// folder.
				if (!(await maker.calls.deNoise(from, to, onProgress)))
					throw new UserMessageError(appStrings.clipHasNoSound);
			} finally {
				maker.end();
			}
		},
	});
