/*
 * Shows the end of a server job as a banner whose picture leads to the result, with a second
 * button to the project where the tool has a kind and no open editor holds the result. The picture
 * is the result's own file if it exists locally; otherwise the cover is made after the first
 * render and put in when ready.
 */
import { useEffect, useState } from "react";
import { coverOf, makeCover } from "../../home/projects/covers.ts";
import { readProjectItem } from "../../home/projects/projectItem.ts";
import type { JobEnd } from "../../jobs/jobEnds.ts";
import { resultToolKindOf } from "../../jobs/resultToolKind.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { projectFolderOf } from "../../project/folders/currentProjectFolder.ts";
import { dismissOverlayPanel } from "../../ui/overlay/overlayPanel.ts";
import { NewsBanner } from "../notices/NewsBanner.tsx";
import { isInSight, lookAtResult, showProjectOf } from "./lookAtResult.ts";

/** Tells that the server has done what the user asked for, and leads to it. */
export function JobBanner({ featureName, path, isAlone }: JobEnd) {
	const kind = resultToolKindOf(featureName);
	const picture = usePictureOf(path);
	return (
		<NewsBanner
			news={isAlone ? appStrings.resultKeptApart : appStrings.requestDone}
			picture={picture}
			label={appStrings.checkOutResult}
			onOpen={() => void lookAtResult(path, kind)}
		>
			{kind && !isInSight(path) && (
				<button
					type="button"
					onClick={() => {
						// NewsBanner dismisses the panel for its own picture and close buttons but
						// not for its children, so this button does it itself.
						dismissOverlayPanel();
						void showProjectOf(path, kind);
					}}
				>
					{appStrings.showProject}
				</button>
			)}
		</NewsBanner>
	);
}

/** The result, or the project's cover where that shows it. */
function usePictureOf(path: string): string | undefined {
	const [picture, setPicture] = useState(
		localFileExists(path) ? path : undefined,
	);
	useEffect(() => {
		// The effect depends on picture and runs again once the cover is set; this ends it there.
		if (picture) return;
		const find = async () => {
			const project = await readProjectItem(projectFolderOf(path) ?? "");
			if (!project) return;
			await makeCover(project);
			setPicture(coverOf(project));
		};
		// A failure costs no more than the picture: the banner keeps its words and buttons.
		find().catch((error) => logWarning(`No picture of ${path}`, error));
	}, [path, picture]);
	return picture;
}
