/*
 * Answers the app's requests for lists of GIFs or stickers and for single pictures, fetching both
 * from an outside service. A request must first find a key configured and a signed-in caller; then
 * its path decides between a list and a file. Reading a list also remembers where its pictures
 * lie, and a later request for a picture finds its address there by id, or asks the service for
 * that one medium. Lists and addresses are kept in memory only, up to a limit, and the oldest go
 * first.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { Readable } from "node:stream";
import { pipeline } from "node:stream/promises";
import type { ReadableStream } from "node:stream/web";
import { type Gif, type GifKind, gifListPath } from "../../protocol/gifs.ts";
import type { Room } from "../rooms.ts";

interface GifSettings {
	/** Without one the service is never asked. */
	gifKey?: string;
	/** Where the service answers. */
	gifService: string;
}

interface Rendition {
	url?: string;
	width?: string;
	height?: string;
}

/** What this server reads of the service's answers. */
interface Medium {
	id?: unknown;
	title?: unknown;
	images?: { original?: Rendition; fixed_width?: Rendition };
}

const page = 48;
const answerLimitMs = 10_000;
const mostRemembered = 5000;
const mostLists = 500;
const listLifeMs = 3_600_000;

/** What may stand in a path. */
const plainId = /^[\w-]{1,64}$/;

/**
 * Asks the GIF service for the app, so that the operator's key stays here; what is not for
 * everybody is left out.
 */
export class GifService implements Room {
	readonly addresses: Room["addresses"] = {
		[gifListPath]: (request, response, findCaller) =>
			this.answer(request, response, findCaller),
	};

	/** What was listed last, by what was asked: the service answers a key only so often. */
	readonly #lists = new Map<string, { gifs: Promise<Gif[]>; until: number }>();

	/** Where the pictures lie that were listed last, by their ids. */
	readonly #renditions = new Map<string, { small: string; whole: string }>();

	constructor(private readonly settings: GifSettings) {}

