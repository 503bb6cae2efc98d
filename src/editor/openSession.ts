/*
 * Waits for the engine's gate before asking for the active engine, and fails with a message for
 * the user when there is none.
 */
import { startGates } from "../app/start/startGates.ts";
import { UserMessageError } from "../app/uiErrors.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { activeCompositorEngine } from "../native/compositorEngine.ts";
import { EditorSession } from "./session/editorSession.ts";

/** Opens a project on the app's engine, which may still be starting. */
export async function openSession(
	projectFolder: string,
): Promise<EditorSession> {
	await startGates.engine.whenInitGateDone();
	// Asked before the gate is done, this could still find no engine.
	const engine = activeCompositorEngine();
	if (!engine) throw new UserMessageError(appStrings.somethingWentWrong);
	return EditorSession.open(projectFolder, engine);
}
