import { PGlite } from "@electric-sql/pglite";

/**
 * Starts PostgreSQL inside this process on the database in a folder, which it makes when there
 * is none. The memory for pages is cleared first, of which it would take eight times as much:
 * that was most of a start. The system keeps the files at hand anyway.
 */
export const startEmbedded = (folder: string): Promise<PGlite> =>
	PGlite.create(folder, {
		startParams: [...PGlite.defaultStartParams, "-c", "shared_buffers=16MB"],
	});
