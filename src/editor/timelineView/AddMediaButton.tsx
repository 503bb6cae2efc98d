/*
 * Offers a button that picks videos and photos and hands them to the session within processUi.
 * During playback the button stays mounted, and just the data-hidden attribute of its wrapper
 * changes. Picking nothing ends the click before processUi is entered.
 */
import { processUi } from "../../app/processUi.ts";
import { pickMedia } from "../../home/picker/pickMedia.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./Timeline.module.css";

/** Adds videos and photos at the end; out of the way while the project plays. */
export function AddMediaButton() {
	const session = useEditorSession();
	const isPlaying = useValue(session.playback.isPlaying);
	return (
		<span className={styles.add} data-hidden={isPlaying}>
			<IconButton
				icon="add"
				label={appStrings.add}
				onClick={async () => {
					const picked = await pickMedia("video/*,image/*", { several: true });
					if (!picked.length) return;
					await processUi(async () => {
						// The session may call back while it adds; the toast waits until it is
						// done, so three calls give one message with count 3.
						let count = 0;
						await session.addMainClips(picked, () => count++);
						if (count)
							void showErrorToast(appStrings.pickedFilesLeftOut({ count }));
					});
				}}
			/>
		</span>
	);
}
