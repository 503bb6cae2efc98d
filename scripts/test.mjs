// Checks and tests everything, from a bare clone; ends with "N passed, N failed".
import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { ensurePackages, root } from "./install.mjs";

// Debian's programs arrive while the packages do, and types are checked.
const installer = spawn(
	process.execPath,
	[join(import.meta.dirname, "programs.mjs")],
	{ stdio: "inherit" },
);
const installed = once(installer, "exit");
await ensurePackages();

const only = process.argv.slice(2);
const results = { passed: 0, failed: 0 };

function count(passed) {
	if (passed) results.passed++;
	else results.failed++;
}

function step(title, command, args) {
	console.log(`\n— ${title}`);
	return spawnSync(command, args, { cwd: root, stdio: "inherit" }).status === 0;
}

if (only.length === 0) {
	count(step("Format and lint", "npx", ["biome", "check", "."]));
	count(step("Types", "npx", ["tsc", "--noEmit"]));
}

const [missing] = await installed;
if (missing) process.exit(missing);

const report = join(root, ".cache", "tests.json");
mkdirSync(join(root, ".cache"), { recursive: true });
rmSync(report, { force: true });
const ran = step("Tests", "npx", [
	"vitest",
	"run",
	"--reporter=default",
	"--reporter=json",
	`--outputFile.json=${report}`,
	...only,
]);
try {
	const tests = JSON.parse(readFileSync(report, "utf8"));
	results.passed += tests.numPassedTests;
	results.failed += tests.numFailedTests;
	// A file that does not load, or an error outside any test, fails the run too.
	if (!ran && tests.numFailedTests === 0) results.failed++;
} catch {
	results.failed++;
}

console.log(`\n${results.passed} passed, ${results.failed} failed`);
process.exit(results.failed === 0 ? 0 : 1);
