import type { Page } from "playwright";

/** How much is noted in a table of a database that no killed browser takes away. */
export const countNotes = (page: Page, database: string, table: string) =>
	page.evaluate(
		async ([database, table]) => {
			const { storageBuckets } = navigator as unknown as {
				storageBuckets: {
					open(name: string): Promise<{ indexedDB: IDBFactory }>;
				};
			};
			const { indexedDB } = await storageBuckets.open("edits");
			const known = await indexedDB.databases();
			if (!known.some(({ name }) => name === database)) return 0;
			const ended = (request: IDBRequest) =>
				new Promise((done) => {
					request.onsuccess = done;
				});
			const opening = indexedDB.open(database);
			await ended(opening);
			// It has its turn after whatever is being written there.
			const counting = opening.result
				.transaction(table)
				.objectStore(table)
				.count();
			await ended(counting);
			opening.result.close();
			return counting.result;
		},
		[database, table] as const,
	);
