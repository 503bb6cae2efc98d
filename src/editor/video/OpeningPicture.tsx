import { useEffect, useState } from "react";
import { mediaKindOfPath } from "../../media/view/mediaKind.ts";
import {
	listLocalFiles,
	localFileExists,
} from "../../platform/files/localFiles.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { hasNotedChanges } from "../../project/history/notedChanges.ts";
import { projectStateFilePath } from "../../project/history/projectStateManager.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { OpeningView } from "../OpeningView.tsx";
import { projectThumbnail } from "./film/projectThumbnail.ts";
import styles from "./OpeningPicture.module.css";
import { projectInMaking } from "./session/createVideoProject.ts";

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
			progress={<StoredFiles projectFolder={projectFolder} />}
		/>
	);
}

/** Hundreds of picked files take a while. */
function StoredFiles({ projectFolder }: { projectFolder: string }) {
	const [making] = useState(() => projectInMaking(projectFolder));
	const stored = useValue(making?.stored ?? none);
	if (!making || making.picked < 2) return null;
	return (
		<p className={styles.stored}>
			<bdi>
				{stored} / {making.picked}
			</bdi>
		</p>
	);
}

const none = new ValueNotifier(0);

async function pictureOf(projectFolder: string): Promise<string | undefined> {
	if (await hasNotedChanges(projectFolder)) return undefined;
	if (localFileExists(projectStateFilePath(projectFolder)))
		return projectThumbnail(projectFolder);
	return listLocalFiles(projectFolder).find(
		(path) => path.includes("/source.") && mediaKindOfPath(path) === "image",
	);
}
