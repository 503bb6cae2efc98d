/** The project is open in another tab. */
export class ProjectInUseError extends Error {
	override name = "ProjectInUseError";
}

/** Long enough for the editor that was just left to store its last edit. */
const patienceMs = 3000;

/** Lets only one editor at a time, of all tabs, write a project; ends with the result. */
export function lockProject(projectFolder: string): Promise<() => void> {
	return new Promise((locked, refuse) => {
		navigator.locks
			.request(
				`klipora-project ${projectFolder}`,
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
