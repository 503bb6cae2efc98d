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

/** Who in this tab has a project and lets go of it soon, and how to hurry them. */
const leaving = new Map<string, () => void>();

/** Tells that an editor ends: whoever wants its project next waits for it, and may `hurry` it. */
export function leaveProject(projectFolder: string, hurry: () => void): void {
	leaving.set(projectFolder, hurry);
}

/**
 * Lets only one editor at a time, of all tabs, write a project; ends with the result. Whoever
 * only looks into it has it `briefly`: an editor of this tab waits for them, too.
 */
export function lockProject(
	projectFolder: string,
	{ briefly = false } = {},
): Promise<() => void> {
	const hurry = leaving.get(projectFolder);
	hurry?.();
	if (briefly) leaveProject(projectFolder, () => {});
	return new Promise((locked, refuse) => {
		const hold = () =>
			new Promise<void>((release) =>
				locked(() => {
					leaving.delete(projectFolder);
					release();
				}),
			);
		navigator.locks
			.request(
				nameOf(projectFolder),
				hurry ? {} : { signal: AbortSignal.timeout(patienceMs) },
				hold,
			)
			.catch((cause) => {
				if (briefly) leaving.delete(projectFolder);
				refuse(
					new ProjectInUseError("The project is open in another tab", {
						cause,
					}),
				);
			});
	});
}

/** Works on a project as soon as no editor, of any tab, has it open; one that opens waits. */
export async function inFreeProject(
	projectFolder: string,
	signal: AbortSignal,
	work: () => Promise<void>,
): Promise<void> {
	await navigator.locks.request(nameOf(projectFolder), { signal }, async () => {
		leaveProject(projectFolder, () => {});
		await work().finally(() => leaving.delete(projectFolder));
	});
}
