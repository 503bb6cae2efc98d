// Run in a thread of its own, for it takes seconds without a pause.
import { workerData } from "node:worker_threads";
import { PGlite } from "@electric-sql/pglite";

await (await PGlite.create(workerData)).close();
