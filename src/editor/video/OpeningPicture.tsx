import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { MediaView } from "../../media/view/MediaView.tsx";
import { mediaKindOfPath } from "../../media/view/mediaKind.ts";
import {
	listLocalFiles,
	localFileExists,
} from "../../platform/files/localFiles.ts";
import { hasNotedChanges } from "../../project/history/notedChanges.ts";
import { projectStateFilePath } from "../../project/history/projectStateManager.ts";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { firstLooks } from "./firstLook.ts";
import styles from "./OpeningPicture.module.css";
import { projectThumbnail } from "./session/projectThumbnail.ts";

/** The project's own picture, or what it is being made of, until the engine shows it. */
export function OpeningPicture({ projectFolder }: { projectFolder: string }) {
	const [path, setPath] = useState<string>();
	useEffect(() => {
		void pictureOf(projectFolder).then(setPath);
	}, [projectFolder]);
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

async function pictureOf(projectFolder: string): Promise<string | undefined> {
	if (await hasNotedChanges(projectFolder)) return undefined;
	if (localFileExists(projectStateFilePath(projectFolder)))
		return projectThumbnail(projectFolder);
	return listLocalFiles(projectFolder).find(
		(path) => path.includes("/source.") && mediaKindOfPath(path) === "image",
	);
}