	async answer(
		request: IncomingMessage,
		response: ServerResponse,
		findCaller: () => Promise<unknown>,
	): Promise<void> {
		const url = new URL(request.url ?? "", "http://localhost");
		// The path stays percent-encoded here: "/api/gifs/a-B_1/whole" gives the id "a-B_1" and
		// the size "whole". With anything after those the request is refused.
		const [id, size, ...rest] = url.pathname
			.slice(gifListPath.length)
			.split("/")
			.filter(Boolean);
		if (!this.settings.gifKey)
			return send(response, 404, "There is no GIF service");
		if (!(await findCaller()))
			return send(response, 401, "Nobody is signed in");
		try {
			if (id === undefined)
				send(response, 200, { gifs: await this.#list(url.searchParams) });
			else if (
				plainId.test(id) &&
				(size === "small" || size === "whole") &&
				!rest.length
			)
				await this.#sendFile(response, id, size);
			else send(response, 400, "There is no such GIF");
		} catch (error) {
			// Its address holds the key: nothing of the request is told.
			console.error("The GIF service does not answer:", (error as Error).name);
			// A picture that breaks off midway has sent its status already, so only cutting the
			// connection can show that it is not whole.
			if (response.headersSent) response.destroy();
			else send(response, 502, "The GIF service does not answer");
		}
	}

	#list(wanted: URLSearchParams): Promise<Gif[]> {
		const kind: GifKind = wanted.get("kind") === "sticker" ? "sticker" : "gif";
		const search = (wanted.get("search") ?? "")
			.trim()
			.toLowerCase()
			.slice(0, 50);
		// Text that is no number and negative numbers count as 0, and "48.9" becomes 48.
		const from = Math.max(0, Math.trunc(Number(wanted.get("from")) || 0));
		const asked = JSON.stringify([kind, search, from]);
		const known = this.#lists.get(asked);
		if (known && known.until > Date.now()) return known.gifs;
		// Not awaited: the promise itself is remembered, so those who ask while it is pending
		// share one request.
		const gifs = this.#fetchList(kind, search, from);
		// A Map leaves a key that is set again at its old place. Deleting it first moves it to the
		// end; otherwise a renewed list could be dropped as the oldest.
		this.#lists.delete(asked);
		this.#lists.set(asked, { gifs, until: Date.now() + listLifeMs });
		forgetOldest(this.#lists, mostLists);
		// A failure isn't remembered for the hour, so the next request asks anew. The caller still
		// gets the rejection from the promise that is returned.
		gifs.catch(() => this.#lists.delete(asked));
		return gifs;
	}

	async #fetchList(
		kind: GifKind,
		search: string,
		from: number,
	): Promise<Gif[]> {
		const { data } = await this.#ask<{ data?: Medium[] }>(
			`${kind}s/${search ? "search" : "trending"}`,
			{
				...(search && { q: search }),
				limit: String(page),
				offset: String(from),
			},
		);
		// Media that can't be used vanish here, so a list may hold fewer than were asked for.
		return (data ?? []).flatMap((medium) => this.#remember(medium) ?? []);
	}

	async #ask<Answer>(
		path: string,
		values: Record<string, string> = {},
	): Promise<Answer> {
		const url = new URL(`/v1/${path}`, this.settings.gifService);
		url.search = new URLSearchParams({
			api_key: this.settings.gifKey as string,
			rating: "pg-13",
			...values,
		}).toString();
		const answer = await fetch(url, {
			signal: AbortSignal.timeout(answerLimitMs),
		});
		if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
		return (await answer.json()) as Answer;
	}

	#remember({ id, title, images }: Medium): Gif | undefined {
		const { original, fixed_width: small } = images ?? {};
		const whole = original?.url;
		if (typeof id !== "string" || !plainId.test(id) || !whole) return undefined;
		this.#renditions.delete(id);
		this.#renditions.set(id, { small: small?.url ?? whole, whole });
		forgetOldest(this.#renditions, mostRemembered);
		// Sizes come as text: "200" and "100" give 2. A missing one gives NaN and a height of "0"
		// gives no finite number; both end as 1.
		const aspect = Number(original.width) / Number(original.height);
		return {
			id,
			title: typeof title === "string" ? title : "",
			aspect: aspect > 0 && Number.isFinite(aspect) ? aspect : 1,
		};
	}

	async #sendFile(
		response: ServerResponse,
		id: string,
		size: "small" | "whole",
	): Promise<void> {
		// The address may have been forgotten, or this server may have started anew since the app
		// got its list.
		if (!this.#renditions.has(id)) {
			const { data } = await this.#ask<{ data?: Medium }>(`gifs/${id}`);
			if (data) this.#remember(data);
		}
		const address = this.#renditions.get(id)?.[size];
		if (!address || !this.#isOfService(address))
			return send(response, 404, "There is no such GIF");
		const file = await fetch(address, {
			signal: AbortSignal.timeout(answerLimitMs * 3),
		});
		const type = file.headers.get("content-type") ?? "";
		// Checked before any header goes out, so that a failure can still be answered with 502.
		if (!file.ok || !file.body || !/^image\/(gif|webp)/.test(type))
			throw new Error(`HTTP ${file.status}`);
		response.writeHead(200, {
			"content-type": type,
			"cache-control": "public, max-age=86400",
		});
		await pipeline(Readable.fromWeb(file.body as ReadableStream), response);
	}

	/** Answers can't send this server to just any address. */
	#isOfService(address: string): boolean {
		const { origin, protocol, hostname } = new URL(address);
		const service = new URL(this.settings.gifService);
		// The last two labels: with a service at api.example.org, pictures from media.example.org
		// pass over https. The dot put before the domain keeps out badexample.org.
		const domain = service.hostname.split(".").slice(-2).join(".");
		return (
			origin === service.origin ||
			(protocol === "https:" && hostname.endsWith(`.${domain}`))
		);
	}
}

/**
 * A Map lists its keys in the order they were added, so the first is the oldest. One is dropped
 * per call, which is enough because it is called after each single addition.
 */
function forgetOldest(map: Map<string, unknown>, most: number): void {
	const [oldest] = map.keys();
	if (map.size > most && oldest !== undefined) map.delete(oldest);
}

function send(
	response: ServerResponse,
	status: number,
	answer: object | string,
) {
	const body = typeof answer === "string" ? { message: answer } : answer;
	response.writeHead(status, { "content-type": "application/json" });
	response.end(JSON.stringify(body));
}
