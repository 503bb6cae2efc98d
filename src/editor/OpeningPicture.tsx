import { localFileExists } from "../platform/files/localFiles.ts";
import { Spinner } from "../ui/components/Spinner.tsx";
import { MediaView } from "../ui/media/MediaView.tsx";
import styles from "./OpeningPicture.module.css";
import { projectThumbnailPath } from "./session/projectThumbnail.ts";

/** The project's own picture, until the engine shows it. */
export function OpeningPicture({ projectFolder }: { projectFolder: string }) {
	const path = projectThumbnailPath(projectFolder);
	return (
		<div className={styles.opening}>
			{localFileExists(path) && <MediaView path={path} fit="contain" />}
			<div className={styles.spinner}>
				<Spinner size={32} />
			</div>
		</div>
	);
}
