// Starts Klipora from a bare clone: packages, build, server.
import { spawn } from "node:child_process";
import { once } from "node:events";
import { ensurePackages, root, run } from "./install.mjs";
import { ensureServerPrograms } from "./programs.mjs";

await ensurePackages();
console.log("Building …");
const hasPrograms = ensureServerPrograms();
await run("npm", ["run", "--silent", "build:server"]);
// What is wrong with it, the server tells.
const database = spawn("node", ["dist/server/prepareDatabase.js"], {
	cwd: root,
	stdio: "ignore",
});
const isReady = once(database, "exit");
await run("npm", ["run", "--silent", "build:app"]);
await Promise.all([isReady, hasPrograms]);
await run("node", ["dist/server/main.js"]);
