import { serveBuiltApp } from "./builtApp.mjs";
import { median } from "./median.ts";
import { filmButton, makeMedia } from "./useApp.mjs";

// For measurements that compare the built app with a plain video element: how long until
// the first picture of the same film is on the screen.

const rounds = 5;

/** Ten seconds as a phone films them, its index at the end. */
const asPhonesFilm =
	"-f lavfi -i testsrc2=d=10:s=1920x1080:r=30 -c:v libx264 -preset veryfast -b:v 16M -g 30 -bf 0 -pix_fmt yuv420p";

/**
 * Reports the median of `measure`, which gets a page with home on it and the film, and how
 * many times as long as a plain video element that is. `prepare` gets the same before.
 */
export async function compareFirstPicture(
	name,
	{ browser, folder, report },
	{ prepare, measure },
) {
	const film = makeMedia(folder, "phone.mp4", asPhonesFilm);
	const app = await serveBuiltApp(folder);
	const atHome = async (act) => {
		const page = await browser.newPage();
		try {
			await page.goto(app.address);
			await filmButton(page).waitFor();
			// Nobody taps faster; meanwhile the editor gets ready.
			await page.waitForTimeout(1500);
			return await act(page, film);
		} finally {
			await page.close();
		}
	};
	const ours = [];
	const element = [];
	try {
		if (prepare) await atHome(prepare);
		// In turns, because the machine's speed drifts.
		for (let round = 0; round <= rounds; round++) {
			const times = [await atHome(measure), await atHome(timeOfElement)];
			// The first start of all fetches and compiles what later ones find ready.
			if (round === 0) continue;
			ours.push(times[0]);
			element.push(times[1]);
		}
	} finally {
		await app.close();
	}
	report(name, median(ours), "ms");
	report(`${name}.againstVideoElement`, median(ours) / median(element), "×");
}

/** Milliseconds from the choice of a film to its picture in a plain video element. */
async function timeOfElement(page, film) {
	const chooser = page.waitForEvent("filechooser");
	const shown = page.evaluate(async () => {
		const input = document.createElement("input");
		input.type = "file";
		document.body.append(input);
		const chosen = new Promise((resolve) => {
			input.onchange = resolve;
		});
		input.click();
		await chosen;
		const began = performance.now();
		const video = document.createElement("video");
		video.muted = true;
		video.src = URL.createObjectURL(input.files[0]);
		video.style = "position: fixed; inset: 0; width: 100%; z-index: 1000";
		document.body.append(video);
		await new Promise((picture) => video.requestVideoFrameCallback(picture));
		const time = performance.now() - began;
		URL.revokeObjectURL(video.src);
		video.remove();
		input.remove();
		return time;
	});
	await (await chooser).setFiles(film);
	return shown;
}

/** Runs in the page: milliseconds from the next event of a kind to a picture in the editor. */
export function untilEditorPicture(event) {
	const sample = new OffscreenCanvas(4, 4);
	const context = sample.getContext("2d", { willReadFrequently: true });
	const isDrawn = (canvas) => {
		context.clearRect(0, 0, 4, 4);
		context.drawImage(canvas, 0, 0, 4, 4);
		const { data } = context.getImageData(0, 0, 4, 4);
		return data.some((value, at) => at % 4 < 3 && value > 60);
	};
	const isPicture = (element) =>
		element.clientHeight > 150 &&
		(element instanceof HTMLVideoElement
			? element.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA
			: element instanceof HTMLImageElement
				? element.complete && element.naturalWidth > 0
				: isDrawn(element));
	return new Promise((shown) => {
		const home = document.querySelector("main");
		const look = (began) => {
			const pictures = document.querySelectorAll(
				"main canvas, main img, main video",
			);
			const inEditor = [...pictures].filter((it) => !home.contains(it));
			// The frame that is being made has it, as when a video element tells of its own.
			if (inEditor.some(isPicture)) shown(performance.now() - began);
			else requestAnimationFrame(() => look(began));
		};
		document.addEventListener(event, () => look(performance.now()), {
			capture: true,
			once: true,
		});
	});
}
