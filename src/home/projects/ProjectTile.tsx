import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { MediaView } from "../../ui/media/MediaView.tsx";
import styles from "./ProjectTile.module.css";
import { openProject } from "./projectActions.tsx";
import type { ProjectItem } from "./projectItem.ts";
import { projectLabel, whenText } from "./projectTexts.ts";
import { showProjectActions } from "./showProjectActions.tsx";

/** A project: a tap opens it, its button shows what else can be done with it. */
export function ProjectTile({ project }: { project: ProjectItem }) {
	const label = projectLabel(project);
	return (
		<article className={styles.tile}>
			<button
				type="button"
				className={styles.open}
				onClick={() => openProject(project)}
			>
				<span className={styles.picture}>
					{project.preview ? (
						<MediaView path={project.preview} video={{ paused: true }} />
					) : (
						<Icon name="film" size={32} />
					)}
				</span>
				<span className={styles.name}>{label}</span>
				<time
					className={styles.when}
					dateTime={new Date(project.edited).toISOString()}
				>
					{whenText(project.edited)}
				</time>
			</button>
			<span className={styles.more}>
				<IconButton
					icon="more"
					label={`${appStrings.more}: ${label}`}
					size={20}
					onClick={() => showProjectActions(project)}
				/>
			</span>
		</article>
	);
}
