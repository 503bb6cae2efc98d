import {
	buildAssetIndex,
	shippedAssetsIn,
} from "../../backend/storage/assetIndex.ts";
import { namesPath } from "./catalogNames.ts";

/** What people choose from in nearly every film: its lists and small pictures, and the looks. */
export async function looksAndSounds(): Promise<string[]> {
	await buildAssetIndex();
	const files = [
		namesPath(),
		"packages/gui_editor/assets/filters/",
		"packages/gui_editor_video/assets/effects/",
		"packages/gui_editor_video/assets/video_transitions/",
		"packages/gui_editor_video/assets/music/",
		"packages/gui_editor_video/assets/audio_filters/",
		"packages/gui_editor/assets/effects/",
	].flatMap(shippedAssetsIn);
	// With its list, a panel opens.
	const isList = (path: string) => path.endsWith(".json");
	return [...files.filter(isList), ...files.filter((path) => !isList(path))];
}
