import { createWriteStream, openAsBlob } from "node:fs";
import { join } from "node:path";
import { pipeline } from "node:stream/promises";
import { setTimeout as wait } from "node:timers/promises";
import { AwsClient } from "aws4fetch";
import { noteOutage } from "../outages.ts";
import { checkedKey } from "./fileKey.ts";
import { addressLifeSec, type FileStore, uploadLifeSec } from "./fileStore.ts";
import { partsOf } from "./parts.ts";

export interface Bucket {
	/** The address below which its files lie. */
	address: string;
	accessKeyId: string;
	secretAccessKey: string;
	region?: string;
}

/** Browsers would refuse what phones want to send. */
export class ClosedToPagesError extends Error {}

type Query = Record<string, string | number>;

/** Always the same: a server that is killed leaves it only until the next one tries. */
const trialKey = "trial";

/** Keeps files in a bucket that speaks S3. People's phones send and fetch them there. */
export class S3Store implements FileStore {
	readonly #signer: AwsClient;
	readonly #address: string;

	constructor({ address, ...keys }: Bucket) {
		this.#address = address.replace(/\/$/, "");
		this.#signer = new AwsClient({ ...keys, service: "s3" });
	}

	addressOf(key: string): Promise<string> {
		return this.#sign("GET", key);
	}

