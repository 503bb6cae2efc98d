import { spawn } from "node:child_process";
import { once } from "node:events";
import type { Readable } from "node:stream";

/** A screen of a phone's size for browsers that draw only in a window. */
export async function openScreen() {
	const screen = spawn(
		"Xvfb",
		["-displayfd", "3", "-screen", "0", "390x844x24", "-nolisten", "tcp"],
		{ stdio: ["ignore", "ignore", "ignore", "pipe"] },
	);
	const [number] = await once(screen.stdio[3] as Readable, "data");
	return { display: `:${`${number}`.trim()}`, close: () => screen.kill() };
}
