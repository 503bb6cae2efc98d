// Run in a thread of its own, for it takes seconds without a pause.
import { workerData } from "node:worker_threads";
import { startEmbedded } from "./startEmbedded.ts";

await (await startEmbedded(workerData)).close();
