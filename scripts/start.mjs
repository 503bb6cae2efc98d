// Starts Klipora from a bare clone: packages, build, server.
import { ensurePackages, run } from "./install.mjs";

ensurePackages();
run("npm", ["run", "--silent", "build"]);
run("node", ["dist/server/main.js"]);
