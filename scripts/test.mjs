// Checks and tests everything, from a bare clone; ends with "N passed, N failed".
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { ensurePackages, root } from "./install.mjs";

// Debian's programs arrive while the packages do.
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

/** Tells what a check says once it has ended, for others speak meanwhile. */
async function check(title, command, args) {
	const running = spawn(command, args, { cwd: root });
	const said = [];
	for (const stream of [running.stdout, running.stderr])
		stream.on("data", (part) => said.push(part));
	const [code] = await once(running, "close");
	console.log(`\n— ${title}\n${Buffer.concat(said)}`);
	count(code === 0);
}

// They need one core each, the tests begin with few.
const checks = only.length
	? []
	: [
			check("Format and lint", "npx", ["biome", "check", "."]),
			check("Types", "npx", ["tsc", "--noEmit"]),
		];

const [missing] = await installed;
if (missing) process.exit(missing);

const report = join(root, ".cache", "tests.json");
mkdirSync(join(root, ".cache"), { recursive: true });
rmSync(report, { force: true });
const tests = spawn(
	"npx",
	[
		...["vitest", "run", "--reporter=default", "--reporter=json"],
		...[`--outputFile.json=${report}`, ...only],
	],
	{ cwd: root, stdio: "inherit" },
);
const [code] = await once(tests, "exit");
await Promise.all(checks);
try {
	const { numPassedTests, numFailedTests } = JSON.parse(
		readFileSync(report, "utf8"),
	);
	results.passed += numPassedTests;
	results.failed += numFailedTests;
	// A file that does not load, or an error outside any test, fails the run too.
	if (code !== 0 && numFailedTests === 0) results.failed++;
} catch {
	results.failed++;
}

console.log(`\n${results.passed} passed, ${results.failed} failed`);
process.exit(results.failed === 0 ? 0 : 1);
