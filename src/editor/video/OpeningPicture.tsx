import { useEffect, useState } from "react";
import { mediaKindOfPath } from "../../media/view/mediaKind.ts";
import {
	listLocalFiles,
	localFileExists,
} from "../../platform/files/localFiles.ts";
import { hasNotedChanges } from "../../project/history/notedChanges.ts";
import { projectStateFilePath } from "../../project/history/projectStateManager.ts";
import { OpeningView } from "../OpeningView.tsx";
import { projectThumbnail } from "./film/projectThumbnail.ts";
import styles from "./OpeningPicture.module.css";

/** The project's own picture, or what it is being made of, until the engine shows it. */
export function OpeningPicture({ projectFolder }: { projectFolder: string }) {
	const [path, setPath] = useState<string>();
	useEffect(() => {
		void pictureOf(projectFolder).then(setPath);
	}, [projectFolder]);
	return (
		<OpeningView
			projectFolder={projectFolder}
			picture={path}
			className={styles.opening}
		/>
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
