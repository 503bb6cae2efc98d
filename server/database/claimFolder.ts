import { createHash } from "node:crypto";
import { rm } from "node:fs/promises";
import { connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** Another server lives that writes to the folder. */
export class FolderInUseError extends Error {
	constructor(folder: string) {
		super(
			`Another server uses ${folder}: this one needs a DATA_FOLDER of its own, or both need DATABASE_URL and S3_URL to share it`,
		);
	}
}

/**
 * Makes sure that no other server writes to the folder while this one lives: two
 * would destroy the database, or what others have sent. A server that was killed leaves nothing in the way.
 */
export async function claimFolder(folder: string): Promise<() => void> {
	// The path of a socket must be short.
	const name = createHash("sha256").update(folder).digest("hex").slice(0, 16);
	const claim = join(tmpdir(), `klipora-${name}`);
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
		if (await answers(claim)) throw new FolderInUseError(folder);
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