	async missingParts(
		key: string,
		size: number,
		isNew = false,
	): Promise<Record<number, string>> {
		const [begun] = isNew ? [] : await this.#uploadsOf(key);
		const uploadId = begun ?? (await this.#begin(key));
		// Not before: with an upload that begins once it is whole it could be replaced.
		if ((await this.#sizeOf(key)) === size) {
			await this.#endUploads(key);
			return {};
		}
		const arrived = await this.#arrivedParts(key, begun);
		const missing = partsOf(size).filter(
			(part) => arrived.get(part.number)?.size !== part.size,
		);
		const addresses = missing.map(async ({ number, size }) => {
			const query = { partNumber: number, uploadId };
			return [number, await this.#sign("PUT", key, query, size)] as const;
		});
		return Object.fromEntries(await Promise.all(addresses));
	}

	async arrivedBytes(key: string): Promise<number> {
		let bytes = 0;
		for (const uploadId of await this.#uploadsOf(key))
			for (const { size } of (await this.#arrivedParts(key, uploadId)).values())
				bytes += size;
		return bytes;
	}

	async joinParts(key: string, size: number): Promise<boolean> {
		const [uploadId] = await this.#uploadsOf(key);
		if (!uploadId) return (await this.#sizeOf(key)) === size;
		const arrived = await this.#arrivedParts(key, uploadId);
		const parts = partsOf(size);
		if (parts.some((part) => arrived.get(part.number)?.size !== part.size))
			return (await this.#sizeOf(key)) === size;
		const list = parts.map(
			({ number }) =>
				`<Part><PartNumber>${number}</PartNumber><ETag>${arrived.get(number)?.etag}</ETag></Part>`,
		);
		const answer = await this.#ask("POST", key, { uploadId }, [
			`<CompleteMultipartUpload>${list.join("")}</CompleteMultipartUpload>`,
		]).catch((error) => `<Error>${error}`);
		// Such a failure may come with the status of a success. Another call may have been quicker.
		if (/<Error>/.test(answer) && (await this.#sizeOf(key)) !== size) {
			const isDeleted = !(await this.#uploadsOf(key)).includes(uploadId);
			if (isDeleted) return false;
			throw new Error(answer);
		}
		await this.#endUploads(key);
		return true;
	}

	async read(key: string, mostBytes: number): Promise<Buffer> {
		const response = await send(await this.#sign("GET", key), {
			headers: { range: `bytes=0-${mostBytes - 1}` },
		});
		if (!response.ok) throw failure(response.status, key);
		return Buffer.from(await response.arrayBuffer()).subarray(0, mostBytes);
	}

	async openIn(folder: string, key: string): Promise<string> {
		const path = join(folder, "input");
		const { ok, status, body } = await send(await this.#sign("GET", key));
		if (!ok || !body) throw failure(status, key);
		await pipeline(body, createWriteStream(path));
		return path;
	}

	async keep(path: string, key: string): Promise<void> {
		await this.#ask("PUT", key, {}, await openAsBlob(path));
	}

	async delete(key: string): Promise<void> {
		await this.#endUploads(key);
		await this.#ask("DELETE", key);
	}

	async check(): Promise<void> {
		const question = { uploads: "", "max-uploads": 1 };
		const found = this.#ask("GET", "", question).then((answer) => {
			// Without a bucket's name the store lists the buckets.
			if (!answer.includes("<ListMultipartUploadsResult"))
				throw new Error("It is no bucket: does its address lack the name?");
		});
		await found.catch((error) => {
			// Also when there is no such bucket.
			noteOutage("S3_URL", error);
			throw error;
		});
	}

	async checkPages(address: string): Promise<void> {
		// A small file is written, then read: rules and rights may allow only one of them.
		await this.#checkPage(address, "PUT", "trial");
		try {
			await this.#checkPage(address, "GET");
		} finally {
			await this.#ask("DELETE", trialKey);
		}
	}

	async #checkPage(
		address: string,
		method: "PUT" | "GET",
		body?: string,
	): Promise<void> {
		const headers = { origin: address };
		const isAllowed = (answer: Response) => {
			const allowed = answer.headers.get("access-control-allow-origin") ?? "";
			return ["*", address].includes(allowed);
		};
		const trial = await this.#sign(method, trialKey, {}, body?.length);
		const answerOf = async (request: RequestInit) => {
			const answer = await send(trial, request);
			// It is busy, or begins anew: that says nothing of its rules.
			if (isAway(answer)) throw failure(answer.status, await answer.text());
			return answer;
		};
		// As browsers ask before a page may do it.
		const asked = await answerOf({
			method: "OPTIONS",
			headers: { ...headers, "access-control-request-method": method },
		});
		const methods = asked.headers.get("access-control-allow-methods") ?? method;
		const mayAsk =
			asked.ok &&
			isAllowed(asked) &&
			(methods.includes("*") || methods.includes(method));
		const done = mayAsk && (await answerOf({ method, headers, body }));
		const answer = done && (await done.text());
		// Another server has just tried the same, and deleted the file.
		if (done && done.status === 404 && method === "GET") return;
		const may = `n't let pages of ${address} ${method} files`;
		if (done && !done.ok)
			throw new ClosedToPagesError(
				`What S3_URL names does${may}. ${whyNot(done.status, answer || "")}`,
			);
		if (!done || !isAllowed(done))
			throw new ClosedToPagesError(
				`The CORS rules of what S3_URL names do${may}`,
			);
	}

	/** The uploads that have begun for the file: several when it was asked for at once. */
	async #uploadsOf(key: string): Promise<string[]> {
		const uploads = await this.#ask("GET", "", { uploads: "", prefix: key });
		return allIn(uploads, "Upload")
			.filter((upload) => textIn(upload, "Key") === key)
			.map((upload) => textIn(upload, "UploadId"));
	}

	/** Nobody can replace the file by them any more. */
	async #endUploads(key: string): Promise<void> {
		for (const uploadId of await this.#uploadsOf(key))
			await this.#ask("DELETE", key, { uploadId });
	}

	async #begin(key: string): Promise<string> {
		return textIn(await this.#ask("POST", key, { uploads: "" }), "UploadId");
	}

	async #arrivedParts(key: string, uploadId: string | undefined) {
		const answer =
			uploadId &&
			(await this.#ask("GET", key, { uploadId }).catch((error) => {
				// It may just have ended.
				if (error.status === 404) return "";
				throw error;
			}));
		const parts = allIn(answer || "", "Part");
		return new Map(
			parts.map((part) => [
				Number(textIn(part, "PartNumber")),
				{ size: Number(textIn(part, "Size")), etag: textIn(part, "ETag") },
			]),
		);
	}

	async #sizeOf(key: string): Promise<number | undefined> {
		const address = await this.#sign("HEAD", key);
		const { ok, status, headers } = await send(address, { method: "HEAD" });
		if (ok) return Number(headers.get("content-length"));
		if (status === 404) return undefined;
		throw failure(status, key);
	}

