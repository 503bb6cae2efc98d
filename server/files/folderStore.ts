import { createHmac, randomUUID, timingSafeEqual } from "node:crypto";
import { constants, createWriteStream } from "node:fs";
import {
	link,
	mkdir,
	open,
	readdir,
	rename,
	rm,
	stat,
	writeFile,
} from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { basename, dirname, join } from "node:path";
import { Transform } from "node:stream";
import { pipeline } from "node:stream/promises";
import send from "send";
import { contentTypeOf } from "../../protocol/contentTypes.ts";
import { partSize } from "../../protocol/uploads.ts";
import { deleteOlder } from "./deleteOlder.ts";
import { checkedKey } from "./fileKey.ts";
import { addressLifeSec, type FileStore } from "./fileStore.ts";
import { type Part, partsOf } from "./parts.ts";

const prefix = "/api/files/";
/** What arrives lies below this: the file, and a mark for each part that is in it. */
const partsKey = (key: string) => `arriving/${key}`;
const wholeName = "whole";
const markOf = ({ number, size }: Part) => `${number}-${size}`;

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
		// A small file needs no marks, which take longer than itself.
		if (size <= partSize) return { 1: this.#addressFor("PUT", key) };
		const folder = partsKey(key);
		const arrived = await readdir(this.#pathOf(folder)).catch(
			(): string[] => [],
		);
		const missing = partsOf(size).filter(
			(part) => !arrived.includes(markOf(part)),
		);
		return Object.fromEntries(
			missing.map(({ number }) => [
				number,
				this.#addressFor("PUT", `${folder}/${number}`),
			]),
		);
	}

	async joinParts(key: string, size: number): Promise<boolean> {
		if ((await this.#sizeOf(key)) === size) return true;
		if (Object.keys(await this.missingParts(key, size)).length) return false;
		const folder = this.#pathOf(partsKey(key));
		await this.keep(join(folder, wholeName), key);
		await rm(folder, { recursive: true, force: true });
		return true;
	}

	async exists(key: string): Promise<boolean> {
		return (await this.#sizeOf(key)) !== undefined;
	}

	async openIn(folder: string, key: string): Promise<string> {
		const path = join(folder, "input");
		// What comes in its place later is nothing to whoever works on this one.
		await link(this.#pathOf(key), path);
		return path;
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
		const key = decoded(pathname.slice(prefix.length));
		const method = request.method as Method;
		const until = Number(searchParams.get("until"));
		const sign = this.#sign(method, key, until);
		if (!same(sign, searchParams.get("sign")) || until < Date.now()) {
			response.writeHead(403).end();
			return;
		}
		if (method === "PUT") {
			if (key.startsWith(partsKey(""))) await this.#receivePart(key, request);
			else await this.#receiveWhole(key, request);
			response.writeHead(204).end();
			return;
		}
		send(request, encoded(checkedKey(key)), {
			root: this.folder,
			dotfiles: "deny",
		})
			.on("headers", () =>
				response.setHeader(
					"content-type",
					contentTypeOf(key) ?? "application/octet-stream",
				),
			)
			.pipe(response);
	}

	/** Puts a part in its place in the whole, and marks it once all of it is there. */
	async #receivePart(key: string, request: IncomingMessage): Promise<void> {
		const path = this.#pathOf(key);
		const folder = dirname(path);
		const number = Number(basename(path));
		await mkdir(folder, { recursive: true });
		const whole = await open(
			join(folder, wholeName),
			constants.O_WRONLY | constants.O_CREAT,
		);
		const start = (number - 1) * partSize;
		const place = whole.createWriteStream({ start });
		await pipeline(request, notMoreThan(partSize), place);
		const mark = markOf({ number, size: place.bytesWritten });
		await writeFile(join(folder, mark), "");
	}

	/** The file appears whole or not at all. */
	async #receiveWhole(key: string, request: IncomingMessage): Promise<void> {
		const arriving = `${this.#pathOf(key)}.${randomUUID()}`;
		await mkdir(dirname(arriving), { recursive: true });
		try {
			const file = createWriteStream(arriving);
			await pipeline(request, notMoreThan(partSize), file);
			await rename(arriving, this.#pathOf(key));
		} catch (error) {
			await rm(arriving, { force: true });
			throw error;
		}
	}

	#pathOf(key: string): string {
		return join(this.folder, checkedKey(key));
	}

	#sizeOf(key: string): Promise<number | undefined> {
		return stat(this.#pathOf(key)).then(
			(found) => (found.isFile() ? found.size : undefined),
			() => undefined,
		);
	}

	#addressFor(method: Method, key: string): string {
		const path = encoded(checkedKey(key));
		const until = Date.now() + addressLifeSec * 1000;
		const query = new URLSearchParams({
			until: String(until),
			sign: this.#sign(method, key, until),
		});
		return `${prefix}${path}?${query}`;
	}

	#sign(method: Method, key: string, until: number): string {
		return createHmac("sha256", this.secret)
			.update(JSON.stringify([method, key, until]))
			.digest("base64url");
	}
}

const encoded = (key: string) =>
	key.split("/").map(encodeURIComponent).join("/");

/** Nothing for what is no encoded text: nobody gave out such an address. */
function decoded(text: string): string {
	try {
		return decodeURIComponent(text);
	} catch {
		return "";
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
