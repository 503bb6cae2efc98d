import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { projectTiles } from "../test/knownApp.mjs";
import { serveBuiltApp } from "./builtApp.mjs";
import { median } from "./median.ts";
import { filmButton, makeFilm } from "./useApp.mjs";

// From the choice of six clips for a template to its film, moving, at most twice as long as it
// takes to open and play the same film from the list of projects.

const rounds = 5;
const tid = "0b0f7a52-6f3e-4a44-9a3e-0f5f3c1d2e3f";
const lengths = [1.5, 2, 1.2, 2.4, 1, 1.8];

const template = {
	id: tid,
	name: "Six",
	snapshot: {
		canvasWidth: 1080,
		canvasHeight: 1920,
		videoClips: lengths.map((durationSec, at) => ({
			clipId: `clip_${at}`,
			durationSec,
			slotInfo: { isReplaceable: true, slotMinSourceDurationSec: durationSec },
		})),
	},
};

export default async function measure({ browser, folder, report }) {
	const clips = lengths.map((seconds, at) =>
		makeFilm(folder, `clip${at}.mp4`, seconds + at),
	);
	const app = await serveBuiltApp(folder);
	shipTemplate(app.outDir);
	const filled = [];
	const opened = [];
	try {
		for (let round = 0; round <= rounds; round++) {
			const page = await browser.newPage();
			const times = [
				await fill(page, app.address, clips),
				await openNewest(page, app.address),
			];
			await page.close();
			// The first start of all fetches and compiles what later ones find ready.
			if (round === 0) continue;
			filled.push(times[0]);
			opened.push(times[1]);
		}
	} finally {
		await app.close();
	}
	report("template-open", median(filled), "ms");
	report("template-open.againstProject", median(filled) / median(opened), "×");
}

/** As if it came with the app. */
function shipTemplate(folder) {
	const path = `assets/templates/${tid}/template.json`;
	mkdirSync(join(folder, dirname(path)), { recursive: true });
	writeFileSync(join(folder, path), JSON.stringify(template));
	const index = join(folder, "asset-index.json");
	const shipped = JSON.parse(readFileSync(index, "utf8"));
	writeFileSync(index, JSON.stringify({ ...shipped, [path]: [1, "1"] }));
}

async function fill(page, address, clips) {
	await atHome(page, address);
	// As after a reload on the page that asks for the clips.
	const memo = [{ route: "page_template_slot_picker", args: { tid } }];
	await page.evaluate(
		(memo) => history.pushState({ back: { depth: 1, memo } }, ""),
		memo,
	);
	await page.reload();
	const choose = page.getByRole("button", { name: "Choose 6 Clips" });
	const chooser = page.waitForEvent("filechooser");
	await choose.tap();
	await page.waitForTimeout(1000);
	const shown = page.evaluate(untilMoving, "change");
	await (await chooser).setFiles(clips);
	const time = await shown;
	// Until its history and its cover are stored.
	await page.waitForTimeout(2000);
	return time;
}

async function openNewest(page, address) {
	await page.goto("about:blank");
	await atHome(page, address);
	const shown = page.evaluate(untilMoving, "click");
	await projectTiles(page).first().tap();
	return shown;
}

async function atHome(page, address) {
	await page.goto(address);
	await filmButton(page).waitFor();
	await page.waitForTimeout(1500);
}

/** Runs in the page: milliseconds from the next event of a kind until the film has moved. */
function untilMoving(event) {
	return new Promise((moved) => {
		const look = (began) => {
			const slider = document.querySelector('[aria-label="Position"]');
			if (Number(slider?.value) > 0) moved(performance.now() - began);
			else requestAnimationFrame(() => look(began));
		};
		document.addEventListener(event, () => look(performance.now()), {
			capture: true,
			once: true,
		});
	});
}
