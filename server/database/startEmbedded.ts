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
	const settings = [
		"shared_buffers=16MB",
		// What was deleted could still be read in logs that are used again.
		"wal_recycle=off",
		"wal_init_zero=off",
	];
	return PGlite.create(folder, {
		startParams: [
			...PGlite.defaultStartParams,
			...settings.flatMap((setting) => ["-c", setting]),
		],
	});
}
