import { mostStartScript, startScriptOf } from "../test/startScript.mjs";
import { withBuiltApp } from "./builtApp.mjs";

/** How much script a phone fetches until home can be used. */
export default async function (run) {
	await withBuiltApp(run, async (page, app) => {
		const size = await startScriptOf(page, app.outDir);
		run.report("start-script-kb", size, "KB", mostStartScript);
	});
}
