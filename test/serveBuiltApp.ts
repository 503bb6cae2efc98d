import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { inject } from "vitest";
import type { Backend } from "../server/backend.ts";
import { serveApp } from "../server/serveApp.ts";

/** Serves the built app, or another folder, until `stop`. */
export async function serveBuiltApp(folder = inject("builtApp")) {
	/** What was asked for, in order. */
	const requests: string[] = [];
	/** Paths that never get an answer, as on a network that has gone quiet. */
	const unanswered = new Set<string>();
	const app = {
		requests,
		unanswered,
		/** Answers what the app asks below /api/; nobody does without one. */
		backend: undefined as Backend | undefined,
		/** The origin of people's files, where they lie on a server of their own. */
		fileServer: undefined as string | undefined,
		address: "",
		start,
		stop,
	};
	const server = createServer((request, response) => {
		const path = request.url ?? "";
		requests.push(path);
		if (unanswered.has(path)) return;
		const { backend } = app;
		if (backend && path.startsWith("/api/"))
			backend.answer(request, response).catch((error) => {
				// A phone that was closed meanwhile is no fault, nor is the end of the server.
				if (!response.destroyed && app.backend === backend) throw error;
			});
		else serveApp(folder, request, response, app.fileServer);
	});
	let port = 0;
	async function start() {
		server.listen(port, "127.0.0.1");
		await new Promise((listening) => server.once("listening", listening));
		({ port } = server.address() as AddressInfo);
	}
	async function stop() {
		server.closeAllConnections();
		await new Promise((closed) => server.close(closed));
	}
	await start();
	app.address = `http://localhost:${port}/`;
	return app;
}
