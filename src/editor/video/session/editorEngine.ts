import type { CompositorController } from "../../../native/compositorController.ts";
import type { SyncedEngine } from "../sync/engineSync.ts";
import type { MediaProbe } from "./clipMedia.ts";
import type { PlayingEngine } from "./playback.ts";
import type { PictureSource } from "./projectThumbnail.ts";

/** What the editor needs of the media engine. */
export type EditorEngine = SyncedEngine &
	PlayingEngine &
	MediaProbe &
	PictureSource &
	Pick<
		CompositorController,
		| "initialize"
		| "closeCompositorSession"
		| "compositorSetPreviewSize"
		| "compositorIsolateClip"
		| "compositorRestoreComposite"
		| "startCompositorExport"
		| "cancelCompositorExport"
		| "exportProgress"
		| "positionAtSec"
	>;
