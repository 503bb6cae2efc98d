import type { IncomingMessage, ServerResponse } from "node:http";
import { join } from "node:path";
import send from "send";
import { contentTypeOf } from "../protocol/contentTypes.ts";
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
		.on("directory", () => response.writeHead(404).end("Not found"))
		.pipe(response);
	return true;
}
