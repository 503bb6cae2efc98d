import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { openTestBackend } from "./testBackend.ts";

/** Serves a backend of its own until `close`. */
export async function openTestServer() {
	const server = createServer((request, response) =>
		backend.answer(request, response),
	).listen(0, "127.0.0.1");
	await new Promise((listening) => server.once("listening", listening));
	const { port } = server.address() as AddressInfo;
	const address = `http://localhost:${port}`;
	const backend = await openTestBackend(address);
	return {
		address,
		mailedLink: backend.mailedLink,
		async close(): Promise<void> {
			server.closeAllConnections();
			server.close();
			await backend.close();
		},
		/** A browser that keeps its cookies. */
		visitor() {
			const cookies = new Map<string, string>();
			return async (path: string, data?: object, signal?: AbortSignal) => {
				const response = await fetch(`${address}/api/${path}`, {
					method: data ? "POST" : "GET",
					redirect: "manual",
					headers: {
						"content-type": "application/json",
						origin: address,
						cookie: [...cookies].map((pair) => pair.join("=")).join("; "),
					},
					body: data && JSON.stringify(data),
					signal,
				});
				for (const cookie of response.headers.getSetCookie()) {
					const [, name = "", value = ""] =
						/^([^=]+)=([^;]*)/.exec(cookie) ?? [];
					cookies.set(name, value);
				}
				return response;
			};
		},
	};
}

export type TestServer = Awaited<ReturnType<typeof openTestServer>>;
export type Visitor = ReturnType<TestServer["visitor"]>;
