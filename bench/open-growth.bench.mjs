import { join } from "node:path";
import { serveBuiltApp } from "./builtApp.mjs";
import { median } from "./median.ts";
import { makeMedia, pickFilms } from "./useApp.mjs";

// From a picked video to its first picture in the editor: a file of 1 GB against one of
// 10 MB, at most 1.5 times as long.

const rounds = 5;
const small = "small.mp4";
const large = "large.mp4";

export default async function ({ browser, folder, report }) {
	makeVideos(folder);
	const app = await serveBuiltApp(folder);
	try {
		// The first start of all fetches and compiles what later ones find ready.
		await timeToPicture(browser, app.address, join(folder, small));
		const times = { [small]: [], [large]: [] };
		for (let round = 0; round < rounds; round++)
			for (const file of [small, large])
				times[file].push(
					await timeToPicture(browser, app.address, join(folder, file)),
				);
		report("open-small", median(times[small]), "ms");
		report("open-large", median(times[large]), "ms");
		report("open-growth", median(times[large]) / median(times[small]), "×");
	} finally {
		await app.close();
	}
}

/** Like phones do, they write the index of the pictures at the end of the file. */
function makeVideos(folder) {
	makeMedia(
		folder,
		small,
		"-f lavfi -i testsrc2=d=5:s=1920x1080:r=30 -c:v libx264 -preset ultrafast -b:v 16M -minrate 16M -maxrate 16M -bufsize 4M -x264-params nal-hrd=cbr:force-cfr=1 -g 30 -pix_fmt yuv420p",
	);
	makeMedia(folder, large, `-stream_loop 99 -i ${small} -c copy`);
}

async function timeToPicture(browser, address, file) {
	const page = await browser.newPage();
	try {
		await page.goto(address);
		return await pickFilms(page, file, () => page.evaluate(untilPicture));
	} finally {
		await page.close();
	}
}

/** Runs in the page: milliseconds from the choice to the engine's picture on screen. */
function untilPicture() {
	return new Promise((shown) => {
		document.addEventListener("change", () => {
			const began = performance.now();
			const look = () => {
				const canvases = [...document.querySelectorAll("canvas")];
				if (canvases.some(({ clientHeight }) => clientHeight > 150))
					shown(performance.now() - began);
				else requestAnimationFrame(look);
			};
			look();
		});
	});
}
