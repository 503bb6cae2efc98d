import { appStrings } from "../../../l10n/appStrings.ts";
import { showSheet } from "../../../ui/overlay/dialogs.ts";
import { layers } from "../../../ui/overlay/layerStack.ts";
import { showTwoActionDialog } from "../../../ui/overlay/questions.tsx";
import { processUi } from "../../../ui/process/processUi.ts";
import type { EditorSession } from "../session/editorSession.ts";
import type { ExportSettings } from "../session/exportSettings.ts";
import { ExportScreen } from "./ExportScreen.tsx";
import { ExportSettingsSheet } from "./ExportSettingsSheet.tsx";
import { ExportRun } from "./exportRun.ts";

/** Asks for the settings, saves the film, and offers it; after a failure it asks again. */
export async function exportFilm(session: EditorSession): Promise<void> {
	void session.playback.pause();
	if (!(await canBeWhole(session))) return;
	let settings: ExportSettings | undefined;
	let triesAgain: boolean | undefined;
	do {
		settings = await showSheet<ExportSettings>(
			<ExportSettingsSheet session={session} settings={settings} />,
		);
		if (!settings) return;
		const run = new ExportRun(session, settings);
		triesAgain = await layers.show<boolean>({
			kind: "screen",
			content: <ExportScreen run={run} />,
		}).closed;
		run.cancel();
	} while (triesAgain);
}

/** Whether all texts and looks are at hand; names those that aren't until they are. */
async function canBeWhole({ sync }: EditorSession): Promise<boolean> {
	for (;;) {
		const unreadable = await processUi(() => sync.findUnreadable());
		if (!unreadable) return false;
		if (!unreadable.length) return true;
		const names = unreadable.map((name) => `“${name}”`).join(", ");
		const triesAgain = await showTwoActionDialog({
			title: appStrings.looksMissingTitle,
			message: appStrings.looksMissing({ names }),
			confirmLabel: appStrings.retry,
		});
		if (!triesAgain) return false;
	}
}
