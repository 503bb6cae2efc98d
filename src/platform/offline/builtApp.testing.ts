/*
 * Builds the app in production mode into a temporary folder and serves that on this machine,
 * noting the address of each request. The caller may stop and start the server in turn, and ends
 * with `remove`, which also deletes the folder.
 */
import { execFileSync } from "node:child_process";
import { mkdtemp, rm } from "node:fs/promises";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { serveApp } from "../../../server/serveApp.ts";

/** Builds the app as users get it, and serves it until `remove`. */
export async function serveBuiltApp() {
	const folder = await mkdtemp(join(tmpdir(), "klipora-built-"));
	execFileSync(
		"npx",
		`vite build --outDir ${folder} --logLevel error --bypass-lock`.split(" "),
		{ env: { ...process.env, NODE_ENV: "production" } },
	);
	/** What was asked for, in order. */
	const requests: string[] = [];
	const server = createServer((request, response) => {
		requests.push(request.url ?? "");
		serveApp(folder, request, response);
	});
	// With 0 the system picks a free port at the first start; later starts reuse it, because a
	// service worker and its cache belong to one origin.
	let port = 0;
	async function start() {
		server.listen(port, "127.0.0.1");
		await new Promise((listening) => server.once("listening", listening));
		({ port } = server.address() as AddressInfo);
	}
	async function stop() {
		// Connections that are kept alive would otherwise hold up `close`.
		server.closeAllConnections();
		await new Promise((closed) => server.close(closed));
	}
	await start();
	return {
		folder,
		requests,
		address: `http://localhost:${port}/`,
		start,
		stop,
		remove: async () => {
			await stop();
			await rm(folder, { recursive: true });
		},
	};
}
