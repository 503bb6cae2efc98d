import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { saveResultToDevice } from "../save/saveResultToDevice.ts";
import { canShareMedia, shareMediaFile } from "../save/shareMediaFile.ts";
import styles from "./ProjectActionBar.module.css";
import type { PanelItem } from "./ProjectsPanel.tsx";
import {
	askForProjectName,
	askToDeleteFilm,
	askToDeleteProject,
	openFilm,
	openProject,
} from "./projectActions.tsx";

interface ProjectActionBarProps {
	item: PanelItem | undefined;
	/** Gets what opens the item in the editor. */
	onOpen: (open: () => void) => void;
}

/** What can be done with the selected item. */
export function ProjectActionBar({ item, onOpen }: ProjectActionBarProps) {
	const { project, film } = item ?? {};
	const result = film?.path ?? project?.film;
	return (
		<div className={styles.bar}>
			<IconButton
				icon="deleteItem"
				label={appStrings.deleteLabel}
				kind="tonal"
				size={20}
				className={styles.delete}
				disabled={!item}
				onClick={() => {
					if (project) askToDeleteProject(project);
					if (film) askToDeleteFilm(film.path);
				}}
			/>
			<IconButton
				icon="rename"
				label={appStrings.rename}
				kind="tonal"
				size={20}
				disabled={!project}
				onClick={() => project && askForProjectName(project)}
			/>
			<IconButton
				icon="save"
				label={appStrings.save}
				kind="tonal"
				size={20}
				disabled={!result}
				onClick={() => result && saveResultToDevice("videoEdit", result)}
			/>
			{canShareMedia() && (
				<IconButton
					icon="shareButton"
					label={appStrings.share}
					kind="tonal"
					size={20}
					disabled={!result}
					onClick={() => result && shareMediaFile(result)}
				/>
			)}
			<Button
				icon="edit"
				disabled={!item}
				onClick={() => {
					if (project) onOpen(() => openProject(project));
					if (film) onOpen(() => openFilm(film.path));
				}}
			>
				{appStrings.edit}
			</Button>
		</div>
	);
}
