import { useLayoutEffect, useRef } from "react";
import {
	listLocalFiles,
	localFileExists,
} from "../../platform/files/localFiles.ts";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { MediaView } from "../../ui/media/MediaView.tsx";
import { mediaKindOfPath } from "../../ui/media/mediaKind.ts";
import { firstLooks } from "./firstLook.ts";
import styles from "./OpeningPicture.module.css";
import { projectThumbnailPath } from "./session/projectThumbnail.ts";

/** The project's own picture, or what it is being made of, until the engine shows it. */
export function OpeningPicture({ projectFolder }: { projectFolder: string }) {
	const path = pictureOf(projectFolder);
	const place = useRef<HTMLDivElement>(null);
	useLayoutEffect(() => {
		const look = firstLooks.get(projectFolder);
		if (!look) return;
		place.current?.prepend(look.element);
		return () => {
			firstLooks.delete(projectFolder);
			look.end();
		};
	}, [projectFolder]);
	return (
		<div ref={place} className={styles.opening}>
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
	return listLocalFiles(projectFolder).find(
		(path) => path.includes("/source.") && mediaKindOfPath(path) === "image",
	);
}
