/** The project is open in another tab. */
export class ProjectInUseError extends Error {
	override name = "ProjectInUseError";
}

/** Long enough for the editor that was just left to store its last edit. */
const patienceMs = 3000;

const nameOf = (projectFolder: string) => `klipora-project ${projectFolder}`;

/** Resolves when no editor, of any tab, has the project open. */
export async function whenProjectIsFree(projectFolder: string): Promise<void> {
	await navigator.locks.request(nameOf(projectFolder), () => {});
}

/** Lets only one editor at a time, of all tabs, write a project; ends with the result. */
export function lockProject(projectFolder: string): Promise<() => void> {
	return new Promise((locked, refuse) => {
		navigator.locks
			.request(
				nameOf(projectFolder),
				{ signal: AbortSignal.timeout(patienceMs) },
				() => new Promise<void>((release) => locked(release)),
			)
			.catch((cause) =>
				refuse(
					new ProjectInUseError("The project is open in another tab", {
						cause,
					}),
				),
			);
	});
}
