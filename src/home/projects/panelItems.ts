import type { ProjectItem } from "./projectItem.ts";
import { dayText, projectLabel } from "./projectTexts.ts";
import type { SavedFilm } from "./savedFilms.ts";

interface Listed {
	id: string;
	/** Milliseconds since 1970, of the last change. */
	time: number;
	label: string;
	cover: string | undefined;
	seconds: number | undefined;
}

/** What the panel lists: a project, or a film that was saved from one. */
export type PanelItem = Listed &
	(
		| { project: ProjectItem; film?: undefined }
		| { film: SavedFilm; project?: undefined }
	);

/** Newest first. */
export function panelItems(
	projects: readonly ProjectItem[],
	films: readonly SavedFilm[],
): PanelItem[] {
	return [
		...projects.map((project) => ({
			id: project.folder,
			time: project.edited,
			label: projectLabel(project),
			cover: project.preview,
			seconds: project.seconds,
			project,
		})),
		...films.map((film) => ({
			id: film.path,
			time: film.saved,
			label: film.name ?? dayText(film.saved),
			cover: film.cover ?? film.path,
			seconds: film.seconds,
			film,
		})),
	].sort((a, b) => b.time - a.time);
}
