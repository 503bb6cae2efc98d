import type { DBSchema, IDBPDatabase } from "idb";
import {
	type DatabaseStep,
	databasesIn,
	openDatabase,
} from "../../platform/database.ts";

/**
 * A place for notes of edits whose files take longer to write: what is noted lies, within
 * milliseconds, where neither a closed page nor a killed browser takes it away.
 */
export class NoteDatabase<Tables extends DBSchema> {
	/** Whoever waits for nothing has their note on its way even when the page ends now. */
	opened?: IDBPDatabase<Tables>;
	#opening?: Promise<IDBPDatabase<Tables>>;

	constructor(
		private readonly name: string,
		private readonly steps: readonly DatabaseStep<Tables>[],
	) {}

	async open(): Promise<IDBPDatabase<Tables>> {
		this.#opening ??= databasesIn("edits").then((databases) =>
			openDatabase<Tables>(
				this.name,
				this.steps,
				() => {
					this.#opening = undefined;
					this.opened = undefined;
				},
				databases,
			),
		);
		this.opened = await this.#opening;
		return this.opened;
	}
}
