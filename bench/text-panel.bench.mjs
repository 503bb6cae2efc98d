import { withBuiltApp } from "./builtApp.mjs";
import { countFrames, fingerOn, share } from "./frames.mjs";
import { median } from "./median.ts";
import { makeFilm, pickFilms } from "./useApp.mjs";

// How long the panel for texts takes with all of its styles on a cheap phone, against a
// panel with nothing but a slider, and how well its tiles scroll.

const rounds = 5;

export default async function (run) {
	const { folder, report } = run;
	const film = makeFilm(folder, "text-panel.mp4", 5);
	await withBuiltApp(run, async (page) => {
		const tap = async (name) => {
			await page.getByRole("button", { name, exact: true }).last().tap();
			// Two quick taps in the bar count as one.
			await page.waitForTimeout(700);
		};
		/** From a tap on a tool until something of its panel is to be seen, in milliseconds. */
		const opening = (name, sign) =>
			page.evaluate(
				async ([name, sign]) => {
					const button = [...document.querySelectorAll("button")].findLast(
						({ textContent }) => textContent === name,
					);
					const began = performance.now();
					button.click();
					const isThere = () => {
						const shown = document.querySelector(sign);
						return shown && (!("complete" in shown) || shown.naturalWidth > 0);
					};
					while (!isThere()) await new Promise(requestAnimationFrame);
					await new Promise(requestAnimationFrame);
					return performance.now() - began;
				},
				[name, sign],
			);
		await pickFilms(page, film);
		await page.getByRole("region", { name: "Timeline" }).waitFor();
		await page.waitForTimeout(3000);
		const { slowDown, sweep } = await fingerOn(page);
		await slowDown();
		const times = { empty: [], tiles: [] };
		for (let round = 0; round < rounds; round++) {
			await tap("Edit");
			times.empty.push(await opening("Opacity", "section input[type=range]"));
			await tap("Cancel");
			await tap("Back");
			await tap("Text");
			times.tiles.push(
				await opening("Add Text", "[role=toolbar][aria-label=Animations] img"),
			);
			if (round < rounds - 1) {
				await tap("Cancel");
				await tap("Back");
			}
		}
		report("text-panel", median(times.tiles) - median(times.empty), "ms");
		const frames = await countFrames(page, () => throwTiles(page, sweep));
		report("text-panel.scroll-frames", share(frames), "%");
	});
}

async function throwTiles(page, sweep) {
	const tiles = page.getByRole("toolbar", { name: "Animations" });
	const { x, y, width, height } = await tiles.boundingBox();
	for (const way of [-1, -1, -1, 1, -1])
		await sweep(x + width / 2, y + (height - way * 150) / 2, way * 150);
}
