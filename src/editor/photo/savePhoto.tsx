import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { SaveAndShare } from "../SaveAndShare.tsx";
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
				<SaveAndShare type="edit" path={path} />
			</div>
		</div>
	);
}
