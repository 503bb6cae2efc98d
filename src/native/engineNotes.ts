/** What an engine was told that still counts, so that another one can take its place. */
export class EngineNotes {
	/** What is told again under the same key takes its newest place. */
	#notes = new Map<
		string,
		{ tell: () => Promise<unknown>; isOfProject: boolean }
	>();

	add(key: string, tell: () => Promise<unknown>, isOfProject = true): void {
		this.#notes.delete(key);
		this.#notes.set(key, { tell, isOfProject });
	}

	closeProject(): void {
		for (const [key, { isOfProject }] of this.#notes)
			if (isOfProject) this.#notes.delete(key);
	}

	tellAgain(): void {
		// Should this engine fail, too, its successor is told.
		for (const { tell } of this.#notes.values()) tell().catch(() => {});
	}
}
