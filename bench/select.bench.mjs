import { join } from "node:path";
import { root } from "../scripts/install.mjs";
import { withBuiltApp } from "./builtApp.mjs";
import { median } from "./median.ts";
import { pickPhoto } from "./useApp.mjs";

// `cutout`: from the tap on the tool to the photo's subject without its background. `select`:
// from a tap on a thing to its mask, once the photo is known. Both with their models on the device.

const photo = join(root, "engine/models/fixtures/astronaut.jpg");
const rounds = 5;
/** On the helmet, the suit, the face, the rocket and the flag. */
const things = [
	[0.85, 0.85],
	[0.4, 0.7],
	[0.42, 0.15],
	[0.73, 0.2],
	[0.08, 0.3],
];

export default async function (run) {
	const { report } = run;
	await withBuiltApp(run, async (page) => {
		const tap = (name) =>
			page.getByRole("button", { name, exact: true }).last().tap();
		/** Milliseconds from a tap to the change that it brings. */
		const changeAfter = async (act, selector) => {
			await page.evaluate(watchPicture, selector);
			await act();
			return page.evaluate(() => window.pictureChange);
		};
		await page.waitForTimeout(2500);
		await pickPhoto(page, photo);
		await tap("Edit");
		const cutouts = [];
		// The first round brings the model.
		for (let round = 0; round <= rounds; round++) {
			await page.waitForTimeout(800);
			cutouts.push(
				await changeAfter(() => tap("Cutout"), "[data-canvas] canvas"),
			);
			if (round < rounds) await tap("Cancel");
		}
		report("cutout", median(cutouts.slice(1)), "ms");

		await page.getByRole("tab", { name: "Select Area" }).tap();
		await tap("Reset");
		const { x, y, width, height } = await page
			.locator("[data-one-finger] canvas")
			.boundingBox();
		const select = ([across, down]) =>
			changeAfter(
				() => page.touchscreen.tap(x + across * width, y + down * height),
				"[data-one-finger] canvas",
			);
		// The first tap waits until the photo is known.
		await select([0.6, 0.05]);
		const selections = [];
		for (const thing of things) {
			await page.waitForTimeout(500);
			selections.push(await select(thing));
		}
		report("select", median(selections), "ms");
	});
}

/** Runs in the page: `pictureChange` are the milliseconds from the next tap to another picture. */
function watchPicture(selector) {
	const probe = new OffscreenCanvas(64, 64).getContext("2d", {
		willReadFrequently: true,
	});
	const look = () => {
		probe.clearRect(0, 0, 64, 64);
		probe.drawImage(document.querySelector(selector), 0, 0, 64, 64);
		return probe.getImageData(0, 0, 64, 64).data.join();
	};
	const before = look();
	window.pictureChange = new Promise((changed) => {
		const up = async () => {
			const began = performance.now();
			while (look() === before) await new Promise(requestAnimationFrame);
			changed(performance.now() - began);
		};
		window.addEventListener("pointerup", up, { once: true });
	});
}
