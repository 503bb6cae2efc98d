import { serveRemoteUi } from "../server/remoteUi.ts";

/** Lets the development server answer with the same code as the real one; that starts once, so restart after changes to it. */
export function apiServer() {
	return {
		name: "api-server",
		apply: "serve",
		configureServer(server) {
			let backend;
			async function open() {
				const { openBackend } =
					await server.ssrLoadModule("/server/backend.ts");
				const { readSettings } = await server.ssrLoadModule(
					"/server/settings.ts",
				);
				const port = String(server.config.server.port ?? 5173);
				return openBackend(readSettings({ PORT: port, ...process.env }));
			}
			server.httpServer?.once("close", async () => (await backend)?.close());
			server.middlewares.use(async (request, response, next) => {
				const folder = process.env.DATA_FOLDER || "data";
				if (serveRemoteUi(folder, request, response)) return;
				if (!request.url.startsWith("/api/")) return next();
				try {
					backend ??= open();
					await (await backend).answer(request, response);
				} catch (error) {
					next(error);
				}
			});
		},
	};
}
