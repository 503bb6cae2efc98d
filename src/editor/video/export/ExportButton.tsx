/*
 * A small button that starts the export of the session's film, with a template on offer. It is
 * disabled while a tool is open.
 */
import { appStrings } from "../../../l10n/appStrings.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { useValue, useValueOf } from "../../../ui/useNotifier.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { exportFilm } from "./exportFilm.tsx";

export function ExportButton() {
	const session = useEditorSession();
	const isToolOpen = useValue(session.toolbox.open) !== undefined;
	// Only videoClips count: overlays alone do not enable the button.
	const isEmpty = useValueOf(
		session.project,
		({ videoClips }) => !videoClips.length,
	);
	return (
		<Button
			size="small"
			disabled={isToolOpen || isEmpty}
			onClick={() => exportFilm(session, { offersTemplate: true })}
		>
			{appStrings.exportLabel}
		</Button>
	);
}
