import { createHmac, timingSafeEqual } from "node:crypto";
import { constants } from "node:fs";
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
import { pipeline } from "node:stream/promises";
import send from "send";
import { partSize } from "../../protocol/uploads.ts";
import { CallError } from "../calls/callError.ts";
import { makePrivate } from "../makePrivate.ts";
import { checkRoom, hasRoomFor } from "./diskRoom.ts";
import { checkedKey } from "./fileKey.ts";
import { addressLifeSec, type FileStore, uploadLifeSec } from "./fileStore.ts";
import { type Part, partsOf } from "./parts.ts";

const prefix = "/api/files/";
/** What arrives lies below this: the file, and a mark for each part that is in it. */
const arrivingKey = (key: string) => `arriving/${key}`;
const wholeName = "whole";
const markOf = ({ number, size }: Part) => `${number}-${size}`;
/** Also the slowest phones have sent a part by then. */
const longestPartMs = 3600_000;

type Method = "GET" | "PUT";

interface Arrival {
	folder: string;
	stop: AbortController;
	/** Nothing more is written. */
	ended: Promise<unknown>;
}

/** Keeps files in a folder and serves them itself. */
export class FolderStore implements FileStore {
	/** Parts that are on their way, by the folder that they arrive in. */
	readonly #arrivals = new Set<Arrival>();
	/** Folders in which nothing more may arrive, until each is gone. */
	readonly #closed = new Map<string, Promise<void>>();
	/** Files that are being put together, by their keys. */
	readonly #joins = new Map<string, Promise<boolean>>();

	constructor(
		private readonly folder: string,
		private readonly secret: string,
		private readonly spare?: number,
	) {}

	async addressOf(key: string): Promise<string> {
		return this.#addressFor("GET", key);
	}

