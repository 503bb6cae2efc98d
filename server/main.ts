import { fileURLToPath } from "node:url";
import { openBackend } from "./backend.ts";
import { createPhoneServer } from "./phoneServer.ts";
import { serveRemoteUi } from "./remoteUi.ts";
import { serveApp } from "./serveApp.ts";
import { readSettings } from "./settings.ts";

const settings = readSettings();
const { port, bucket } = settings;
const fileServer = bucket && new URL(bucket.address).origin;
const app = fileURLToPath(new URL("../app/", import.meta.url));
let backend: ReturnType<typeof openBackend>;

function open(): void {
	backend = openBackend({ ...settings, app });
	backend.catch((error) => {
		console.error("Accounts don't work:", error);
		// A database that runs beside this server may start later.
		if (settings.databaseUrl) setTimeout(open, 5000);
	});
}

const server = createPhoneServer(async (request, response) => {
	try {
		if (request.url?.startsWith("/api/")) {
			const open = await backend.catch(() => undefined);
			// Phones ask again until the database is there.
			if (open) await open.answer(request, response);
			else response.writeHead(503).end();
		} else if (!serveRemoteUi(settings.folder, request, response))
			serveApp(app, request, response, fileServer);
	} catch (error) {
		// A phone that has lost its connection is no fault.
		if (!request.errored) console.error(error);
		if (!response.headersSent) response.writeHead(500);
		response.end();
	}
})
	.on("error", (error: NodeJS.ErrnoException) => {
		// Not just any other port: the browser keeps people's projects by address.
		if (error.code !== "EADDRINUSE") throw error;
		console.error(
			`Port ${port} is in use. Choose another: PORT=8081 npm start`,
		);
		process.exit(1);
	})
	// A crowd that comes at once turns nobody away at the door.
	.listen({ port, host: "127.0.0.1", backlog: 4096 }, () => {
		// Nobody has to wait for it to edit.
		open();
		console.log(`Klipora is ready at http://localhost:${port}`);
	});

for (const signal of ["SIGINT", "SIGTERM"] as const)
	process.once(signal, async () => {
		server.close();
		server.closeAllConnections();
		await backend?.then(({ close }) => close()).catch(() => {});
		process.exit();
	});
