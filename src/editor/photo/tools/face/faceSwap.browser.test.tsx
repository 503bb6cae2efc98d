/*
 * Drives the face swap tool through a real browser, from picking a file to the exported pixels.
 * `open` starts a session on a photo of one person and renders the panel with the picture and the
 * layer host; `pick` then feeds a second photo to the input behind the button. One person in that
 * second photo can carry a green square on the nose, so counting green pixels in the export tells
 * whose face was taken. `session` and `root` are shared, and a test has to call `open` first,
 * because the cleanup closes both.
 */
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeAll, expect, test } from "vitest";
import { page } from "vitest/browser";
import portrait from "../../../../../engine/models/fixtures/astronaut.jpg?url";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { LayerHost } from "../../../../ui/overlay/LayerHost.tsx";
import { PhotoPicture } from "../../picture/PhotoPicture.tsx";
import { createPhotoProject } from "../../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../../session/photoSession.ts";
import { PhotoSessionContext } from "../../usePhotoSession.ts";
import { faceSwap } from "./faceSwap.tsx";

const side = 400;
let session: PhotoSession;
let root: Root;

beforeAll(loadLocalFiles);

afterEach(async () => {
	// The panel goes first, so that nothing is still rendered from a session that has been closed.
	root.unmount();
	await session.close();
});

/** So many people side by side; the last one has a green nose. */
async function people(count: number, hasGreenNose: boolean): Promise<File> {
	const face = await createImageBitmap(await (await fetch(portrait)).blob());
	// A count of 0 still gives one square, black all over, because an empty canvas cannot be
	// turned into a file.
	const canvas = new OffscreenCanvas(side * Math.max(1, count), side);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillRect(0, 0, canvas.width, side);
	for (let at = 0; at < count; at++)
		context.drawImage(face, 120, 0, 220, 220, at * side, 0, side, side);
	context.fillStyle = "#00d040";
	// Measured from the right edge, so it lands on the last person: with two people the canvas is
	// 800 wide and the square covers 575 to 599.
	if (hasGreenNose) context.fillRect(canvas.width - side + 175, 219, 24, 24);
	return new File([await canvas.convertToBlob()], "people.png");
}

/** Hands a photo to the chooser that the button opens. */
async function pick(photo: File): Promise<void> {
	const transfer = new DataTransfer();
	transfer.items.add(photo);
	// A page cannot answer a file dialog, so for a moment a click on an input hands over the photo
	// and reports a change instead. The old `click` is back right after the button's click, so the
	// input has to be clicked within that same call, before the code behind the button waits for
	// anything.
	const click = HTMLInputElement.prototype.click;
	HTMLInputElement.prototype.click = function () {
		this.files = transfer.files;
		this.dispatchEvent(new Event("change"));
	};
	// While the button is missing the polled expression compares undefined with null and stays
	// false, so the wait covers both its arrival and the end of `inert`.
	const button = page.getByRole("button", { name: "Choose Photo" });
	// It stands there at once, and waits for this photo's face.
	await expect
		.poll(() => button.query()?.closest("[inert]") === null)
		.toBe(true);
	(button.element() as HTMLElement).click();
	HTMLInputElement.prototype.click = click;
}

/** How many pixels of the photo are green, as others would get it. */
async function greenPixels(): Promise<number> {
	const path = await session.exportPhoto();
	const photo = await createImageBitmap(await openLocalFile(path));
	const canvas = new OffscreenCanvas(side, side);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0);
	const { data } = context.getImageData(0, 0, side, side);
	let count = 0;
	// Four bytes a pixel, red first, then green. The nose's #00d040 has 208 green against 0 red,
	// far beyond the margin of 30, which keeps slight tints from counting.
	for (let at = 0; at < data.length; at += 4)
		if ((data[at + 1] as number) > (data[at] as number) + 30) count++;
	return count;
}

async function open(): Promise<void> {
	const project = await createPhotoProject(await people(1, false));
	session = await PhotoSession.open(project);
	document.body.innerHTML = `<div style="position:absolute;inset:0" data-picture></div>`;
	root = createRoot(document.body.firstElementChild as Element);
	session.toolbox.toggle(faceSwap);
	root.render(
		<PhotoSessionContext value={session}>
			<PhotoPicture />
			<faceSwap.Panel />
			<LayerHost />
		</PhotoSessionContext>,
	);
}

test("a photo without a face changes nothing", async () => {
	await open();
	// Nobody stands in this picture, so `takeFace` ends with its message before it reaches
	// `tryRetouch`.
	await pick(await people(0, false));
	await expect.element(page.getByText(/No face found/)).toBeInTheDocument();
	expect(session.toolbox.isChanged.value).toBe(false);
});

/** Found in the other photo from left to right, or the other way round. */
const noses = new Map<string, number>();

// Which button belongs to the green nose is not known beforehand, so one case cannot judge alone.
// Both store their count in `noses`, and the second one compares them.
test.each(["Face 1", "Face 2"])(
	"of several faces in the other photo, the chosen one comes: %s",
	async (name) => {
		await open();
		await pick(await people(2, true));
		const dialog = page.getByRole("dialog");
		const face = dialog.getByRole("button", { name });
		await expect.element(face).toBeInTheDocument();
		// One of the faces may be pressed from the start; it is left as it is.
		if (face.element().getAttribute("aria-pressed") === "false")
			(face.element() as HTMLElement).click();
		await expect.element(face).toHaveAttribute("aria-pressed", "true");
		const done = dialog.getByRole("button", { name: "Done" });
		(done.element() as HTMLElement).click();
		await expect.poll(() => session.toolbox.isChanged.value).toBe(true);
		session.toolbox.keep();
		// Waits until the kept swap can be undone, and exports after that.
		await expect.poll(() => session.canUndo.value).toBe(true);
		noses.set(name, await greenPixels());
		if (noses.size < 2) return;
		// Sorted by count, so the face without the green nose comes first, whichever button it
		// had.
		const [without = 0, green = 0] = [...noses.values()].sort((a, b) => a - b);
		expect(without).toBeLessThan(20);
		expect(green).toBeGreaterThan(100);
	},
);
