import { useEffect, useRef, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { FilmPreview } from "./FilmPreview.tsx";
import { ProjectActionBar } from "./ProjectActionBar.tsx";
import styles from "./ProjectsPanel.module.css";
import { ProjectTile } from "./ProjectTile.tsx";
import type { ProjectItem } from "./projectItem.ts";
import { projectItems } from "./projectItems.ts";
import { dayText, projectLabel, whenText } from "./projectTexts.ts";
import { type SavedFilm, useSavedFilms } from "./savedFilms.ts";

/** What the panel lists: a project, or a film that was saved from one. */
export type PanelItem =
	| { id: string; time: number; project: ProjectItem; film?: undefined }
	| { id: string; time: number; film: SavedFilm; project?: undefined };

interface ProjectsPanelProps {
	/** Gets what opens the chosen item in the editor. */
	onOpen: (open: () => void) => void;
}

/** Projects and saved films, newest first: a tap selects one, the bar below acts on it. */
export function ProjectsPanel({ onOpen }: ProjectsPanelProps) {
	const projects = useValue(projectItems());
	const items = panelItems(projects ?? [], useSavedFilms());
	const [selectedId, select] = useState<string>();
	const selected = items.find(({ id }) => id === selectedId);
	const grid = useRef<HTMLDivElement>(null);

	useEffect(() => {
		if (!selectedId) return;
		grid.current
			?.querySelector("[aria-pressed=true]")
			?.scrollIntoView({ block: "nearest", behavior: "smooth" });
	}, [selectedId]);

	return (
		<div className={styles.panel}>
			<h2>{appStrings.projects}</h2>
			{!projects && (
				<div className={styles.loading}>
					<Spinner />
				</div>
			)}
			{projects && !items.length && (
				<EmptyState
					icon="folder"
					title={appStrings.noProjectsYet}
					text={appStrings.noProjectsYetHint}
				/>
			)}
			{projects && items.length > 0 && (
				<>
					<div className={styles.content}>
						<div ref={grid} className={styles.grid}>
							{items.map(({ id, time, project, film }) => (
								<ProjectTile
									key={id}
									preview={project ? project.preview : film.path}
									label={project ? projectLabel(project) : dayText(film.saved)}
									hint={whenText(time)}
									isFilm={!project}
									selected={id === selectedId}
									onClick={() => select(id === selectedId ? undefined : id)}
								/>
							))}
						</div>
						<FilmPreview path={selected?.film?.path} />
					</div>
					<ProjectActionBar item={selected} onOpen={onOpen} />
				</>
			)}
		</div>
	);
}

function panelItems(
	projects: readonly ProjectItem[],
	films: readonly SavedFilm[],
): PanelItem[] {
	return [
		...projects.map((project) => ({
			id: project.folder,
			time: project.edited,
			project,
		})),
		...films.map((film) => ({ id: film.path, time: film.saved, film })),
	].sort((a, b) => b.time - a.time);
}
