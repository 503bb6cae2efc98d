import { fileURLToPath } from "node:url";
import { openBackend } from "./backend.ts";
import { FolderInUseError } from "./database/claimFolder.ts";
import { ClosedDatabaseError } from "./database/embeddedDatabase.ts";
import { NewerDatabaseError } from "./database/updateTables.ts";
import { NoRoomError } from "./files/diskRoom.ts";
import { logFault, sentenceOf, wasAwaySince } from "./outages.ts";
import { createPhoneServer, finishAnswers } from "./phoneServer.ts";
import { serveRemoteUi } from "./remoteUi.ts";
import { serveApp } from "./serveApp.ts";
import { readSettings, SettingError } from "./settings.ts";

/** Whoever runs the server has to do something first. */
function giveUp(reason: string): never {
	console.error(reason);
	process.exit(1);
}

function settingsOrEnd() {
	try {
		return readSettings();
	} catch (error) {
		if (error instanceof SettingError) giveUp(error.message);
		throw error;
	}
}

const settings = settingsOrEnd();
const { port, bucket } = settings;
const fileServer = bucket && new URL(bucket.address).origin;
const app = fileURLToPath(new URL("../app/", import.meta.url));
let backend: ReturnType<typeof openBackend>;
let lastFailure = "";

function open(): void {
	backend = openBackend({ ...settings, app });
	backend.catch((error) => {
		if (error instanceof NewerDatabaseError) giveUp(error.message);
		// The operator can change that while this server runs.
		const isPassing =
			error instanceof FolderInUseError || error instanceof NoRoomError;
		const isExplained = isPassing || error instanceof ClosedDatabaseError;
		if (error.message !== lastFailure)
			logFault(isExplained ? error.message : error);
		lastFailure = error.message;
		// A database that runs beside this server may start later.
		if (isPassing || settings.databaseUrl) setTimeout(open, 2000);
	});
}

const server = createPhoneServer(async (request, response) => {
	const askedAt = Date.now();
	try {
		if (request.url?.startsWith("/api/")) {
			const open = await backend.catch(() => undefined);
			// Phones ask again until the database is there.
			if (open) await open.answer(request, response);
			else response.writeHead(503).end();
		} else if (!serveRemoteUi(settings.folder, request, response))
			serveApp(app, request, response, fileServer);
	} catch (error) {
		// Phones ask again after a 503.
		const isPassing = wasAwaySince(askedAt);
		// A phone that has lost its connection is no fault.
		if (!request.errored && !isPassing) console.error(error);
		if (!response.headersSent) response.writeHead(isPassing ? 503 : 500);
		response.end();
	}
})
	.on("error", (error: NodeJS.ErrnoException) => {
		// Not just any other port: the browser keeps people's projects by address.
		giveUp(
			error.code === "EADDRINUSE"
				? `Port ${port} is in use. Choose another: PORT=8081 npm start`
				: `PORT ${port} can't be opened: ${sentenceOf(error)}`,
		);
	})
	// A crowd that comes at once turns nobody away at the door.
	.listen({ port, host: "127.0.0.1", backlog: 4096 }, () => {
		// Whatever breaks for one person, all others are served on.
		process.on("uncaughtException", (error) => console.error(error));
		// Nobody has to wait for it to edit.
		open();
		console.log(`Klipora is ready at http://localhost:${port}`);
	});

/** Whoever is being answered gets the answer; jobs at work are left to other servers. */
async function end(): Promise<void> {
	const open = await Promise.race([backend, undefined]).catch(() => undefined);
	open?.endStreams();
	await finishAnswers(server);
	await open?.close().catch(console.error);
	process.exit();
}

let isEnding = false;
for (const signal of ["SIGINT", "SIGTERM"] as const)
	process.on(signal, () => {
		// A terminal tells all its programs, and those that started them pass it on once more.
		if (!isEnding) void end();
		isEnding = true;
	});
