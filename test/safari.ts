import { spawn } from "node:child_process";
import { once } from "node:events";
import { globSync } from "node:fs";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createInterface } from "node:readline";
import type { Readable } from "node:stream";
import { fileURLToPath } from "node:url";
import type { Browser } from "./road.ts";
import { openScreen } from "./screen.ts";

const fileBeside = (name: string) =>
	fileURLToPath(new URL(name, import.meta.url));

/** Debian's package is installed. */
export const hasSafari =
	globSync("/usr/lib/*/girepository-1.0/WebKit2-4.1.typelib").length > 0;

/** Safari's engine, new and empty. */
export async function openSafari(): Promise<Browser> {
	const screen = await openScreen();
	const folder = await mkdtemp(join(tmpdir(), "klipora-safari-"));
	const program = spawn(
		// Debian's own Python knows the engine, whatever else is installed.
		"/usr/bin/python3",
		[fileBeside("safari.py"), folder, fileBeside("safariRepairs.js")],
		{
			stdio: ["pipe", "ignore", "pipe", "pipe"],
			env: {
				...process.env,
				DISPLAY: screen.display,
				XDG_RUNTIME_DIR: folder,
				NO_AT_BRIDGE: "1",
				// Its faster way ends the page when a second thread draws.
				WEBKIT_DISABLE_DMABUF_RENDERER: "1",
			},
		},
	);
	let complaints = "";
	program.stderr?.on("data", (text) => {
		complaints = `${complaints}${text}`.slice(-2000);
	});
	const answers = createInterface(program.stdio[3] as Readable);
	const lines = answers[Symbol.asyncIterator]();
	const order = async (name: string, argument?: unknown) => {
		program.stdin?.write(`${JSON.stringify([name, argument])}\n`);
		const { done, value: line } = await lines.next();
		if (done) throw new Error(`Safari's engine has ended: ${complaints}`);
		const { value, error } = JSON.parse(line);
		if (error) throw new Error(error);
		return value;
	};
	return {
		open: (address) => order("open", address),
		run: (script) => order("run", script),
		tap: (...point) => order("tap", point),
		choose: (file) => order("choose", file),
		saved: () => order("saved"),
		async close() {
			program.kill();
			if (program.exitCode === null) await once(program, "exit");
			screen.close();
			await rm(folder, { recursive: true, force: true });
		},
	};
}
