import { execFileSync } from "node:child_process";
import { rmSync } from "node:fs";
import { join } from "node:path";
import { unpackDebianPackages } from "../debianPackages.mjs";
import { openEnginePage } from "../enginePage.mjs";
import { debianPackages, pictures } from "./pictures.mjs";

/** A browser page in which the engine draws looks on the pictures for previews. */
export async function openStudio() {
	const folder = unpackDebianPackages(debianPackages);
	const { page, close: closePage } = await openEnginePage();
	// The engine has a folder of that name, too.
	await page.route(/^[^/]*\/\/[^/]*\/pictures\//, (route) => {
		const name = route.request().url().split("/").at(-1);
		return route.fulfill({ path: square(folder, name) });
	});
	return {
		page,
		/** What `drawLook` takes, with pictures by their names; gives files as bytes. */
		async draw(drawing) {
			const frames = await page.evaluate(
				async (drawing) => {
					const { drawLook } = await import("/content/previews/drawLook.ts");
					return drawLook(drawing);
				},
				{
					...drawing,
					pictures: drawing.pictures.map((name) => `/pictures/${name}`),
				},
			);
			return frames.map((frame) => Buffer.from(frame, "base64"));
		},
		async close() {
			await closePage();
			rmSync(folder, { recursive: true });
		},
	};
}

function square(folder, name) {
	const { file, cut } = pictures[name];
	const path = join(folder, `${name}.square.png`);
	const [x, y, side] = cut ?? [];
	execFileSync("convert", [
		join(folder, file),
		...(cut ? ["-crop", `${side}x${side}+${x}+${y}`, "+repage"] : []),
		...["-resize", "480x480^", "-gravity", "center", "-extent", "480x480"],
		path,
	]);
	return path;
}
