import { execFileSync } from "node:child_process";
import { join } from "node:path";

// What people do with the built app, for measurements that begin in its editors.

/** Makes a file with ffmpeg in the run's folder. */
export function makeMedia(folder, name, options) {
	const args = ["-y", "-v", "error", ...options.split(" "), name];
	execFileSync("ffmpeg", args, { cwd: folder });
	return join(folder, name);
}

/** A film of 720p that is made quickly. */
export const makeFilm = (folder, name, seconds) =>
	makeMedia(
		folder,
		name,
		`-f lavfi -i testsrc2=d=${seconds}:s=1280x720:r=30 -c:v libx264 -preset ultrafast -g 30 -pix_fmt yuv420p`,
	);

/** Picks files where `open` asks for them; resolves with what `watch` tells of the page meanwhile. */
export async function pickFiles(page, open, files, watch = () => {}) {
	const [chooser] = await Promise.all([
		page.waitForEvent("filechooser"),
		open(),
	]);
	// Choosing takes a moment, too.
	await page.waitForTimeout(1000);
	const seen = watch();
	await chooser.setFiles(files);
	return seen;
}

/** The button at home that asks for films. */
export const filmButton = (page) =>
	page.getByRole("button", { name: /choose videos/i });

export const pickFilms = (page, films, watch) =>
	pickFiles(page, () => filmButton(page).tap(), films, watch);

export const pickPhoto = (page, photo, watch) => {
	const name = /^edit photo.*retouching/i;
	const button = page.getByRole("button", { name }).first();
	return pickFiles(page, () => button.tap(), photo, watch);
};

/** Taps one of the open panel's filters. */
export const chooseFilter = (page) =>
	page
		.getByRole("toolbar", { name: "Filters" })
		.getByRole("button")
		.nth(2)
		.tap();
