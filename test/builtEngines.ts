import { build, type Plugin, type Rolldown } from "vite";
import { developmentHeaders } from "../server/appHeaders.ts";
import app from "../vite.config.ts";

const folder = "/built-engines/";

/** By the place of their sources. */
const built = new Map<string, Promise<Rolldown.RolldownOutput>>();

/**
 * Serves each engine's program in one piece, as the built app has it. Its sources are up to two
 * hundred files, which the browser would fetch anew whenever the engine starts.
 */
export function builtEngines(): Plugin {
	return {
		name: "built-engines",
		configureServer({ middlewares }) {
			middlewares.use((request, response, next) => {
				const address = new URL(request.url ?? "", "http://localhost");
				const { pathname, searchParams } = address;
				const source = /engine\/\w+\/main\.ts/.exec(pathname)?.[0];
				if (!source) return next();
				const place = `${folder}${source}/`;
				if (searchParams.has("worker_file")) {
					const location = `${place}main.js`;
					response.writeHead(302, { ...developmentHeaders, location }).end();
				} else if (pathname.startsWith(place))
					readBuilt(source, place, pathname.slice(place.length)).then(
						({ headers, content }) => {
							response
								.writeHead(200, { ...developmentHeaders, ...headers })
								.end(content);
						},
						next,
					);
				else next();
			});
		},
		hotUpdate: () => built.clear(),
	};
}

async function readBuilt(source: string, place: string, name: string) {
	const building = built.get(source) ?? buildEngine(source, place);
	built.set(source, building);
	const { output } = await building;
	const file = output.find(({ fileName }) => fileName === name);
	if (!file) throw new Error(`${source} has no ${name}`);
	const headers = {
		"content-type": name.endsWith(".wasm")
			? "application/wasm"
			: "text/javascript",
		// The names of all others tell what is in them.
		"cache-control":
			name === "main.js" ? "no-store" : "immutable, max-age=9999",
	};
	return { headers, content: file.type === "chunk" ? file.code : file.source };
}

const buildEngine = (source: string, base: string) =>
	build({
		configFile: false,
		publicDir: false,
		logLevel: "error",
		base,
		resolve: app.resolve,
		build: {
			write: false,
			target: "es2023",
			minify: false,
			modulePreload: false,
			rolldownOptions: {
				input: source,
				preserveEntrySignatures: "strict",
				output: { entryFileNames: "main.js" },
			},
		},
		worker: { format: "es" },
	}) as Promise<Rolldown.RolldownOutput>;
