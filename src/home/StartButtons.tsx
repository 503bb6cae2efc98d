import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { editPickedMedia } from "./picker/editPickedMedia.ts";
import { editPickedPhoto } from "./picker/editPickedPhoto.ts";
import styles from "./StartButton.module.css";
import { StartButton } from "./StartButton.tsx";

/** The ways into the editors. */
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
		</div>
	);
}
