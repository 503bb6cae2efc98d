import { showPushedNotices } from "./pushedNotices.ts";

/**
 * Keeps the app's files on the device, so that it starts and works without a
 * network. The build puts in the list of all files with what tells their
 * versions apart; a file is kept under both, and so stays through every update
 * that does not change it.
 */
declare const appFiles: {
	versions: Record<string, string>;
	/** Fetched at once; the rest is kept when it is first used. */
	needed: string[];
};

interface WaitingEvent extends Event {
	waitUntil(work: Promise<unknown>): void;
}
interface FetchEvent extends WaitingEvent {
	request: Request;
	respondWith(response: Promise<Response>): void;
}
interface Scope extends EventTarget {
	skipWaiting(): Promise<void>;
	clients: { claim(): Promise<void>; matchAll(): Promise<unknown[]> };
}
const scope = self as unknown as Scope;
const kept = caches.open("app-files");

function isContent(path: string): boolean {
	return /^\/(assets|packages)\//.test(path);
}

function isAppFile(path: string): boolean {
	return Object.hasOwn(appFiles.versions, path) || isContent(path);
}

/** The versions of the content that the app ships, which is too much to list here. */
let content: Promise<Record<string, string>> | undefined;

function contentVersions(event: WaitingEvent): Promise<Record<string, string>> {
	content ??= load("/asset-index.json", event)
		.then((response) => response.json())
		.then((index: Record<string, [size: number, version: string]>) =>
			Object.fromEntries(
				Object.entries(index).map(([path, [, version]]) => [
					encodeURI(`/${path}`),
					version,
				]),
			),
		)
		.catch((error) => {
			content = undefined;
			throw error;
		});
	return content;
}

async function versionOf(
	path: string,
	event: WaitingEvent,
): Promise<string | undefined> {
	return appFiles.versions[path] ?? (await contentVersions(event))[path];
}

/**
 * The file as this version of the app knows it; it is kept while it is being used.
 * Pages look for content under the same key and keep it under that, too.
 */
async function load(path: string, event: WaitingEvent): Promise<Response> {
	const version = await versionOf(path, event);
	if (!version) return fetch(path);
	const key = `${path}?${version}`;
	const cache = await kept;
	const found = await cache.match(key);
	if (found) return found;
	const response = await fetch(path);
	if (response.ok) event.waitUntil(cache.put(key, response.clone()));
	return response;
}

async function install(event: WaitingEvent): Promise<void> {
	const responses = await Promise.all(
		appFiles.needed.map((path) => load(path, event)),
	);
	if (!responses.every(({ ok }) => ok))
		throw new Error("The new version could not be loaded");
}

/**
 * A page that was open before an update still asks for the files of its own version. They are
 * the same for everybody, whatever a server in between says they vary by.
 */
async function loadOlder(request: Request): Promise<Response> {
	const found = await kept
		.then((cache) =>
			cache.match(request, { ignoreSearch: true, ignoreVary: true }),
		)
		.catch(() => undefined);
	return found ?? fetch(request);
}

/** Nobody needs the files of older versions when the app opens and no page of it was there. */
async function forgetOldFiles(event: WaitingEvent): Promise<void> {
	if ((await scope.clients.matchAll()).length > 0) return;
	const current = { ...(await contentVersions(event)), ...appFiles.versions };
	const cache = await kept;
	for (const { url } of await cache.keys()) {
		const { pathname, search } = new URL(url);
		if (search !== `?${current[pathname]}`) await cache.delete(url);
	}
}

/** Players ask for parts of a file, and some accept nothing else. */
async function partOf(response: Response, range: string): Promise<Response> {
	const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? [];
	if (!response.ok || first === undefined) return response;
	const file = await response.blob();
	const start = Number(first);
	const end = Math.min(last ? Number(last) : file.size, file.size - 1);
	return new Response(file.slice(start, end + 1), {
		status: 206,
		headers: {
			"content-type": response.headers.get("content-type") ?? "",
			"content-range": `bytes ${start}-${end}/${file.size}`,
		},
	});
}

scope.addEventListener("install", (event) => {
	// Taking over can take minutes while pages keep the older version busy, so that
	// starts now and not when the user wants to update. Open pages stay as they are.
	void scope.skipWaiting();
	(event as WaitingEvent).waitUntil(install(event as WaitingEvent));
});

scope.addEventListener("activate", (event) => {
	(event as WaitingEvent).waitUntil(scope.clients.claim());
});

scope.addEventListener("fetch", (event) => {
	const { request } = event as FetchEvent;
	const { origin, pathname, search } = new URL(request.url);
	if (request.method !== "GET" || origin !== location.origin) return;
	// A page that names the version keeps the file itself, and can stop loading it.
	if (search && isContent(pathname)) return;
	if (!isAppFile(pathname)) {
		if (pathname.startsWith("/built/"))
			(event as FetchEvent).respondWith(loadOlder(request));
		return;
	}
	if (request.mode === "navigate")
		(event as FetchEvent).waitUntil(forgetOldFiles(event as FetchEvent));
	const range = request.headers.get("range");
	// A browser whose storage fails still gets the app.
	const response = load(pathname, event as FetchEvent).catch(() =>
		fetch(request),
	);
	(event as FetchEvent).respondWith(
		range ? response.then((whole) => partOf(whole, range)) : response,
	);
});

scope.addEventListener("message", (event) => {
	const message = event as MessageEvent<string[] | "take over"> & WaitingEvent;
	if (message.data === "take over") {
		void scope.skipWaiting();
		return;
	}
	message.waitUntil(
		Promise.all(
			message.data.filter(isAppFile).map((path) => load(path, message)),
		),
	);
});

showPushedNotices();