	async #ask(
		method: string,
		key: string,
		query?: Query,
		body?: Blob | string[],
	): Promise<string> {
		const response = await send(await this.#sign(method, key, query), {
			method,
			body: Array.isArray(body) ? body.join("") : body,
		});
		const answer = await response.text();
		if (response.ok || (method === "DELETE" && response.status === 404))
			return answer;
		throw failure(response.status, answer);
	}

	/** With a size, the address takes only what is just as long. */
	async #sign(method: string, key: string, query: Query = {}, size?: number) {
		// Without a key it is the bucket that is asked.
		const path = (key && checkedKey(key))
			.split("/")
			.map(encodeURIComponent)
			.join("/");
		const url = new URL(`${this.#address}/${path}`);
		for (const [name, value] of Object.entries(query))
			url.searchParams.set(name, String(value));
		const life = size === undefined ? addressLifeSec : uploadLifeSec;
		url.searchParams.set("X-Amz-Expires", String(life));
		const headers =
			size === undefined ? undefined : { "content-length": String(size) };
		const aws = { signQuery: true, allHeaders: true };
		return (await this.#signer.sign(url, { method, headers, aws })).url;
	}
}

/** What the store answers for nothing that was asked wrongly, but for its own state or keys. */
function failure(status: number, answer: string): Error {
	const error = Object.assign(new Error(whyNot(status, answer)), { status });
	if (status !== 404) noteOutage("S3_URL", error);
	return error;
}

function whyNot(status: number, answer: string): string {
	const refused =
		status === 403
			? " (does it know AWS_ACCESS_KEY_ID, AWS_SECRET_ACCESS_KEY and AWS_REGION?)"
			: "";
	// Some stores add pages of what they have compared.
	const said = textIn(answer, "Message") || answer.slice(0, 200);
	return `It answered ${status}${refused}: ${said}`;
}

const isAway = ({ status }: Response) => status >= 500 || status === 429;

const firstRestMs = 100;
const mostTries = 7;

/** A store that is busy, or begins anew, is asked again a little later. */
async function send(address: string, request?: RequestInit): Promise<Response> {
	for (let tries = 1; ; tries++) {
		const isLast = tries === mostTries;
		const response = await answerTo(address, request).catch((error) => {
			if (!isLast && error !== silence) return undefined;
			noteOutage("S3_URL", error);
			throw new Error("The store can't be reached", { cause: error });
		});
		if (response && (isLast || !isAway(response))) return response;
		await response?.body?.cancel();
		await wait(firstRestMs * 2 ** (tries - 1));
	}
}

/** So long a store may think before it answers. What it is sent or sends then takes its time. */
const longestSilenceMs = 10_000;
const silence = new Error("It says nothing");

async function answerTo(
	address: string,
	request?: RequestInit,
): Promise<Response> {
	if (request?.body) return fetch(address, request);
	const limit = new AbortController();
	const timer = setTimeout(() => limit.abort(silence), longestSilenceMs);
	try {
		return await fetch(address, { ...request, signal: limit.signal });
	} finally {
		clearTimeout(timer);
	}
}

/** What stands in each element of this name; the store's answers are that simple. */
function allIn(xml: string, name: string): string[] {
	const elements = xml.matchAll(new RegExp(`<${name}>(.*?)</${name}>`, "gs"));
	return [...elements].map(([, content = ""]) => content);
}

const letters: Record<string, string> = {
	amp: "&",
	lt: "<",
	gt: ">",
	quot: '"',
	apos: "'",
};

function textIn(xml: string, name: string): string {
	return (allIn(xml, name)[0] ?? "").replace(
		/&(?:#(\d+)|#x([\da-f]+)|(\w+));/gi,
		(_, decimal, hex, letter) =>
			letters[letter] ??
			String.fromCodePoint(
				decimal ? Number(decimal) : Number.parseInt(hex, 16),
			),
	);
}
