import { coverOf } from "./covers.ts";
import type { ProjectItem } from "./projectItem.ts";
import { clockText, projectLabel } from "./projectTexts.ts";

/** What a project's tile shows of it. */
export const tileOf = (project: ProjectItem) => ({
	label: projectLabel(project),
	/** Where the label is only a day. */
	clock: project.name ? undefined : clockText(project.edited),
	cover: coverOf(project),
	seconds: project.seconds,
});
