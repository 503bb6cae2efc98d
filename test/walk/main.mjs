// Goes on from screens.mjs, which tells the options.
import { execFileSync } from "node:child_process";
import { rmSync } from "node:fs";
import { join, resolve } from "node:path";
import { parseArgs } from "node:util";
import { createServer } from "vite";
import { root } from "../../scripts/install.mjs";

const { values } = parseArgs({
	options: {
		language: { type: "string", default: "en" },
		theme: { type: "string", default: "dark" },
		size: { type: "string", default: "390x844" },
		text: { type: "string", default: "100" },
		only: { type: "string", default: "" },
		to: { type: "string" },
		built: { type: "string" },
		list: { type: "boolean" },
	},
});

/** Builds the app as it stands here, unless `--built` names a folder that has it. */
function buildApp() {
	const folder = join(root, ".cache", `screens-${process.pid}`);
	console.log("Building the app …");
	execFileSync(
		"npx",
		`vite build --outDir ${folder} --logLevel error --bypass-lock`.split(" "),
		{ stdio: "inherit", env: { ...process.env, NODE_ENV: "production" } },
	);
	process.once("exit", () => rmSync(folder, { recursive: true, force: true }));
	return folder;
}

// Like the tests: Node alone does not read all of these files.
const vite = await createServer({
	logLevel: "error",
	appType: "custom",
	server: { middlewareMode: true, hmr: false, watch: null, ws: false },
	optimizeDeps: { noDiscovery: true, include: [] },
});
const { listScreens, takePictures } = await vite.ssrLoadModule(
	"/test/walk/takePictures.ts",
);
if (values.list) console.log(listScreens());
else {
	const [width, height] = values.size.split(/\D+/).map(Number);
	const { language, theme, only } = values;
	const text = Number(values.text);
	const missed = await takePictures({
		app: resolve(values.built ?? buildApp()),
		folder: resolve(
			values.to ??
				`.cache/screens/${language}-${theme}-${width}x${height}-${text}`,
		),
		only,
		phone: { language, theme, width, height, text },
	});
	process.exitCode = missed ? 1 : 0;
}
await vite.close();
process.exit();
