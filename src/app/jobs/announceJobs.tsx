import { jobEnds, noteTold } from "../../jobs/jobEnds.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import { localFolderExists } from "../../platform/files/localFolders.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { projectFolderOf } from "../../project/folders/currentProjectFolder.ts";
import {
	overlayPanel,
	showOverlayPanel,
} from "../../ui/overlay/overlayPanel.ts";
import { JobBanner } from "./JobBanner.tsx";

/** Tells of each job that has ended, wherever in the app the user is, as soon as they look. */
export function announceJobs(): void {
	const tell = () => {
		const [end] = jobEnds.value;
		if (!end || document.hidden || overlayPanel.value) return;
		// The user has deleted it since. Closed photos have no picture of their last step.
		const project = /^projects\/\d+\//.exec(end.path)?.[0];
		if (project ? !localFolderExists(project) : !localFileExists(end.path))
			return noteTold(end);
		showOverlayPanel(<JobBanner {...end} />, {
			id: end.jobId,
			displayTime: 8000,
			offset: 56,
		});
		noteTold(end);
		noteTemplateTold(end.path).catch((error) =>
			logWarning("The template may be offered again", error),
		);
	};
	jobEnds.listen(tell);
	overlayPanel.listen(tell);
	document.addEventListener("visibilitychange", tell);
	tell();
}

/** Who has heard of it now is not offered it again at the next start. */
async function noteTemplateTold(path: string): Promise<void> {
	const folder = projectFolderOf(path);
	if (!folder || !localFileExists(`${folder}template_apply.json`)) return;
	const { noteToldOf } = await import("../../templates/apply/unseenFilms.ts");
	await noteToldOf(folder);
}
