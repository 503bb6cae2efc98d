import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { SaveAndShare } from "../SaveAndShare.tsx";
import styles from "./FinishedPhoto.module.css";

interface FinishedPhotoProps {
	path: string;
	/** A small picture of it, where its own takes much memory to be shown. */
	small?: string;
}

/** A photo that is ready for others, to be saved and shared. */
export function FinishedPhoto({ path, small }: FinishedPhotoProps) {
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
