import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { openTestBackend } from "./testBackend.ts";
import { postgresPrograms, startPostgres } from "./testPostgres.ts";
import { visitorOf } from "./testVisitor.ts";

type DatabaseKind = "embedded" | "server";

/** What the server must work with alike. */
export const databaseKinds: DatabaseKind[] = postgresPrograms
	? ["embedded", "server"]
	: ["embedded"];

/** Serves a backend of its own until `close`. */
export async function openTestServer(databaseKind: DatabaseKind = "embedded") {
	const postgres =
		databaseKind === "server" ? await startPostgres() : undefined;
	const server = createServer((request, response) =>
		backend.answer(request, response),
	).listen(0, "127.0.0.1");
	server.keepAliveTimeout = 600_000;
	await new Promise((listening) => server.once("listening", listening));
	const { port } = server.address() as AddressInfo;
	const address = `http://localhost:${port}`;
	const backend = await openTestBackend(address, postgres?.url);
	return {
		address,
		mailedLink: backend.mailedLink,
		async close(): Promise<void> {
			server.closeAllConnections();
			server.close();
			await backend.close();
			await postgres?.stop();
		},
		visitor: () => visitorOf(address),
	};
}

export type TestServer = Awaited<ReturnType<typeof openTestServer>>;
