import { appStrings } from "../../../l10n/appStrings.ts";
import { showScreen, showSheet } from "../../../ui/overlay/dialogs.ts";
import { showTwoActionDialog } from "../../../ui/overlay/questions.tsx";
import { processUi } from "../../../ui/process/processUi.ts";
import type { EditorSession } from "../session/editorSession.ts";
import {
	type ExportSettings,
	exportResolutions,
} from "../session/exportSettings.ts";
import { ExportScreen } from "./ExportScreen.tsx";
import { ExportSettingsSheet } from "./ExportSettingsSheet.tsx";
import {
	canvasOf,
	isResolutionOffered,
	suggestedSettings,
} from "./exportChoices.ts";
import { ExportRun } from "./exportRun.ts";
import { settleQuality, withinHabit } from "./paidResolutions.ts";
import { workIsDone } from "./UnfinishedWork.tsx";

interface ExportOptions {
	/** Begins at once, with what the sheet would propose; it only opens after a failure. */
	asSuggested?: boolean;
	/** The film is the user's own work, which others may fill with their pictures. */
	offersTemplate?: boolean;
}

/** Asks for the settings, saves the film, and offers it; after a failure it asks again. */
export async function exportFilm(
	session: EditorSession,
	{ asSuggested = false, offersTemplate = false }: ExportOptions = {},
): Promise<void> {
	void session.playback.pause();
	if (!(await workIsDone(session)) || !(await canBeWhole(session))) return;
	const ask = (settings?: ExportSettings) =>
		showSheet<ExportSettings>(
			<ExportSettingsSheet
				session={session}
				settings={settings}
				offersTemplate={offersTemplate}
			/>,
		);
	let settings = await (asSuggested ? usualSettings(session) : ask());
	while (settings) {
		const run = new ExportRun(session, settings);
		const triesAgain = await showScreen<boolean>(
			<ExportScreen run={run} offersTemplate={offersTemplate} />,
		);
		run.cancel();
		settings = triesAgain ? await ask(settings) : undefined;
	}
}

/** Nothing when the user changes their mind about what only Pro has. */
async function usualSettings({
	project,
}: EditorSession): Promise<ExportSettings | undefined> {
	const settings = withinHabit(suggestedSettings(project.value));
	const offered = (
		Object.keys(exportResolutions) as ExportSettings["resolution"][]
	).filter((each) => isResolutionOffered(each, canvasOf(project.value)));
	return processUi(() => settleQuality(settings, offered));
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
