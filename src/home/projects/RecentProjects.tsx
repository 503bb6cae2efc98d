import { useEffect, useRef } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { HomeSection } from "../HomeSection.tsx";
import { useAtRest } from "../useAtRest.ts";
import { useCovers } from "./covers.ts";
import { ProjectTile } from "./ProjectTile.tsx";
import { openProject } from "./projectActions.tsx";
import { projectItems } from "./projectItems.ts";
import styles from "./RecentProjects.module.css";
import { showProjects } from "./showProjects.tsx";
import { tileOf } from "./tileOf.ts";

const mostProjects = 8;

/** The projects that were edited last, in a row: a tap goes on with one. Nothing while there are none. */
export function RecentProjects() {
	const projects = useAtRest(useValue(projectItems()));
	const row = useRef<HTMLDivElement>(null);
	const latest = projects?.[0]?.folder;
	// biome-ignore lint/correctness/useExhaustiveDependencies: brings what was edited last into sight
	useEffect(() => {
		if (row.current) row.current.scrollLeft = 0;
	}, [latest]);
	const shown = projects?.slice(0, mostProjects) ?? [];
	useCovers(shown);
	if (!shown.length) return null;
	return (
		<HomeSection title={appStrings.projects} onSeeAll={() => showProjects()}>
			<div ref={row} className={styles.row}>
				{shown.map((project) => (
					<ProjectTile
						key={project.folder}
						{...tileOf(project)}
						onClick={() => openProject(project)}
					/>
				))}
			</div>
		</HomeSection>
	);
}
