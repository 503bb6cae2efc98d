/*
 * Fills the place of a photo that is still opening with a spinner, the project's cover when that
 * file exists, and the image element that `firstPhotos` holds for the folder, which it takes over.
 */
import { useLayoutEffect, useRef } from "react";
import { MediaView } from "../../../media/view/MediaView.tsx";
import { localFileExists } from "../../../platform/files/localFiles.ts";
import { Spinner } from "../../../ui/components/Spinner.tsx";
import { firstPhotos } from "./firstPhoto.ts";
import styles from "./OpeningPhoto.module.css";

/** What there is to see of a photo until the engine shows it. */
export function OpeningPhoto({ projectFolder }: { projectFolder: string }) {
	const place = useRef<HTMLDivElement>(null);
	const cover = `${projectFolder}cover.jpg`;
	useLayoutEffect(() => {
		const photo = firstPhotos.get(projectFolder);
		if (!photo) return;
		place.current?.prepend(photo);
		// React doesn't know this element, so it has to be taken out by hand; its object URL would
		// otherwise keep the image data in memory.
		return () => {
			firstPhotos.delete(projectFolder);
			URL.revokeObjectURL(photo.src);
			photo.remove();
		};
	}, [projectFolder]);
	return (
		<div ref={place} className={styles.opening} data-opening>
			{localFileExists(cover) && <MediaView path={cover} fit="contain" />}
			<div className={styles.spinner}>
				<Spinner size={32} />
			</div>
		</div>
	);
}
