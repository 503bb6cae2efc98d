import type { ProjectState } from "../../../project/projectDocument.ts";
import type { OpenProject } from "../film/openProject.ts";

/**
 * Lets the picture glide to a change that was just made, instead of jumping there.
 * `before`: the project with so much of the way left, from 1 to 0. Whatever is changed
 * meanwhile ends it: the project itself has arrived long ago.
 */
export function glide(
	session: Pick<OpenProject, "touch" | "touched">,
	ms: number,
	before: (project: ProjectState, rest: number) => ProjectState,
): void {
	if (matchMedia("(prefers-reduced-motion: reduce)").matches) return;
	const began = performance.now();
	const step = () => {
		const share = Math.min(1, (performance.now() - began) / ms);
		// Slow at both ends.
		const rest = (1 + Math.cos(Math.PI * share)) / 2;
		const shown = session.touch((project) => before(project, rest));
		if (share === 1) session.touch((project) => project);
		else requestAnimationFrame(() => session.touched === shown && step());
	};
	step();
}
