import type { TrackName } from "../../project/projectDocument.ts";

/** Where the items of a track are chosen from. */
export const trackCatalogs = {
	audioClips: "packages/gui_editor_video/assets/music/config.json",
	effectClips: "packages/gui_editor_video/assets/effects/config.json",
	filterClips: "packages/gui_editor/assets/filters/config.json",
} as const satisfies Partial<Record<TrackName, string>>;
