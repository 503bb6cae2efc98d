// Runs the measurements in headless Chromium: one line for each figure, "name value unit".

import { ensurePackages, run } from "./install.mjs";
import { ensureTestPrograms } from "./programs.mjs";

await ensurePackages();
await ensureTestPrograms();
await run("node", ["bench/run.mjs", ...process.argv.slice(2)]);
