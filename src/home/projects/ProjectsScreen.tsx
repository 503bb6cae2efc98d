/*
 * Lays out the user's projects as a grid and puts the saved films below it. The list comes from a
 * live value, so the screen renders again when that changes. SavedFilms reads its own list and
 * shows up whether or not there are projects.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { editPickedMedia } from "../picker/editPickedMedia.ts";
import styles from "./ProjectsScreen.module.css";
import { ProjectTile } from "./ProjectTile.tsx";
import { projectItems } from "./projectItems.ts";
import { SavedFilms } from "./SavedFilms.tsx";

/** All projects of the user, last edited first. */
export function ProjectsScreen() {
	// Undefined until the list is there, which differs from empty: only an empty list brings up
	// the hint with its button, so it doesn't flash while loading.
	const projects = useValue(projectItems());
	return (
		<AppScreenScaffold bar={<TopBar title={appStrings.projects} />}>
			{projects && !projects.length && (
				<EmptyState
					icon="folder"
					title={appStrings.noProjectsYet}
					text={appStrings.noProjectsYetHint}
					action={
						<Button icon="add" onClick={editPickedMedia}>
							{appStrings.startEditing}
						</Button>
					}
				/>
			)}
			<div className={styles.grid}>
				{projects?.map((project) => (
					<ProjectTile key={project.folder} project={project} />
				))}
			</div>
			<SavedFilms />
		</AppScreenScaffold>
	);
}
