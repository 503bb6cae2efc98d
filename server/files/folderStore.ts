import { createHmac, randomUUID, timingSafeEqual } from "node:crypto";
import { createReadStream, createWriteStream } from "node:fs";
import { mkdir, rename, rm, stat } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { dirname, join } from "node:path";
import { Transform } from "node:stream";
import { pipeline } from "node:stream/promises";
import send from "send";
import { contentTypeOf } from "../../protocol/contentTypes.ts";
import { partSize } from "../../protocol/uploads.ts";
import { deleteOlder } from "./deleteOlder.ts";
import { addressLifeSec, type FileStore } from "./fileStore.ts";
import { partsOf } from "./parts.ts";

const prefix = "/api/files/";
/** What arrives lies below this, each part as a file of its own. */
const partsKey = (key: string) => `arriving/${key}`;

type Method = "GET" | "PUT";

/** Keeps files in a folder and serves them itself. */
export class FolderStore implements FileStore {
	constructor(
		private readonly folder: string,
		private readonly secret: string,
	) {}

	async addressOf(key: string): Promise<string> {
		return this.#addressFor("GET", key);
	}

	async missingParts(
		key: string,
		size: number,
	): Promise<Record<number, string>> {
		if ((await this.#sizeOf(key)) === size) return {};
		const missing: Record<number, string> = {};
		for (const part of partsOf(size)) {
			const partKey = `${partsKey(key)}/${part.number}`;
			if ((await this.#sizeOf(partKey)) !== part.size)
				missing[part.number] = this.#addressFor("PUT", partKey);
		}
		return missing;
	}

	async joinParts(key: string, size: number): Promise<boolean> {
		if ((await this.#sizeOf(key)) === size) return true;
		if (Object.keys(await this.missingParts(key, size)).length) return false;
		const folder = this.#pathOf(partsKey(key));
		const whole = join(folder, randomUUID());
		// Whoever else would join them misses the first one now.
		await rename(join(folder, "1"), whole);
		for (const { number } of partsOf(size).slice(1))
			await pipeline(
				createReadStream(join(folder, String(number))),
				createWriteStream(whole, { flags: "a" }),
			);
		await this.keep(whole, key);
		await rm(folder, { recursive: true, force: true });
		return true;
	}

	async exists(key: string): Promise<boolean> {
		return (await this.#sizeOf(key)) !== undefined;
	}

	async openIn(_folder: string, key: string): Promise<string> {
		return this.#pathOf(key);
	}

	async keep(path: string, key: string): Promise<void> {
		const to = this.#pathOf(key);
		await mkdir(dirname(to), { recursive: true });
		await rename(path, to);
	}

	async delete(key: string): Promise<void> {
		await rm(this.#pathOf(key), { force: true });
	}

	async deleteBelow(key: string, youngestMs?: number): Promise<void> {
		for (const below of [key, partsKey(key)]) {
			const path = this.#pathOf(below);
			if (youngestMs === undefined)
				await rm(path, { recursive: true, force: true });
			else await deleteOlder(path, youngestMs);
		}
	}

	/** Serves the addresses that this store has given out. */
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
		const path = this.#pathOf(key);
		const arriving = `${path}.${randomUUID()}`;
		await mkdir(dirname(path), { recursive: true });
		try {
			await pipeline(
				request,
				notMoreThan(partSize),
				createWriteStream(arriving),
			);
			await rename(arriving, path);
		} catch (error) {
			await rm(arriving, { force: true });
			throw error;
		}
	}

	#pathOf(key: string): string {
		return join(this.folder, key);
	}

	#sizeOf(key: string): Promise<number | undefined> {
		return stat(this.#pathOf(key)).then(
			(found) => (found.isFile() ? found.size : undefined),
			() => undefined,
		);
	}

	#addressFor(method: Method, key: string): string {
		const until = Date.now() + addressLifeSec * 1000;
		const query = new URLSearchParams({
			until: String(until),
			sign: this.#sign(method, key, until),
		});
		return `${prefix}${key.split("/").map(encodeURIComponent).join("/")}?${query}`;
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
