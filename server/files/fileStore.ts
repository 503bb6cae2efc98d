import { createHmac, randomUUID, timingSafeEqual } from "node:crypto";
import { createWriteStream } from "node:fs";
import { mkdir, readdir, rename, rm, stat } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { dirname, join } from "node:path";
import { Transform } from "node:stream";
import { pipeline } from "node:stream/promises";
import send from "send";
import { contentTypeOf } from "../../protocol/contentTypes.ts";

const addressLifeMs = 2 * 3600_000;
const largestFile = 4 * 2 ** 30;
const prefix = "/api/files/";

type Method = "GET" | "PUT";

/**
 * Files in a folder, by a key such as "users/4/remote/a.mp4". Whoever holds a signed
 * address may read or write that one file for two hours.
 */
export class FileStore {
	constructor(
		private readonly folder: string,
		private readonly secret: string,
	) {}

	/** Where a file lies, for programs that work on it. Keys come from the server or are checked. */
	pathOf(key: string): string {
		return join(this.folder, key);
	}

	addressFor(method: Method, key: string): string {
		const until = Date.now() + addressLifeMs;
		const query = new URLSearchParams({
			until: String(until),
			sign: this.#sign(method, key, until),
		});
		return `${prefix}${key.split("/").map(encodeURIComponent).join("/")}?${query}`;
	}

	async exists(key: string): Promise<boolean> {
		return stat(this.pathOf(key)).then(
			(found) => found.isFile(),
			() => false,
		);
	}

	async move(from: string, to: string): Promise<void> {
		await mkdir(dirname(this.pathOf(to)), { recursive: true });
		await rename(this.pathOf(from), this.pathOf(to));
	}

	/** A file, or a folder with all in it. */
	async delete(key: string): Promise<void> {
		await rm(this.pathOf(key), { recursive: true, force: true });
	}

	/** All in a folder but these. */
	async deleteOthers(folder: string, kept: readonly string[]): Promise<void> {
		const names = await readdir(this.pathOf(folder)).catch(() => []);
		const others = names.map((name) => `${folder}/${name}`);
		for (const key of others) if (!kept.includes(key)) await this.delete(key);
	}

	/** What lies in a folder, however deep, for longer than that. */
	async deleteOlder(folder: string, longestMs: number): Promise<void> {
		const options = { recursive: true, withFileTypes: true } as const;
		const entries = await readdir(this.pathOf(folder), options).catch(() => []);
		for (const entry of entries) {
			const path = join(entry.parentPath, entry.name);
			// It may have gone meanwhile.
			const changed = await stat(path).then(
				({ mtimeMs }) => mtimeMs,
				() => Infinity,
			);
			if (entry.isFile() && Date.now() - changed > longestMs)
				await rm(path, { force: true });
		}
	}

	async answer(
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const { pathname, searchParams } = new URL(request.url ?? "", "http://app");
		const key = decodeURIComponent(pathname.slice(prefix.length));
		const method = request.method as Method;
		const until = Number(searchParams.get("until"));
		const sign = this.#sign(method, key, until);
		if (!same(sign, searchParams.get("sign")) || until < Date.now()) {
			response.writeHead(403).end();
			return;
		}
		if (method === "PUT") {
			await this.#receive(key, request);
			response.writeHead(204).end();
			return;
		}
		send(request, key, { root: this.folder, dotfiles: "deny" })
			.on("headers", () =>
				response.setHeader(
					"content-type",
					contentTypeOf(key) ?? "application/octet-stream",
				),
			)
			.pipe(response);
	}

	/** The file appears whole or not at all. */
	async #receive(key: string, request: IncomingMessage): Promise<void> {
		const path = this.pathOf(key);
		const arriving = `${path}.${randomUUID()}`;
		await mkdir(dirname(path), { recursive: true });
		try {
			await pipeline(
				request,
				notMoreThan(largestFile),
				createWriteStream(arriving),
			);
			await rename(arriving, path);
		} catch (error) {
			await rm(arriving, { force: true });
			throw error;
		}
	}

	#sign(method: Method, key: string, until: number): string {
		return createHmac("sha256", this.secret)
			.update(JSON.stringify([method, key, until]))
			.digest("base64url");
	}
}

function same(expected: string, given: string | null): boolean {
	const [a, b] = [Buffer.from(expected), Buffer.from(given ?? "")];
	return a.length === b.length && timingSafeEqual(a, b);
}

function notMoreThan(limit: number): Transform {
	let size = 0;
	return new Transform({
		transform(part, _encoding, done) {
			size += part.length;
			done(size > limit ? new Error("The file is too large") : null, part);
		},
	});
}
