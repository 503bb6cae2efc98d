import { rm } from "node:fs/promises";
import { connect, createServer } from "node:net";
import { join } from "node:path";

/**
 * Makes sure that no other server writes to the folder while this one lives: two
 * would destroy the database. A server that was killed leaves nothing in the way.
 */
export async function claimFolder(folder: string): Promise<() => void> {
	const claim = join(folder, "in-use");
	for (;;) {
		const server = createServer((socket) => socket.end()).unref();
		const claimed = await new Promise<boolean>((done, fail) => {
			server.once("listening", () => done(true));
			server.once("error", (error: NodeJS.ErrnoException) =>
				error.code === "EADDRINUSE" ? done(false) : fail(error),
			);
			server.listen(claim);
		});
		if (claimed) return () => void server.close();
		if (await answers(claim))
			throw new Error(`Another server uses ${folder}: choose a DATA_FOLDER`);
		await rm(claim, { force: true });
	}
}

function answers(claim: string): Promise<boolean> {
	return new Promise((done) => {
		const socket = connect(claim);
		socket.once("connect", () => done(true));
		socket.once("error", () => done(false));
		socket.once("close", () => socket.destroy());
	});
}
