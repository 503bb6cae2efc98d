/*
 * Offers the actions for the selected item, which is a project or a saved file, and leaves the
 * work to the functions for each kind. An action that doesn't apply gets no handler, and `Action`
 * turns that into a disabled button, so the bar keeps its shape. Whatever opens the editor is
 * passed to `onOpen` as a function and not run here.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { canShareMedia } from "../../media/gallery/shareMediaFile.ts";
import { Button } from "../../ui/components/Button.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import type { IconName } from "../../ui/icons/drawings.ts";
import { iconLabelOf } from "../../ui/icons/iconLabels.ts";
import { canHandOut, handOut, isFilm } from "./handOut.tsx";
import styles from "./ProjectActionBar.module.css";
import type { PanelItem } from "./panelItems.ts";
import {
	askForProjectName,
	askToDeleteProject,
	askToDeleteSaved,
	openProject,
	openSaved,
} from "./projectActions.tsx";

interface ProjectActionBarProps {
	item: PanelItem | undefined;
	/** Gets what opens the item in the editor. */
	onOpen: (open: () => void) => void;
}

/** What can be done with the selected item. */
export function ProjectActionBar({ item, onOpen }: ProjectActionBarProps) {
	const { project, saved } = item ?? {};
	// Undefined without an item, otherwise whether it can be handed out; just true enables Save
	// and Share.
	const isReady = item && canHandOut(item);
	// Sharing is asked about by kind of file, through a sample name. Without an item the film's
	// name decides whether the button is there.
	const sample = item && !isFilm(item) ? "photo.jpg" : "film.mp4";
	const remove = () => {
		if (project) askToDeleteProject(project);
		if (saved) askToDeleteSaved(saved.path);
	};
	const edit = () => {
		if (project) onOpen(() => openProject(project));
		if (saved) onOpen(() => openSaved(saved));
	};
	return (
		<div className={styles.bar}>
			<Action icon="deleteItem" onClick={item && remove} />
			<Action
				icon="rename"
				onClick={project && (() => askForProjectName(project))}
			/>
			<Action
				icon="save"
				onClick={isReady && (() => handOut(item, "save", onOpen))}
			/>
			{canShareMedia(sample) && (
				<Action
					icon="share"
					onClick={isReady && (() => handOut(item, "share", onOpen))}
				/>
			)}
			<Button icon="edit" disabled={!item} onClick={edit}>
				{appStrings.edit}
			</Button>
		</div>
	);
}

interface ActionProps {
	icon: IconName;
	/** Nothing while there is nothing to act on. */
	onClick: (() => void) | false | undefined;
}

/**
 * The handler alone decides whether the button works, so the two can't disagree; false becomes
 * undefined on the way.
 */
function Action({ icon, onClick }: ActionProps) {
	return (
		<IconButton
			icon={icon}
			label={iconLabelOf(icon)}
			kind="tonal"
			size={20}
			disabled={!onClick}
			onClick={onClick || undefined}
		/>
	);
}
