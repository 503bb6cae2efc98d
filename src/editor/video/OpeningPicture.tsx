import {
	listLocalFiles,
	localFileExists,
} from "../../platform/files/localFiles.ts";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { MediaView } from "../../ui/media/MediaView.tsx";
import { mediaKindOfPath } from "../../ui/media/mediaKind.ts";
import styles from "./OpeningPicture.module.css";
import { projectThumbnailPath } from "./session/projectThumbnail.ts";

/** The project's own picture, or the photo it is being made of, until the engine shows it. */
export function OpeningPicture({ projectFolder }: { projectFolder: string }) {
	const path = pictureOf(projectFolder);
	return (
		<div className={styles.opening}>
			{path && <MediaView path={path} fit="contain" />}
			<div className={styles.spinner}>
				<Spinner size={32} />
			</div>
		</div>
	);
}

function pictureOf(projectFolder: string): string | undefined {
	const thumbnail = projectThumbnailPath(projectFolder);
	if (localFileExists(thumbnail)) return thumbnail;
	// A video's first picture comes from the engine as fast as from a player.
	return listLocalFiles(projectFolder).find(
		(path) => path.includes("/source.") && mediaKindOfPath(path) === "image",
	);
}
