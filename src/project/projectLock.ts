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

/** The projects that this tab has. */
const held = new Set<string>();
/** Who in this tab has a project and lets go of it soon, and how to hurry them. */
const leaving = new Map<string, () => void>();

/** Tells that an editor ends: whoever wants its project next waits for it, and may `hurry` it. */
export function leaveProject(projectFolder: string, hurry = () => {}): void {
	if (held.has(projectFolder)) leaving.set(projectFolder, hurry);
}

/** Has the lock until the work is done. */
async function holdProject(
	projectFolder: string,
	options: LockOptions,
	work: () => Promise<void>,
): Promise<void> {
	await navigator.locks.request(nameOf(projectFolder), options, async () => {
		held.add(projectFolder);
		await work().finally(() => {
			held.delete(projectFolder);
			leaving.delete(projectFolder);
		});
	});
}

/**
 * Lets only one editor at a time, of all tabs, write a project; ends with the result. Whoever
 * only looks into it has it `briefly`: an editor of this tab waits for them, too.
 */
export function lockProject(
	projectFolder: string,
	{ briefly = false } = {},
): Promise<() => void> {
	return new Promise((locked, refuse) => {
		const hold = () => {
			if (briefly) leaveProject(projectFolder);
			return new Promise<void>((release) => locked(release));
		};
		waitForProject(projectFolder, hold).catch(refuse);
	});
}

async function waitForProject(
	projectFolder: string,
	hold: () => Promise<void>,
): Promise<void> {
	for (;;) {
		const hurry = leaving.get(projectFolder);
		hurry?.();
		const signal = hurry ? undefined : AbortSignal.timeout(patienceMs);
		try {
			return await holdProject(projectFolder, { signal }, hold);
		} catch (cause) {
			// A slow phone takes as long by itself: only a lock proves that somebody has it.
			const isOpen = await isLocked(projectFolder);
			if (isOpen && !leaving.has(projectFolder))
				throw new ProjectInUseError("The project is open in another tab", {
					cause,
				});
		}
	}
}

async function isLocked(projectFolder: string): Promise<boolean> {
	const locks = await navigator.locks.query();
	return !!locks.held?.some(({ name }) => name === nameOf(projectFolder));
}

/** Works on a project as soon as no editor, of any tab, has it open; one that opens waits. */
export function inFreeProject(
	projectFolder: string,
	signal: AbortSignal,
	work: () => Promise<void>,
): Promise<void> {
	return holdProject(projectFolder, { signal }, () => {
		leaveProject(projectFolder);
		return work();
	});
}
