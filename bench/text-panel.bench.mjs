import { execFileSync } from "node:child_process";
import { join } from "node:path";
import { serveBuiltApp } from "./builtApp.mjs";

// How long the panel for texts takes with all of its styles on a cheap phone, against a
// panel with nothing but a slider, and how well its tiles scroll.

const slowdown = 6;
const rounds = 5;

export default async function ({ browser, folder, report }) {
	const film = join(folder, "text-panel.mp4");
	try {
		const options =
			"-y -v error -f lavfi -i testsrc2=d=5:s=640x360:r=30 -pix_fmt yuv420p";
		execFileSync("ffmpeg", [...options.split(" "), film]);
	} catch {
		console.log("text-panel skipped (no ffmpeg)");
		return;
	}
	const app = await serveBuiltApp(folder);
	const page = await browser.newPage();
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
	try {
		await page.goto(app.address);
		const chooser = page.waitForEvent("filechooser");
		await page.getByRole("button", { name: /choose videos/i }).tap();
		await (await chooser).setFiles(film);
		await page.getByRole("region", { name: "Timeline" }).waitFor();
		await page.waitForTimeout(3000);
		const finger = await page.context().newCDPSession(page);
		await finger.send("Emulation.setCPUThrottlingRate", { rate: slowdown });
		const times = { empty: [], tiles: [] };
		for (let round = 0; round < rounds; round++) {
			await tap("Edit");
			times.empty.push(await opening("Opacity", "section input[type=range]"));
			await tap("Opacity");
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
		const median = (list) => list.sort((a, b) => a - b)[list.length >> 1];
		report("text-panel", median(times.tiles) - median(times.empty), "ms");
		report("text-panel.scroll-frames", await scrolledFrames(page, finger), "%");
	} finally {
		await page.close();
		await app.close();
	}
}

/** How many frames come in time while a finger throws the tiles up and down. */
async function scrolledFrames(page, finger) {
	const tiles = page.getByRole("toolbar", { name: "Animations" });
	const { x, y, width, height } = await tiles.boundingBox();
	await page.evaluate(() => {
		const times = [];
		window.frameTimes = times;
		requestAnimationFrame(function count(at) {
			times.push(at);
			if (window.frameTimes === times) requestAnimationFrame(count);
		});
	});
	for (const way of [-1, -1, -1, 1, -1])
		await finger.send("Input.synthesizeScrollGesture", {
			...{ x: x + width / 2, y: y + height / 2, yDistance: way * 150 },
			...{ speed: 600, gestureSourceType: "touch" },
		});
	const times = await page.evaluate(() => {
		const { frameTimes } = window;
		window.frameTimes = undefined;
		return frameTimes;
	});
	const frames = times.slice(1).map((at, i) => at - times[i]);
	const late = frames.reduce(
		(sum, ms) => sum + Math.max(0, Math.round(ms / (1000 / 60)) - 1),
		0,
	);
	return (100 * frames.length) / (frames.length + late);
}
