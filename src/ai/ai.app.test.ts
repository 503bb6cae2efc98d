import { join } from "node:path";
import { beforeEach, expect, test } from "vitest";
import { address, page, tap } from "../../test/phone.ts";

// From home to what the AI tools make, and back to it later: the built app, taps.

const photo = join(
	import.meta.dirname,
	"../../engine/models/fixtures/astronaut.jpg",
);

const fixtures = join(import.meta.dirname, "../../engine/media/fixtures");

beforeEach(() => page.goto(address));

const button = (name: string) =>
	page.getByRole("button", { name, exact: true }).last();

async function pick(name: string): Promise<void> {
	const chooser = page.waitForEvent("filechooser");
	await tap(name);
	await (await chooser).setFiles(photo);
}

test("a photo becomes one film, which is found again and deleted", async () => {
	await tap("Photo Motion");
	await pick("Select Image");
	await tap("From side to side");
	await button("Generate Motion").dblclick();
	await button("Save").waitFor();
	// What was made of the photo is there again at once.
	await tap("Closer");
	await button("Generate Motion").waitFor();
	await tap("From side to side");
	await button("Save").waitFor();

	// The page opens again, and with it what was made there.
	await page.reload();
	await button("Select Image").waitFor();
	await tap("Creations");
	const films = page.getByRole("button", { name: "Video", exact: true });
	await films.first().waitFor();
	expect(await films.count()).toBe(1);
	await films.tap();
	await tap("Expand");
	const film = page.locator("video[controls]");
	await expect
		.poll(() => film.evaluate((video: HTMLVideoElement) => video.duration))
		.toBeCloseTo(5, 1);
	await tap("Folder");
	await page.getByRole("dialog").waitFor({ state: "detached" });
	await films.tap();
	await tap("Expand");
	await tap("Delete");
	await tap("Delete");
	await page.getByText("Nothing here yet").last().waitFor();
});

test("photos that browsers can't read are seen like others, and what is no photo is refused", async () => {
	await tap("Photo Motion");
	const choose = async (name: string) => {
		const chooser = page.waitForEvent("filechooser");
		await tap("Select Image");
		await (await chooser).setFiles(join(fixtures, name));
	};
	await choose("noIndex.mp4");
	await page.getByText("This kind of file can't be opened here").waitFor();
	await choose("green.heic");
	await button("Generate Motion").waitFor();
	const tile = button("Select Image").locator("img");
	const widthOf = (image: HTMLImageElement) => image.naturalWidth;
	await expect.poll(() => tile.evaluate(widthOf)).toBe(64);
});

test("what nobody here can do is not offered", async () => {
	await button("Cutout").waitFor();
	// There is only the app, and no server that works for it.
	expect(await button("Enhance").count()).toBe(0);
});
