import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { unpackDebianPackages } from "../debianPackages.mjs";
import { openEnginePage } from "../enginePage.mjs";
import { debianPackages, pictures } from "../previews/pictures.mjs";
import { photos } from "./photos.mjs";

/**
 * Makes films with Klipora itself, out of free photographs: those that the module `source`
 * describes as its `films`, or only the `wanted` ones. Each lies below `target`, with its
 * first picture. Needs Debian's package tools and its network.
 */
export async function makeFilms({ source, target, wanted }) {
	mkdirSync(join(target, "videos"), { recursive: true });

	const folder = unpackDebianPackages(debianPackages);

	const { page, close } = await openEnginePage();
	await page.route("**/photos/*.jpg", (route) => {
		const name = route
			.request()
			.url()
			.match(/(\w+)\.jpg$/)[1];
		const file = photos[name]
			? join("usr/share/backgrounds", photos[name].file)
			: pictures[name].file;
		return route.fulfill({ path: join(folder, file) });
	});

	const names = await page.evaluate(async (source) => {
		const { films } = await import(source);
		return Object.keys(films);
	}, source);
	for (const name of names) {
		if (wanted.length && !wanted.includes(name)) continue;
		const [film, poster] = await page.evaluate(
			async ([source, name]) => {
				const { films } = await import(source);
				const { makeFilm } = await import("/content/home/makeFilm.ts");
				const { posterOf } = await import("/content/home/poster.ts");
				const film = await makeFilm(films[name]);
				const poster = await posterOf(film);
				return [film.toBase64(), poster.toBase64()];
			},
			[source, name],
		);
		writeFileSync(join(target, "videos", `${name}.mp4`), film, "base64");
		writeFileSync(join(target, `${name}.poster.jpg`), poster, "base64");
		console.log(name, Math.round((film.length * 0.75) / 1000), "KB");
	}

	await close();
	rmSync(folder, { recursive: true });
}
