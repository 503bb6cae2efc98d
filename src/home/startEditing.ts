import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { editPickedMedia } from "./picker/editPickedMedia.ts";

/** Lets the user choose videos and photos and opens them in the editor. Call it straight from a tap. */
export function startEditing(): void {
	logAnalyticsEvent("home_editor_tap");
	void editPickedMedia();
}
