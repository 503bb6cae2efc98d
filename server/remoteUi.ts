import { readFile, stat } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { join } from "node:path";
import { type ParseError, parseTree } from "jsonc-parser";
import send from "send";
import { contentTypeOf } from "../protocol/contentTypes.ts";
import { checkDocument } from "../protocol/remoteUi/checkDocument.ts";
import { appHeaders } from "./appHeaders.ts";

const place = "/remote_ui/";

/**
 * Answers with what the operator has put into the folder `remote_ui` for all apps: screens,
 * and their pictures and films. False when something else is asked for.
 */
export function serveRemoteUi(
	folder: string,
	request: IncomingMessage,
	response: ServerResponse,
): boolean {
	const address = request.url ?? "/";
	if (!URL.canParse(address, "http://app")) return false;
	// Only once it is tidied up does an address tell where it leads.
	const { pathname } = new URL(address, "http://app");
	if (!pathname.startsWith(place)) return false;
	const notFound = () => response.writeHead(404).end("Not found");
	const answer = () =>
		send(request, pathname.slice(place.length - 1), {
			root: join(folder, "remote_ui"),
			index: false,
			cacheControl: false,
		})
			.on("headers", (response: ServerResponse, sent: string) => {
				const type = contentTypeOf(sent) ?? "application/octet-stream";
				response.setHeader("content-type", type);
				response.setHeaders(new Map(Object.entries(appHeaders())));
				response.setHeader("cache-control", "no-cache");
			})
			.on("directory", notFound)
			.pipe(response);
	void isSound(folder, pathname).then((is) => (is ? answer() : notFound()));
	return true;
}

/** What reads each kind of document, and fails where it is wrong. */
const readers: Record<string, (text: string) => unknown> = {
	json: readJson,
	rfwtxt: checkDocument,
};

/** Files of documents, by when they were changed last, with whether they are right. */
const known = new Map<string, { changed: number; isRight: boolean }>();

/** Phones show the app's own tour when a document is missing: one with a mistake is, and the operator hears of it once. */
async function isSound(folder: string, pathname: string): Promise<boolean> {
	const [, kind = ""] = /^[\w./-]+\.(\w+)$/.exec(pathname) ?? [];
	const read = Object.hasOwn(readers, kind) && readers[kind];
	if (!read) return true;
	const path = join(folder, pathname);
	const changed = await stat(path).then(
		({ mtimeMs }) => mtimeMs,
		() => undefined,
	);
	if (changed === undefined) return true;
	const before = known.get(path);
	if (before?.changed === changed) return before.isRight;
	let isRight = true;
	try {
		read(await readFile(path, "utf8"));
	} catch (error) {
		isRight = false;
		console.error(`${path} is left aside: ${(error as Error).message}`);
	}
	known.set(path, { changed, isRight });
	return isRight;
}

function readJson(text: string): void {
	const errors: ParseError[] = [];
	parseTree(text, errors, { disallowComments: true });
	const [error] = errors;
	if (!error) return;
	const line = text.slice(0, error.offset).split("\n").length;
	throw new Error(`Line ${line}: this is no JSON from here on`);
}
