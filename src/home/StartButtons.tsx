import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import { editPickedMedia } from "./picker/editPickedMedia.ts";
import { editPickedPhoto } from "./picker/editPickedPhoto.ts";
import styles from "./StartButton.module.css";
import { StartButton } from "./StartButton.tsx";

/** The quick ways: into the editors, and to what only needs a film of one's own. */
export function StartButtons() {
	return (
		<div className={styles.buttons}>
			<StartButton
				icon="add"
				title={appStrings.startEditing}
				hint={appStrings.startEditingHint}
				onClick={() => {
					logAnalyticsEvent("home_editor_tap");
					void editPickedMedia();
				}}
			/>
			<StartButton
				icon="editPhoto"
				title={appStrings.editPhoto}
				hint={appStrings.editPhotoHint}
				onClick={() => {
					logAnalyticsEvent("home_photo_tap");
					void editPickedPhoto();
				}}
			/>
			<StartButton
				icon="sparkles"
				title={appStrings.aiVideo}
				onClick={() => {
					logAnalyticsEvent("home_aivid_tap");
					void navigateToRoute("page_init_aivideofilter");
				}}
			/>
			<StartButton
				icon="templatesAppBar"
				title={appStrings.templates}
				onClick={() => {
					logAnalyticsEvent("home_tpl_tap");
					void navigateToRoute("page_browse_templates");
				}}
			/>
		</div>
	);
}
