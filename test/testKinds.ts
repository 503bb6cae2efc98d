import { setFlagsFromString } from "node:v8";
import { createServer, type Plugin } from "vite";
import type { Backend } from "../server/backend.ts";
import { translateLess } from "./translateLess.ts";

/** Kinds of jobs that only tests know. */
const kinds = {
	"/test/negative": {
		by: ["server"],
		files: { image: "photo" },
		options: {},
		result: "png",
		price: { each: 1 },
		lane: "quick",
	},
	"/test/repaint": {
		by: ["server"],
		files: { image: "photo", mask: "photo" },
		options: {},
		result: "png",
		price: { each: 1 },
		lane: "quick",
	},
};

/**
 * Adds them to the app, and has the real server answer it, which knows them, too, and has a
 * folder of its own.
 */
export function testKinds(): Plugin {
	const transform = (code: string, id: string) => {
		if (id.endsWith("/protocol/jobs.ts"))
			return `${code}\nObject.assign(jobKinds, ${JSON.stringify(kinds)});`;
		if (id.endsWith("/server/jobs/work.ts"))
			return `${code}\nimport { testWorks } from "../../test/testWorks.ts";\nObject.assign(files, testWorks);`;
	};
	const own: Plugin = { name: "test-kinds", enforce: "pre", transform };
	let server: Promise<{ backend: Backend; close(): Promise<void> }> | undefined;
	/** Its modules are loaded apart from those of the tests. */
	async function open() {
		setFlagsFromString(translateLess);
		const vite = await createServer({
			configFile: false,
			appType: "custom",
			plugins: [own],
			server: { middlewareMode: true, ws: false, watch: null },
			// It has no pages, and no packages to make ready for them.
			optimizeDeps: { noDiscovery: true },
		});
		const load = (path: string) => vite.ssrLoadModule(path);
		const { openTestBackend } = (await load(
			"/server/testing/testBackend.ts",
		)) as typeof import("../server/testing/testBackend.ts");
		const backend = await openTestBackend("http://localhost/");
		return {
			backend,
			async close() {
				await backend.close();
				await vite.close();
			},
		};
	}
	return {
		...own,
		configureServer({ httpServer, middlewares }) {
			httpServer?.once("close", async () => (await server)?.close());
			middlewares.use(async (request, response, next) => {
				if (!request.url?.startsWith("/api/")) return next();
				server ??= open();
				const { backend } = await server;
				// A page that goes in the middle of a request must not end all tests.
				await backend.answer(request, response).catch(next);
			});
		},
	};
}
