import { existsSync, readFileSync } from "node:fs";
import type { IncomingMessage, ServerResponse } from "node:http";
import { join } from "node:path";
import send from "send";
import { contentTypeOf } from "../protocol/contentTypes.ts";
import { appHeaders } from "./appHeaders.ts";

/**
 * Serves the built app, compressed where the build left a smaller copy beside a
 * file. A missing file is a 404, never the start page.
 */
export function serveApp(
	folder: string,
	request: IncomingMessage,
	response: ServerResponse,
	/** The origin of people's files, unless it is the app's. */
	fileServer?: string,
): void {
	if (request.method !== "GET" && request.method !== "HEAD") {
		response.writeHead(405, { allow: "GET, HEAD" }).end();
		return;
	}
	const address = request.url ?? "/";
	if (!URL.canParse(address, "http://app")) {
		response.writeHead(400).end();
		return;
	}
	const { pathname } = new URL(address, "http://app");
	const path = pathname === "/" ? "/index.html" : pathname;
	if (fileServer && path === "/service-worker.js") {
		// It keeps the start page with its headers, which are others than the build's.
		const script = readFileSync(join(folder, path), "utf8");
		response.writeHead(200, {
			"content-type": contentTypeOf(path),
			"cache-control": "no-cache",
			...appHeaders("", fileServer),
		});
		const version = JSON.stringify(`-${encodeURIComponent(fileServer)}`);
		response.end(`${script}\nappFiles.versions["/"] += ${version};\n`);
		return;
	}
	const isCompressed =
		!request.headers.range &&
		/\bgzip\b/.test(String(request.headers["accept-encoding"])) &&
		existsSync(join(folder, `${path}.gz`));
	send(request, isCompressed ? `${path}.gz` : path, {
		root: folder,
		index: false,
		cacheControl: false,
	})
		.on("headers", (response: ServerResponse, sent: string) => {
			// An address may spell the same name in other ways.
			const file = isCompressed ? sent.replace(/\.gz$/, "") : sent;
			response.setHeader(
				"content-type",
				contentTypeOf(file) ?? "application/octet-stream",
			);
			if (isCompressed) response.setHeader("content-encoding", "gzip");
			response.setHeader("vary", "accept-encoding");
			const page = file.endsWith(".html")
				? readFileSync(file, "utf8")
				: undefined;
			response.setHeaders(
				new Map(Object.entries(appHeaders(page, fileServer))),
			);
			response.setHeader(
				"cache-control",
				// Built files carry their content's hash in their names.
				path.startsWith("/built/")
					? "public, max-age=31536000, immutable"
					: "no-cache",
			);
		})
		.on("directory", () => response.writeHead(404).end("Not found"))
		.pipe(response);
}
