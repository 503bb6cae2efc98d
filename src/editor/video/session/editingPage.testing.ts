import { loadLocalFiles } from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import { RecordingEngine } from "../film/recordingEngine.testing.ts";
import { EditorSession } from "./editorSession.ts";

/** What the page that opened this one in a frame gives and hears. */
export interface EditingPageHost {
	projectFolder: string;
	/** After each edit, and when that was. */
	states: { state: ProjectState; at: number }[];
	failed(error: unknown): void;
}

/** Edits a project without a pause until its page is closed. */
async function editUntilClosed(host: EditingPageHost): Promise<void> {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const session = await EditorSession.open(
		host.projectFolder,
		new RecordingEngine(),
	);
	session.project.listen(() => {
		host.states.push({ state: session.project.value, at: Date.now() });
	});
	for (let step = 0; ; step++) {
		await session.playback.seek(session.durationSec / 2);
		await session.splitAtPlayhead();
		const last = session.project.value.videoClips.at(-1)?.clipId ?? "";
		if (step % 3 === 2) await session.undo();
		if (step % 4 === 3) await session.deleteTimelineItem(last);
	}
}

const host = (window.parent as unknown as { host: EditingPageHost }).host;
editUntilClosed(host).catch((error) => host.failed(error));
