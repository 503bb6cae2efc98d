import { appStrings } from "../../l10n/appStrings.ts";
import { ListRow } from "../../ui/components/ListRow.tsx";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import { saveResultToDevice } from "../save/saveResultToDevice.ts";
import { canShareMedia, shareMediaFile } from "../save/shareMediaFile.ts";
import { askForProjectName, askToDeleteProject } from "./projectActions.tsx";
import type { ProjectItem } from "./projectItem.ts";
import { projectLabel } from "./projectTexts.ts";
import styles from "./showProjectActions.module.css";

type Action = () => Promise<unknown>;

/** What else can be done with a project than opening it. */
export async function showProjectActions(project: ProjectItem): Promise<void> {
	const { film } = project;
	const action = await showSheet<Action>((close) => (
		<div className={styles.actions}>
			<h2>{projectLabel(project)}</h2>
			{film && (
				<ListRow
					icon="save"
					title={appStrings.save}
					onClick={() => close(() => saveResultToDevice("videoEdit", film))}
				/>
			)}
			{film && canShareMedia() && (
				<ListRow
					icon="share"
					title={appStrings.share}
					onClick={() => close(() => shareMediaFile(film))}
				/>
			)}
			<ListRow
				icon="rename"
				title={appStrings.rename}
				onClick={() => close(() => askForProjectName(project))}
			/>
			<ListRow
				icon="deleteItem"
				title={appStrings.deleteLabel}
				danger
				onClick={() => close(() => askToDeleteProject(project))}
			/>
		</div>
	));
	await action?.();
}
