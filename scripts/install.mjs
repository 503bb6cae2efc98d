import { spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync, statSync } from "node:fs";
import { delimiter, dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { ensureCurrentNode } from "./currentNode.mjs";

export const root = dirname(dirname(fileURLToPath(import.meta.url)));

// Whatever is started from here finds the project's own programs first.
process.env.PATH = `${join(root, "node_modules", ".bin")}${delimiter}${process.env.PATH}`;

/**
 * Runs a command in the project's folder, and ends this process when it fails. Whoever tells
 * this process to stop tells the command.
 */
export async function run(command, args, env = {}) {
	const program = spawn(command, args, {
		cwd: root,
		stdio: "inherit",
		env: { ...process.env, ...env },
	});
	const signals = ["SIGINT", "SIGTERM", "SIGHUP"];
	const passOn = (signal) => program.kill(signal);
	for (const signal of signals) process.on(signal, passOn);
	const [code] = await once(program, "exit");
	for (const signal of signals) process.off(signal, passOn);
	if (code !== 0) process.exit(code ?? 1);
}

/** Installs the packages unless they are there and match the lock file. */
export async function ensurePackages() {
	const lock = join(root, "package-lock.json");
	const installed = join(root, "node_modules", ".package-lock.json");
	if (
		!existsSync(installed) ||
		statSync(installed).mtimeMs < statSync(lock).mtimeMs
	) {
		console.log("Installing packages …");
		await run("npm", "ci --no-audit --no-fund --loglevel error".split(" "));
	}
	ensureCurrentNode();
}
