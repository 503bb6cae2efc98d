import { appStrings } from "../../l10n/appStrings.ts";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import { videoPool } from "../../native/videoPool.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { startGates } from "../../platform/startGates.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { EditorSession } from "./session/editorSession.ts";

/** The project that the engine shows, for screens over its editor; it may be closed by now. */
export const shownSession = new ValueNotifier<EditorSession | undefined>(
	undefined,
);

/** Opens a project on the app's engine, which may still be starting. */
export async function openSession(
	projectFolder: string,
): Promise<EditorSession> {
	// The engine needs the phone's decoders now.
	videoPool.empty();
	await startGates.engine.whenInitGateDone();
	const engine = activeCompositorEngine();
	if (!engine) throw new UserMessageError(appStrings.somethingWentWrong);
	const session = await EditorSession.open(projectFolder, engine);
	shownSession.value = session;
	// Texts and looks that couldn't be fetched come with the network.
	const showMissing = () => void session.sync.scheduleTimelineSync();
	addEventListener("online", showMissing, { signal: session.closed });
	return session;
}
