import { appStrings } from "../../../l10n/appStrings.ts";
import { UserMessageError } from "../../../ui/process/uiErrors.ts";
import { isAtServer } from "./isAtServer.ts";
import { pendingJobs } from "./pendingJobs.ts";

/** Fails while other media are made for a clip, here or by the server, and tells the user so. */
export async function mustBeIdle(
	projectFolder: string,
	clipId: string,
): Promise<void> {
	const here = await pendingJobs(projectFolder);
	const isWorkedOn =
		isAtServer(projectFolder, clipId) ||
		here.some(({ clipIds }) => clipIds.includes(clipId));
	if (isWorkedOn) throw new UserMessageError(appStrings.clipIsWorkedOn);
}
