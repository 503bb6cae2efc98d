import { appStrings } from "../../l10n/appStrings.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { useCovers } from "../projects/covers.ts";
import { ProjectTile } from "../projects/ProjectTile.tsx";
import type { ProjectItem } from "../projects/projectItem.ts";
import { tileOf } from "../projects/tileOf.ts";
import styles from "./selectStyleProject.module.css";

/** The folder of the project that the user selects. Who wants a new one is led on by their tap. */
export const selectStyleProject = (
	projects: readonly ProjectItem[],
	onNew: () => void,
): Promise<string | undefined> =>
	showSheet<string>(<StyleProjects projects={projects} onNew={onNew} />, {
		label: appStrings.selectProject,
	});

interface StyleProjectsProps {
	projects: readonly ProjectItem[];
	onNew: () => void;
}

function StyleProjects({ projects, onNew }: StyleProjectsProps) {
	const { close } = useLayer<string>();
	useCovers(projects);
	return (
		<>
			<h2 className={styles.title}>{appStrings.selectProject}</h2>
			<div className={styles.projects}>
				<button
					type="button"
					className={styles.add}
					onClick={() => {
						onNew();
						close();
					}}
				>
					<span>
						<Icon name="add" size={28} />
					</span>
					{appStrings.gallery}
				</button>
				{projects.map((project) => (
					<ProjectTile
						key={project.folder}
						{...tileOf(project)}
						onClick={() => close(project.folder)}
					/>
				))}
			</div>
		</>
	);
}
