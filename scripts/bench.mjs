// Runs the measurements in headless Chromium: one line for each figure, "name value unit".
import { ensureTestPrograms } from "./chromium.mjs";
import { ensurePackages, run } from "./install.mjs";

ensurePackages();
ensureTestPrograms();
run("node", ["bench/run.mjs", ...process.argv.slice(2)]);
