import { spawn } from "node:child_process";
import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";
import { createInterface } from "node:readline";
import { fileURLToPath } from "node:url";

/** A program could not do it, mostly for what is in the file. */
export class ProgramError extends Error {}

/**
 * The program lives as long as this server holds its line: it ends with the server,
 * however that ends. Where memory is short, it goes before the server does.
 */
const bound = `
	exec 3<&0
	echo 1000 2>/dev/null >/proc/self/oom_score_adj
	nice -n "$0" "$@" 3<&- </dev/null & program=$!
	{ read -r _ <&3; kill -KILL $program; } >/dev/null 2>&1 & line=$!
	exec 3<&-
	wait $program; code=$?
	kill $line
	exit $code`;

/** It was not there, or was killed for its memory. */
const faultsOfOurs = [126, 127, 137];

export interface Surroundings {
	/** Where it finds and leaves files. */
	folder: string;
	signal: AbortSignal;
	/** How much it leaves to others, up to 19. */
	niceness: number;
}

/** Runs a program until it ends, and hears what it says line by line. */
export async function runProgram(
	[program, ...args]: readonly [string, ...string[]],
	{ folder, signal, niceness }: Surroundings,
	onLine: (line: string) => void = () => {},
): Promise<void> {
	signal.throwIfAborted();
	const shell = spawn("sh", ["-c", bound, String(niceness), program, ...args], {
		cwd: folder,
	});
	const stop = () => shell.stdin.destroy();
	signal.addEventListener("abort", stop);
	shell.stdin.on("error", () => {});
	let said = "";
	shell.stderr.on("data", (text) => {
		said = `${said}${text}`.slice(-2000);
	});
	createInterface(shell.stdout).on("line", onLine);
	const code = await new Promise<number | null>((done, fail) => {
		shell.once("error", fail);
		shell.once("close", done);
	}).finally(() => signal.removeEventListener("abort", stop));
	signal.throwIfAborted();
	if (code === 0) return;
	const message = `${program} ended with ${code}: ${said}`;
	throw code === null || faultsOfOurs.includes(code)
		? new Error(message)
		: new ProgramError(message);
}

/** Whether this machine has all of them. */
export const hasPrograms = (...programs: string[]): boolean =>
	programs.every((program) =>
		(process.env.PATH ?? "")
			.split(delimiter)
			.some((folder) => existsSync(join(folder, program))),
	);

/**
 * Runs what is ours and thinks for long, from `server/programs`: in this process it would keep
 * everybody waiting. Where it fails, nobody who sent something is to blame.
 */
export async function runOwnProgram(
	name: string,
	args: readonly (string | number)[],
	surroundings: Surroundings,
	onLine?: (line: string) => void,
): Promise<void> {
	const isBuilt = import.meta.url.endsWith(".js");
	const file = isBuilt ? `./${name}.js` : `../programs/${name}.ts`;
	const path = fileURLToPath(new URL(file, import.meta.url));
	const command = [process.execPath, path, ...args.map(String)] as const;
	await runProgram(command, surroundings, onLine).catch((error) => {
		throw error instanceof ProgramError ? new Error(error.message) : error;
	});
}
