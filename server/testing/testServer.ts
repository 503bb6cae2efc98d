import { randomUUID } from "node:crypto";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import { createPhoneServer } from "../phoneServer.ts";
import type { Settings } from "../settings.ts";
import { openTestBackend } from "./testBackend.ts";
import { hasObjectStore, startBucket } from "./testBucket.ts";
import { postgresPrograms, startPostgres } from "./testPostgres.ts";
import { signInByMail, type Visitor, visitorOf } from "./testVisitor.ts";
import { allFiles, allRows } from "./whatIsKept.ts";

export type Surroundings = "all in itself" | "PostgreSQL and S3";

/** What the server must work with alike. */
export const surroundings: Surroundings[] =
	postgresPrograms && hasObjectStore
		? ["all in itself", "PostgreSQL and S3"]
		: ["all in itself"];

/** What is beside the server there, until `stop`. */
export async function startSurroundings(around: Surroundings) {
	const [postgres, bucket] =
		around === "all in itself"
			? []
			: await Promise.all([startPostgres(), startBucket()]);
	return {
		databaseUrl: postgres?.url,
		postgres,
		bucket,
		async stop(): Promise<void> {
			await Promise.all([postgres?.stop(), bucket?.stop()]);
		},
	};
}

/** Serves a backend of its own until `close`. */
export async function openTestServer(
	around: Surroundings = "all in itself",
	settings: Partial<Settings> = {},
) {
	const { databaseUrl, bucket, stop } = await startSurroundings(around);
	const server = createPhoneServer((request, response) => {
		backend.answer(request, response).catch((error) => {
			// A phone that was closed meanwhile is no fault, nor is the end of the server.
			if (!response.destroyed) throw error;
		});
	}).listen(0, "127.0.0.1");
	server.keepAliveTimeout = 600_000;
	await new Promise((listening) => server.once("listening", listening));
	const { port } = server.address() as AddressInfo;
	const address = `http://localhost:${port}`;
	const backend = await openTestBackend(address, {
		...settings,
		databaseUrl,
		bucket,
	});
	return {
		address,
		/** For another server beside this one. */
		shared: { databaseUrl, bucket },
		mailedLink: backend.mailedLink,
		database: backend.database,
		folder: backend.folder,
		allRows: () => allRows(backend.database),
		allFiles: () => allFiles(bucket ?? join(backend.folder, "files")),
		mailedCode: backend.mailedCode,
		async close(): Promise<void> {
			server.closeAllConnections();
			server.close();
			await backend.close();
			await stop();
		},
		visitor: (network?: string) => visitorOf(address, network),
		/** Somebody without an account. */
		async guest(network?: string): Promise<Visitor> {
			const visitor = visitorOf(address, network);
			await visitor("auth/sign-in/anonymous", {});
			return visitor;
		},
		/** Somebody with an account, on a phone of their own. */
		async member(name: string = randomUUID()): Promise<Visitor> {
			const visitor = visitorOf(address);
			await signInByMail(backend, visitor, `${name}@example.com`);
			return visitor;
		},
	};
}

export type TestServer = Awaited<ReturnType<typeof openTestServer>>;
