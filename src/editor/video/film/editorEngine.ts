import type { CompositorController } from "../../../native/compositorController.ts";
import type { MediaProbe } from "../media/clipMedia.ts";
import type { SyncedEngine } from "../sync/engineSync.ts";
import type { PlayingEngine } from "./playback.ts";

/** What the editor needs of the media engine. */
export type EditorEngine = SyncedEngine &
	PlayingEngine &
	MediaProbe &
	Pick<
		CompositorController,
		| "initialize"
		| "closeCompositorSession"
		| "compositorSetPreviewSize"
		| "pictureAt"
		| "saveFilm"
		| "compositorIsolateClip"
		| "compositorStyleIsolatedClip"
		| "compositorRestoreComposite"
		| "startCompositorExport"
		| "cancelCompositorExport"
		| "exportProgress"
		| "positionAtSec"
	>;
