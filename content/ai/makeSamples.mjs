// Makes the pictures that show what the AI tools do: `node content/ai/makeSamples.mjs`.
// Needs Debian's package tools and its network.
import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { unpackDebianPackages } from "../debianPackages.mjs";
import { openEnginePage } from "../enginePage.mjs";
import { photos } from "../home/photos.mjs";
import { debianPackages, pictures } from "../previews/pictures.mjs";

const target = join(import.meta.dirname, "../shipped/assets/ai");
mkdirSync(target, { recursive: true });

const folder = unpackDebianPackages(debianPackages);
const files = {
	dandelion: `usr/share/backgrounds/${photos.dandelion.file}`,
	parrot: pictures.parrot.file,
	dog: pictures.dog.file,
	face: pictures.face.file,
	sunflower: pictures.sunflower.file,
};

const { page, close } = await openEnginePage();
await page.route("**/photos/*", (route) => {
	const name = route.request().url().split("/").at(-1);
	return route.fulfill({ path: join(folder, files[name]) });
});
const made = await page.evaluate(async () => {
	const { makeSamples } = await import("/content/ai/samples.ts");
	const files = Object.entries(await makeSamples());
	return files.map(([name, file]) => [name, file.toBase64()]);
});
for (const [name, file] of made) {
	writeFileSync(join(target, name), file, "base64");
	console.log(name, Math.round((file.length * 0.75) / 1000), "KB");
}

await close();
rmSync(folder, { recursive: true });
