/*
 * Lets an agent use the app as a person does, by the Model Context Protocol:
 *
 *   npm run --silent agent                    by standard input and output, as agents start it
 *   npm run agent -- --port 4100              by HTTP on this machine, with a token that it prints
 *   npm run agent -- --files FOLDER           films and photos to pick, and what the app saves
 *   npm run agent -- --show                   with the phone's screen in a window
 */
import { mkdirSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { parseArgs } from "node:util";
import { createServer } from "vite";

const { values } = parseArgs({
	options: {
		port: { type: "string" },
		files: { type: "string" },
		show: { type: "boolean" },
	},
});

// Standard output belongs to the protocol.
console.log = console.info = console.debug = console.error;

const data = mkdtempSync(join(tmpdir(), "klipora-agent-data-"));
process.on("exit", () => rmSync(data, { recursive: true, force: true }));
process.env.DATA_FOLDER = data;
const files = values.files
	? resolve(values.files)
	: mkdtempSync(join(tmpdir(), "klipora-agent-files-"));
mkdirSync(files, { recursive: true });

const vite = await createServer({
	logLevel: "error",
	// An agent's page stays as it is while somebody works on the code.
	server: { host: "localhost", port: 0, hmr: false, watch: null },
	plugins: [
		{
			name: "agent-page",
			transformIndexHtml: () => [
				{
					tag: "script",
					attrs: { type: "module", src: "/src/agent/main.ts" },
					injectTo: "head",
				},
			],
		},
	],
});
await vite.listen();
const { port } = vite.httpServer.address();
process.env.PORT = String(port);

const { serveTools } = await vite.ssrLoadModule("/scripts/agent/serveTools.ts");
const end = await serveTools({
	address: `http://localhost:${port}/`,
	files,
	port: values.port === undefined ? undefined : Number(values.port),
	isShown: values.show ?? false,
	onEnd: stop,
});

async function stop() {
	await end().catch(() => {});
	process.exit();
}
process.once("SIGINT", stop);
process.once("SIGTERM", stop);
