import { appStrings } from "../../../l10n/appStrings.ts";
import type { EditorSession } from "../session/editorSession.ts";
import type { PendingJob } from "./pendingJobs.ts";
import { makeServerVersion } from "./serverVersion.ts";

/** Has the server draw a picture between every two of a clip. */
export const increaseFps = (
	session: EditorSession,
	job: Omit<PendingJob, "tool">,
): Promise<void> =>
	makeServerVersion(session, "/video/interpolate", {
		...job,
		tool: "fpsIncrease",
		title: appStrings.fps,
		keepsPictures: true,
	});
