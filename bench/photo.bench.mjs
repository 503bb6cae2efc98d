import { execFileSync } from "node:child_process";
import { join } from "node:path";
import { serveBuiltApp } from "./builtApp.mjs";
import { countFrames, fingerOn, share, workPerFrame } from "./frames.mjs";
import { median } from "./median.ts";
import { chooseFilter, makeMedia, pickFiles, pickPhoto } from "./useApp.mjs";

// A photo of 12 megapixels. `photo-open`: from the pick to its picture, against an `<img>`.
// `photo-frames`: frames in time while a tune slider is dragged on a cheap phone.
// `photo-frame-work`: what the page does for each of them, without being slowed.
// `photo-save`: a filter and tune worked out at the full size as a JPEG, against FFmpeg.

/** Until the engine has read the photo, the browser shows it. */
const firstPicture = "[data-canvas] canvas, [data-opening] > img";

export default async function ({ browser, folder, report }) {
	const photo = makeMedia(
		folder,
		"photo.jpg",
		"-f lavfi -i mandelbrot=s=4000x3000 -frames:v 1 -q:v 3",
	);
	const app = await serveBuiltApp(folder);
	let page = await browser.newPage();
	/** A page that was left in an editor would open there again. */
	const openHome = async () => {
		await page.close();
		page = await browser.newPage();
		await page.goto(app.address);
		await page.waitForTimeout(2500);
	};
	const button = (name) =>
		page.getByRole("button", { name, exact: true }).last();
	/** Milliseconds from the choice of the photo until it is seen. */
	const openPhoto = (picture = "[data-canvas] canvas") =>
		pickPhoto(page, photo, () => page.evaluate(untilSeen, picture));
	try {
		const times = { app: [], plain: [] };
		for (let round = 0; round < 4; round++) {
			await openHome();
			times.app.push(await openPhoto(firstPicture));
			await page.setContent('<input type="file"><img id="photo" width="390">');
			await page.evaluate(() => {
				const input = document.querySelector("input");
				input.onchange = () => {
					document.querySelector("img").src = URL.createObjectURL(
						input.files[0],
					);
				};
			});
			const openChooser = () => page.locator("input").click();
			const time = () => page.evaluate(untilSeen, "img");
			times.plain.push(await pickFiles(page, openChooser, photo, time));
		}
		// The first round brings the app's code.
		const [ours, plain] = [times.app, times.plain].map((all) =>
			median(all.slice(1)),
		);
		report("photo-open-ms", ours, "ms");
		report("photo-open", ours / plain, "x");

		await openHome();
		await openPhoto();
		const tap = async (name) => {
			await button(name).tap();
			await page.waitForTimeout(800);
		};
		await tap("Adjust");
		await tap("Filters");
		await chooseFilter(page);
		await page.waitForTimeout(1500);
		await tap("Apply");
		await tap("Tune");
		const slider = page.getByRole("slider", { name: "Brightness" });
		const { x, y, width, height } = await slider.boundingBox();
		const { slowDown, finger, rub } = await fingerOn(page);
		const drag = () => rub(x + width / 2, y + height / 2, width * 0.35);
		report("photo-frame-work", await workPerFrame(page, finger, drag), "ms");
		await slowDown();
		// A single one says more about what else the machine is doing just then.
		const shares = [];
		for (let round = 0; round < 7; round++)
			shares.push(share(await countFrames(page, drag)));
		await slowDown(1);
		report("photo-frames", median(shares), "%");
		await slider.fill("20");
		await tap("Apply");
		await page.waitForTimeout(12_000);

		const saves = [];
		for (let round = 0; round < 3; round++) {
			await tap("Undo");
			await tap("Redo");
			const began = performance.now();
			// A locator would look only twice a second after a while.
			const saved = page.waitForFunction(
				(text) => document.body.textContent.includes(text),
				"Your photo is ready",
				{ polling: "raf" },
			);
			await button("Save").tap();
			await saved;
			saves.push(performance.now() - began);
			await page.keyboard.press("Escape");
			await page.waitForTimeout(800);
		}
		report("photo-save-ms", median(saves), "ms");
		report("photo-save", median(saves) / timeOfFfmpeg(folder, photo), "x");
	} finally {
		await page.close();
		await app.close();
	}
}

/** Runs in the page: milliseconds from the next choice until something shows more than one colour. */
async function untilSeen(selector) {
	const probe = new OffscreenCanvas(8, 8).getContext("2d", {
		willReadFrequently: true,
	});
	await new Promise((chosen) => {
		window.addEventListener("change", chosen, { capture: true, once: true });
	});
	const began = performance.now();
	for (;;) {
		const picture = document.querySelector(selector);
		const width = picture?.naturalWidth ?? picture?.width;
		if (width > 0) {
			const middle = (picture.naturalHeight ?? picture.height) >> 1;
			probe.clearRect(0, 0, 8, 8);
			// One line: to make all of it small would take long before it is painted, and not after.
			probe.drawImage(picture, 0, middle, width, 1, 0, 0, 8, 8);
			const { data } = probe.getImageData(0, 0, 8, 8);
			if (
				data[3] === 255 &&
				data.some((value) => value !== data[0] && value < 255)
			)
				return performance.now() - began;
		}
		await new Promise(requestAnimationFrame);
	}
}

function timeOfFfmpeg(folder, photo) {
	const table = join(folder, "identity.cube");
	const size = 33;
	const entries = [];
	for (let b = 0; b < size; b++)
		for (let g = 0; g < size; g++)
			for (let r = 0; r < size; r++)
				entries.push(
					[r, g, b].map((part) => (part / (size - 1)) ** 0.9).join(" "),
				);
	execFileSync("tee", [table], {
		input: `LUT_3D_SIZE ${size}\n${entries.join("\n")}\n`,
		stdio: ["pipe", "ignore", "inherit"],
	});
	const times = [1, 2, 3].map(() => {
		const began = performance.now();
		execFileSync("ffmpeg", [
			...["-v", "error", "-y", "-i", photo],
			...["-vf", `lut3d=${table},eq=brightness=0.1:saturation=1.1`],
			...["-q:v", "2", join(folder, "saved.jpg")],
		]);
		return performance.now() - began;
	});
	return median(times);
}
