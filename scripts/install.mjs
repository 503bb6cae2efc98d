import { spawnSync } from "node:child_process";
import { existsSync, statSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

export const root = dirname(dirname(fileURLToPath(import.meta.url)));

/** Runs a command in the project's folder and ends this process when it fails. */
export function run(command, args, env = {}) {
	const done = spawnSync(command, args, {
		cwd: root,
		stdio: "inherit",
		env: { ...process.env, ...env },
	});
	if (done.status !== 0) process.exit(done.status ?? 1);
}

function ensureNode() {
	const [major, minor] = process.versions.node.split(".").map(Number);
	if (major > 20 || (major === 20 && minor >= 19)) return;
	console.error(
		`Klipora needs Node 20.19 or newer; this is ${process.version}.`,
	);
	process.exit(1);
}

/** Installs the packages unless they are there and match the lock file. */
export function ensurePackages() {
	ensureNode();
	const lock = join(root, "package-lock.json");
	const installed = join(root, "node_modules", ".package-lock.json");
	if (
		existsSync(installed) &&
		statSync(installed).mtimeMs >= statSync(lock).mtimeMs
	)
		return;
	console.log("Installing packages …");
	run("npm", ["ci", "--no-audit", "--no-fund"]);
}