	async missingParts(
		key: string,
		size: number,
	): Promise<Record<number, string>> {
		const folder = this.#pathOf(arrivingKey(key));
		await mkdir(folder, { recursive: true }).catch((error) => {
			// It is just being taken away: the file is whole by now, or nobody wants it any more.
			if (error.code !== "ENOENT") throw error;
		});
		// Not before: it may just have become whole.
		if ((await this.#sizeOf(key)) === size) {
			await this.#endArrivals(key);
			return {};
		}
		if (!(await this.#hasRoomFor(size)))
			throw new CallError(507, "storage-full", "The server's disk is full");
		// Whoever deletes the file takes the folder away.
		const arrived = await readdir(folder).catch((): string[] => []);
		const missing = partsOf(size).filter(
			(part) => !arrived.includes(markOf(part)),
		);
		return Object.fromEntries(
			missing.map((part) => [
				part.number,
				this.#addressFor(
					"PUT",
					`${arrivingKey(key)}/${part.number}`,
					part.size,
				),
			]),
		);
	}

	async arrivedBytes(key: string): Promise<number> {
		const whole = join(this.#pathOf(arrivingKey(key)), wholeName);
		// What lies between the parts that have come takes no room.
		const { blocks } = await stat(whole).catch(() => ({ blocks: 0 }));
		return blocks * 512;
	}

	async joinParts(key: string, size: number): Promise<boolean> {
		const join =
			this.#joins.get(key) ??
			this.#join(key, size).finally(() => this.#joins.delete(key));
		this.#joins.set(key, join);
		return join;
	}

	async #join(key: string, size: number): Promise<boolean> {
		if ((await this.#sizeOf(key)) === size) return true;
		if (Object.keys(await this.missingParts(key, size)).length) return false;
		// Sent twice, a part could change the file long after it was looked into.
		await this.#endArrivals(key, (folder) =>
			this.keep(join(folder, wholeName), key).catch((error) => {
				// It has just been deleted.
				if (error.code !== "ENOENT") throw error;
			}),
		);
		return (await this.#sizeOf(key)) === size;
	}

	/** Takes away what has arrived, once nobody writes there any more and `take` has what it needs. */
	async #endArrivals(
		key: string,
		take?: (folder: string) => Promise<void>,
	): Promise<void> {
		const folder = this.#pathOf(arrivingKey(key));
		const before = this.#closed.get(folder);
		const end = async () => {
			await before?.catch(() => {});
			const late = [...this.#arrivals].filter(
				(arrival) => arrival.folder === folder,
			);
			for (const { stop } of late) stop.abort();
			await Promise.all(late.map(({ ended }) => ended));
			await take?.(folder);
			await rm(folder, { recursive: true, force: true });
		};
		const ending = end();
		this.#closed.set(folder, ending);
		try {
			await ending;
		} finally {
			if (this.#closed.get(folder) === ending) this.#closed.delete(folder);
		}
	}

	async read(key: string, mostBytes: number): Promise<Buffer> {
		const file = await open(this.#pathOf(key));
		try {
			const { size } = await file.stat();
			const start = Buffer.alloc(Math.min(size, mostBytes));
			const { bytesRead } = await file.read(start, 0, start.length, 0);
			return start.subarray(0, bytesRead);
		} finally {
			await file.close();
		}
	}

	async openIn(folder: string, key: string): Promise<string> {
		const path = join(folder, "input");
		await link(this.#pathOf(key), path);
		return path;
	}

	async keep(path: string, key: string): Promise<void> {
		const to = this.#pathOf(key);
		await mkdir(dirname(to), { recursive: true });
		await rename(path, to);
	}

	async delete(key: string): Promise<void> {
		// First: it may just become whole.
		await this.#endArrivals(key);
		await rm(this.#pathOf(key), { force: true });
	}

	async check(): Promise<void> {
		await makePrivate(this.folder);
		await checkRoom(this.folder, this.spare);
	}

	/** Serves the addresses that this store has given out. */
	async answer(
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const { pathname, searchParams } = new URL(request.url ?? "", "http://app");
		const key = decoded(pathname.slice(prefix.length));
		const method = request.method as Method;
		const [until, size] = ["until", "size"].map((name) =>
			Number(searchParams.get(name)),
		) as [number, number];
		const sign = this.#sign(method, key, until, size);
		if (!same(sign, searchParams.get("sign")) || until < Date.now()) {
			response.writeHead(403).end();
			return;
		}
		if (method === "PUT") {
			const status = await this.#receivePart(key, size, request);
			response.writeHead(status, status === 204 ? {} : { connection: "close" });
			response.end();
			return;
		}
		// Whoever sent it may have sent a page: here it can do nothing, and is none.
		response.setHeader("content-security-policy", "sandbox");
		response.setHeader("content-type", "application/octet-stream");
		send(request, encoded(checkedKey(key)), {
			root: this.folder,
			dotfiles: "deny",
		}).pipe(response);
	}

	/** Puts a part in its place in the whole, and marks it once all of it is there. */
	async #receivePart(
		key: string,
		size: number,
		request: IncomingMessage,
	): Promise<number> {
		if (Number(request.headers["content-length"]) !== size) return 413;
		if (!(await this.#hasRoomFor(size))) return 507;
		const path = this.#pathOf(key);
		const folder = dirname(path);
		if (this.#closed.has(folder)) return 404;
		const part = { number: Number(basename(path)), size };
		const stop = new AbortController();
		const written = this.#writePart(folder, part, request, stop.signal);
		const arrival = { folder, stop, ended: written.catch(() => {}) };
		this.#arrivals.add(arrival);
		return written.finally(() => this.#arrivals.delete(arrival));
	}

	async #writePart(
		folder: string,
		part: Part,
		request: IncomingMessage,
		stopped: AbortSignal,
	): Promise<number> {
		const whole = await open(
			join(folder, wholeName),
			constants.O_WRONLY | constants.O_CREAT,
		).catch(() => undefined);
		// The file is whole already, or nobody wants it any more.
		if (!whole) return 404;
		try {
			const start = (part.number - 1) * partSize;
			await pipeline(request, whole.createWriteStream({ start }), {
				signal: AbortSignal.any([stopped, AbortSignal.timeout(longestPartMs)]),
			});
			await writeFile(join(folder, markOf(part)), "");
			return 204;
		} catch (error) {
			if (stopped.aborted) return 404;
			throw error;
		} finally {
			// What was on its way to the disk has arrived there then.
			await whole.close();
		}
	}

	#hasRoomFor(size: number): Promise<boolean> {
		return hasRoomFor(this.folder, size, this.spare);
	}

	#pathOf(key: string): string {
		return join(this.folder, checkedKey(key));
	}

	#sizeOf(key: string): Promise<number | undefined> {
		return stat(this.#pathOf(key)).then(
			(found) => found.size,
			() => undefined,
		);
	}

	#addressFor(method: Method, key: string, size = 0): string {
		const path = encoded(checkedKey(key));
		const life = method === "GET" ? addressLifeSec : uploadLifeSec;
		const until = Date.now() + life * 1000;
		const query = new URLSearchParams({
			until: String(until),
			size: String(size),
			sign: this.#sign(method, key, until, size),
		});
		return `${prefix}${path}?${query}`;
	}

	#sign(method: Method, key: string, until: number, size: number): string {
		return createHmac("sha256", this.secret)
			.update(JSON.stringify([method, key, until, size]))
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
