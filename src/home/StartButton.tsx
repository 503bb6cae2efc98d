import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import { editPickedMedia } from "./picker/editPickedMedia.ts";
import styles from "./StartButton.module.css";

/** The way into the editor, as large as it is important. */
export function StartButton() {
	return (
		<button type="button" className={styles.button} onClick={startEditing}>
			<span className={styles.icon}>
				<Icon name="add" size={26} />
			</span>
			<span className={styles.texts}>
				<span className={styles.title}>{appStrings.startEditing}</span>
				<span className={styles.hint}>{appStrings.startEditingHint}</span>
			</span>
		</button>
	);
}

function startEditing(): void {
	logAnalyticsEvent("home_editor_tap");
	void editPickedMedia();
}
