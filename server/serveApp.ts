import { createReadStream } from "node:fs";
import { stat } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { join, normalize, sep } from "node:path";
import { pipeline } from "node:stream/promises";
import { contentTypeOf } from "../protocol/contentTypes.ts";

/** Serves the built app. A missing file is a 404, never the start page. */
export async function serveApp(
	folder: string,
	request: IncomingMessage,
	response: ServerResponse,
): Promise<void> {
	if (request.method !== "GET" && request.method !== "HEAD") {
		response.writeHead(405, { allow: "GET, HEAD" }).end();
		return;
	}
	let path: string;
	try {
		path = decodeURIComponent(
			new URL(request.url ?? "/", "http://app").pathname,
		);
	} catch {
		response.writeHead(400).end();
		return;
	}
	const file = join(folder, normalize(path === "/" ? "/index.html" : path));
	const found =
		file.startsWith(join(folder, sep)) && !path.includes("\0")
			? await stat(file).catch(() => undefined)
			: undefined;
	if (!found?.isFile()) {
		response.writeHead(404, { "content-type": "text/plain" }).end("Not found");
		return;
	}
	response.writeHead(200, {
		"content-type": contentTypeOf(file) ?? "application/octet-stream",
		"content-length": found.size,
		// Built files carry their content's hash in their names.
		"cache-control": path.startsWith("/built/")
			? "public, max-age=31536000, immutable"
			: "no-cache",
		"x-content-type-options": "nosniff",
	});
	if (request.method === "HEAD") response.end();
	else await pipeline(createReadStream(file), response);
}
