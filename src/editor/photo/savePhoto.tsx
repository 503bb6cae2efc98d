import { processUi } from "../../app/processUi.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { saveResultToDevice } from "../../media/gallery/saveResultToDevice.ts";
import {
	canShareMedia,
	shareMediaFile,
} from "../../media/gallery/shareMediaFile.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { Button } from "../../ui/components/Button.tsx";
import { MediaView } from "../../ui/media/MediaView.tsx";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import styles from "./savePhoto.module.css";
import type { PhotoSession } from "./session/photoSession.ts";

/** Works the photo out as a file, and offers to save and share it. */
export async function savePhoto(session: PhotoSession): Promise<void> {
	const saved = await processUi(async () => ({
		path: await session.exportPhoto(),
		small: await session.smallCopy(),
	}));
	if (saved) await showSheet<void>(<FinishedPhoto {...saved} />);
}

function FinishedPhoto({ path, small }: { path: string; small?: string }) {
	return (
		<div className={styles.sheet}>
			<h2>{appStrings.photoReady}</h2>
			<MediaView path={small ?? path} fit="contain" className={styles.photo} />
			<div className={styles.buttons}>
				<Button
					size="large"
					icon="download"
					onClick={() => {
						logAnalyticsEvent("appbar_dl_tap", { type: "edit" });
						void saveResultToDevice("edit", path);
					}}
				>
					{appStrings.save}
				</Button>
				{canShareMedia(path) && (
					<Button
						kind="tonal"
						tone="neutral"
						size="large"
						icon="share"
						onClick={() => {
							logAnalyticsEvent("appbar_share_tap", { type: "edit" });
							void shareMediaFile(path);
						}}
					>
						{appStrings.share}
					</Button>
				)}
			</div>
		</div>
	);
}
