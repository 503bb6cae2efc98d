/*
 * Drives the app in a browser page, sends photos and a film out by Save and Share, and compares
 * the bytes that arrive. A script put into the page stands in for the share sheet and the save
 * picker, and both leave the file as a data URL in `window.handedOut`. `handedOut` reads it from
 * there into a Buffer, and `bothWays` does so for the two buttons in turn. ffmpeg makes the inputs
 * in a temporary folder shared by the tests. Both tests first make sure that their input does hold
 * a place, as its absence afterwards would prove nothing otherwise.
 */
import { execFileSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { cameraNotes } from "../../../engine/photo/file/cameraNotes.testing.ts";
import { tellAbout } from "../../../engine/photo/file/photoFile.ts";
import {
	address,
	editFilm,
	page,
	pick,
	recentProjects,
	seeProjects,
	tap,
} from "../../../test/phone.ts";

// What leaves the app, by every way out that it has.

let folder: string;

beforeAll(() => {
	folder = mkdtempSync(join(tmpdir(), "klipora-outgoing-"));
});

afterAll(() => rmSync(folder, { recursive: true }));

/** A phone with a share sheet and a place for files, which both keep what they get. */
beforeEach(() =>
	page.addInitScript(() => {
		const keep = async (file: Blob) => {
			// The file has to cross from the page to the test as a plain value, so its bytes are
			// packed into a data URL.
			const text = new FileReader();
			text.readAsDataURL(file);
			await new Promise((read) => {
				text.onload = read;
			});
			Object.assign(window, { handedOut: text.result });
		};
		Object.assign(navigator, {
			canShare: () => true,
			share: ({ files }: { files: File[] }) => keep(files[0] as File),
		});
		const showSaveFilePicker = async () => {
			const parts: Blob[] = [];
			const writable = new WritableStream<Blob>({
				// `void` drops the number that push returns. The parts become a file only on
				// close, so a save that doesn't close its stream leaves `handedOut` waiting until
				// it times out.
				write: (part) => void parts.push(part),
				close: () => keep(new Blob(parts)),
			});
			return { createWritable: async () => writable };
		};
		Object.assign(window, { showSaveFilePicker });
	}),
);

/** Taps a button that hands a file out, and gives the file. */
async function handedOut(button: "Save" | "Share"): Promise<Buffer> {
	// The file of the tap before is cleared first, or the wait below would end at once with the
	// old one.
	await page.evaluate(() => Object.assign(window, { handedOut: undefined }));
	await tap(button);
	const file = await page.waitForFunction(
		() => (window as { handedOut?: string }).handedOut,
	);
	const url = (await file.jsonValue()) as string;
	// The base64 text starts right after the first comma of the data URL.
	return Buffer.from(url.slice(url.indexOf(",") + 1), "base64");
}

/** The app says `words` for a moment once the file is saved. */
async function bothWays(words?: string): Promise<Buffer[]> {
	// The wait for the words starts together with the tap, since they could be gone again once the
	// file has been read. Without words, Promise.all just passes the undefined through.
	const [saved] = await Promise.all([
		handedOut("Save"),
		words && page.getByText(words).waitFor(),
	]);
	// Share has to wait until Save is through: both put their file in the same place in the
	// window.
	return [saved, await handedOut("Share")];
}

/**
 * Runs in the temporary folder, so bare file names are enough. A failing ffmpeg throws and ends
 * the test there.
 */
const ffmpeg = (...args: string[]) =>
	execFileSync("ffmpeg", ["-v", "error", "-y", ...args], { cwd: folder });

/** Lies on its side as the camera has written it: 3000 × 2000 when it is upright. */
async function phonePhoto(ending: "jpg" | "png"): Promise<Buffer> {
	const scene = "mandelbrot=s=2000x3000";
	ffmpeg("-f", "lavfi", "-i", scene, "-frames:v", "1", `plain.${ending}`);
	const plain = new Blob([readFileSync(join(folder, `plain.${ending}`))]);
	const photo = await tellAbout(plain, { notes: cameraNotes() });
	return Buffer.from(await photo.arrayBuffer());
}

/**
 * Lets the browser decode the photo, so the size is the one people see, with the turn from the
 * camera's notes applied.
 */
async function sizeOf(photo: Buffer): Promise<string> {
	const url = `data:image/jpeg;base64,${photo.toString("base64")}`;
	return page.evaluate(async (url) => {
		const image = new Image();
		image.src = url;
		await image.decode();
		return `${image.naturalWidth} × ${image.naturalHeight}`;
	}, url);
}

async function expectPhotos(
	photos: readonly Buffer[],
	size: string,
): Promise<void> {
	for (const photo of photos) {
		// A JPEG starts with these three bytes, so a PNG from the camera has to come out as a JPEG
		// here, too.
		expect(photo.toString("hex", 0, 3)).toBe("ffd8ff");
		expect(photo.includes("THE PLACE")).toBe(false);
		expect(photo.includes("2026:05:04 10:20:30")).toBe(true);
		// All ways out must give the same bytes. That is also why measuring the first photo below
		// is enough.
		expect(photo.equals(photos[0] as Buffer)).toBe(true);
	}
	expect(await sizeOf(photos[0] as Buffer)).toBe(size);
}

const panelItems = () =>
	page.getByRole("dialog", { name: "Projects" }).locator("[aria-pressed]");

const goHome = async () => {
	await page.goBack();
	await recentProjects().waitFor();
};

test.each(["jpg", "png"] as const)(
	"a photo (%s) leaves as the editor shows it, with its day and without its place",
	async (ending) => {
		const buffer = await phonePhoto(ending);
		expect(buffer.includes("THE PLACE")).toBe(true);
		const mimeType = ending === "jpg" ? "image/jpeg" : "image/png";
		await page.goto(address);
		await pick(/^edit photo/i, { name: `IMG_1.${ending}`, mimeType, buffer });
		await page.locator("[data-canvas] canvas").waitFor();
		await goHome();
		await seeProjects();
		// Opened but not changed, the photo keeps its upright size. The quarter turn further down
		// swaps the sides to 2000 × 3000.
		await expectPhotos(await bothWays(), "3000 × 2000");

		await tap("Edit");
		await page.locator("[data-canvas] canvas").waitFor();
		await page.waitForTimeout(700);
		for (const name of ["Edit", "Crop", "Rotate", "Apply"]) {
			await tap(name);
			await page.waitForTimeout(700);
		}
		// The picture of this step is still being written.
		await goHome();
		await seeProjects();
		const fromProjects = await bothWays("Photo saved.");

		await tap("Edit");
		await page.locator("[data-canvas] canvas").waitFor();
		await tap("Save");
		await page.getByText("Your photo is ready").waitFor();
		const fromEditor = await bothWays();
		await page.goBack();
		await goHome();
		await seeProjects();
		await panelItems()
			.filter({ has: page.getByLabel("Photo") })
			.first()
			.tap();
		const saved = await bothWays();
		// Six files from three places, each saved and shared: the project, the editor's result,
		// and the saved photo in the projects panel.
		await expectPhotos(
			[...fromProjects, ...fromEditor, ...saved],
			"2000 × 3000",
		);
	},
);

test("a film leaves without the place where it was taken", async () => {
	ffmpeg(
		...["-f", "lavfi", "-i", "testsrc=d=1:s=320x180:r=10"],
		...["-metadata", "location=+48.8577+002.2950/", "film.mp4"],
	);
	const buffer = readFileSync(join(folder, "film.mp4"));
	// ffmpeg writes the location into a box of this name, so finding the name stands for finding
	// the place.
	expect(buffer.includes("loci")).toBe(true);
	await editFilm({ name: "VID_1.mp4", mimeType: "video/mp4", buffer });
	await tap("Export");
	await page.getByText("320 × 180").waitFor();
	await tap("Export");
	await page.getByRole("heading", { name: "Your video is ready" }).waitFor();
	const films = await bothWays("Video saved.");
	await page.goBack();
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	await goHome();
	await seeProjects();
	films.push(...(await bothWays()));
	await panelItems()
		.filter({ has: page.getByLabel("Video") })
		.first()
		.tap();
	films.push(...(await bothWays()));
	for (const film of films) {
		expect(film.includes("loci")).toBe(false);
		expect(film.equals(films[0] as Buffer)).toBe(true);
	}
	// The box's name takes 4 bytes, and its version and flags another 4; then comes the time of
	// creation. MP4 counts seconds from 1904, so the years up to 1970 are taken off before it is
	// compared with the clock, with ten minutes to spare.
	const made = (films[0] as Buffer).indexOf("mvhd") + 8;
	const seconds = (films[0] as Buffer).readUInt32BE(made) - 2_082_844_800;
	expect(Math.abs(Date.now() / 1000 - seconds)).toBeLessThan(600);
});
