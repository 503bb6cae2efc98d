/*
 * Draws the undo and redo buttons of the editor. It subscribes to whatever can change the answer,
 * then asks `canUndo` and `canRedo` while rendering.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { canRedo, canUndo, redo, undo } from "./playAndUndo.ts";
import { useEditorSession } from "./useEditorSession.ts";

/** One step back or forward: of the film, or within the open tool. */
export function StepButtons() {
	const session = useEditorSession();
	const { toolbox, playback } = session;
	const steps = useValue(toolbox.steps) ?? session;
	// The results of these four calls are dropped: they are here to render again, so that
	// `disabled` is worked out anew.
	useValue(steps.canUndo);
	useValue(steps.canRedo);
	useValue(toolbox.open);
	useValue(playback.isPlaying);
	return (
		<>
			<IconButton
				icon="back"
				label={appStrings.undo}
				size={22}
				disabled={!canUndo(session)}
				onClick={() => undo(session)}
			/>
			<IconButton
				icon="forward"
				label={appStrings.redo}
				size={22}
				disabled={!canRedo(session)}
				onClick={() => redo(session)}
			/>
		</>
	);
}
