import { setFlagsFromString } from "node:v8";
import { PGlite } from "@electric-sql/pglite";

/**
 * Starts PostgreSQL inside this process on the database in a folder, which it makes when there
 * is none. The memory for pages is cleared first, of which it would take eight times as much:
 * that was most of a start. The system keeps the files at hand anyway.
 */
export function startEmbedded(folder: string): Promise<PGlite> {
	// To translate what it runs most a second time takes five seconds and 600 MB, and questions
	// are answered no faster. No function has this number, so that none is.
	setFlagsFromString("--wasm-tier-up-filter=0");
	return PGlite.create(folder, {
		startParams: [...PGlite.defaultStartParams, "-c", "shared_buffers=16MB"],
	});
}
