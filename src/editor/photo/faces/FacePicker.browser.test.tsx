/*
 * Tries the face tools in a real browser, on a photo drawn from stripes and up to two copies of a
 * portrait. Opening it creates a project and a session, toggles the tool and renders the picture
 * beside the tool's panel. The tests then tap, keep the result and compare exported photos from
 * before and after, half by half, which tells whose face was changed. The helpers share `session`
 * and `root`, so a test has to open its photo before it uses them.
 */
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeAll, expect, test } from "vitest";
import { page } from "vitest/browser";
import portrait from "../../../../engine/models/fixtures/astronaut.jpg?url";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { PhotoPicture } from "../picture/PhotoPicture.tsx";
import { createPhotoProject } from "../session/createPhotoProject.testing.ts";
import { PhotoSession, type PhotoTool } from "../session/photoSession.ts";
import { faceBlur } from "../tools/face/faceBlur.tsx";
import { teethWhiten } from "../tools/face/teethWhiten.tsx";
import { PhotoSessionContext } from "../usePhotoSession.ts";

/**
 * The square for one person, in pixels; the photo is 800 by 400, however many people are in it.
 */
const side = 400;
let session: PhotoSession;
let root: Root;

beforeAll(loadLocalFiles);

afterEach(async () => {
	// The components still use the session, so they go before it is closed.
	root.unmount();
	await session.close();
});

/** Opens a tool for a photo of so many people side by side. */
async function open(people: number, tool: PhotoTool): Promise<void> {
	const face = await createImageBitmap(await (await fetch(portrait)).blob());
	const canvas = new OffscreenCanvas(side * 2, side);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	// A pattern that shows where anything is blurred.
	context.fillStyle = "#fff";
	// Forty white stripes, ten pixels wide and ten apart. With one person, the right half keeps
	// nothing but these.
	for (let x = 0; x < side * 2; x += 20) context.fillRect(x, 0, 10, side);
	for (let at = 0; at < people; at++)
		context.drawImage(face, 120, 0, 220, 220, at * side, 0, side, side);
	const photo = new File([await canvas.convertToBlob()], "people.png");
	session = await PhotoSession.open(await createPhotoProject(photo));
	// The close view looks for the nearest `data-picture` around the photo and doesn't zoom
	// without one. The element fills the window to give the picture a size.
	document.body.innerHTML = `<div style="position:absolute;inset:0" data-picture></div>`;
	root = createRoot(document.body.firstElementChild as Element);
	session.toolbox.toggle(tool);
	root.render(
		<PhotoSessionContext value={session}>
			<PhotoPicture />
			<tool.Panel />
		</PhotoSessionContext>,
	);
}

/** Of the photo as others would get it. */
async function pixels(): Promise<Uint8ClampedArray> {
	const image = await createImageBitmap(
		await openLocalFile(await session.exportPhoto()),
	);
	const canvas = new OffscreenCanvas(side * 2, side);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(image, 0, 0);
	return context.getImageData(0, 0, side * 2, side).data;
}

/** How many pixels of each half of the photo are no more what they were. */
function changedSince(
	before: Uint8ClampedArray,
	after: Uint8ClampedArray,
): { left: number; right: number } {
	// The keys count colour values, four to a pixel, so one pixel can add up to four. Differences
	// of up to 8 are passed over.
	const changed = [...after.keys()].filter(
		(at) => Math.abs((after[at] ?? 0) - (before[at] ?? 0)) > 8,
	);
	// A quarter of the index is the pixel, and its rest by the width of 800 is the column: index
	// 1599 gives 399.75, still left, and 1600 gives 400, already right.
	const left = changed.filter((at) => (at / 4) % (side * 2) < side).length;
	return { left, right: changed.length - left };
}

async function tapFace(name: string): Promise<void> {
	const face = page.getByRole("button", { name });
	await expect.element(face).toBeInTheDocument();
	// Clicks the element itself instead of a point on the screen, so nothing that lies over the
	// face can catch it.
	(face.element() as HTMLElement).click();
}

test("✓ hides whoever was chosen, and keeps the tool open as long as nobody is", async () => {
	await open(2, faceBlur);
	const { toolbox, canUndo } = session;
	const before = await pixels();
	await expect.element(page.getByText("Next")).toBeInTheDocument();
	// With nobody chosen, the picker refuses, and the tool stays open with a reason to show.
	await toolbox.finish();
	expect(toolbox.open.value).toBe(faceBlur);
	expect(toolbox.refusal.value).toBeTruthy();
	await tapFace("Face 1");
	// With somebody chosen, this ✓ only leads on to the controls. The next one keeps the result,
	// once there is a change to keep.
	await toolbox.finish();
	expect(toolbox.open.value).toBe(faceBlur);
	await expect.poll(() => toolbox.isChanged.value).toBe(true);
	await toolbox.finish();
	await expect.poll(() => canUndo.value).toBe(true);
	const { left, right } = changedSince(before, await pixels());
	// Which half was changed is left open, but the other one must be exactly as before.
	expect(Math.max(left, right)).toBeGreaterThan(10_000);
	expect(Math.min(left, right)).toBe(0);
});

test("who was not found beside the only face can still be hidden", async () => {
	await open(1, faceBlur);
	const { toolbox, canUndo } = session;
	const before = await pixels();
	// The only face is chosen without a tap.
	await expect.poll(() => toolbox.isChanged.value).toBe(true);
	await page.getByRole("slider").fill("90");
	await page.getByText("Choose Again").click();
	expect(toolbox.isChanged.value).toBe(false);
	await expect.element(page.getByText("Next")).toBeInTheDocument();
	const { left, top, width, height } = (
		toolbox.picture.value as HTMLElement
	).getBoundingClientRect();
	await page.elementLocator(document.body).click({
		position: { x: left + width * 0.75, y: top + height * 0.5 },
	});
	await page.getByText("Next").click();
	await expect.poll(() => toolbox.isChanged.value).toBe(true);
	// The strength set before choosing again must outlast it.
	await expect.element(page.getByRole("slider")).toHaveValue("90");
	await toolbox.finish();
	await expect.poll(() => canUndo.value).toBe(true);
	const changed = changedSince(before, await pixels());
	// Both halves have changed: the first face stayed chosen when the second place was added.
	expect(Math.min(changed.left, changed.right)).toBeGreaterThan(1000);
});

test("a tool works on the face that is tapped, and on no other", async () => {
	await open(2, teethWhiten);
	// Its controls stand there at once, and wait for a face.
	const controls = () => document.querySelector("input[type=range]");
	await expect.poll(() => controls()?.closest("[inert]")).toBeTruthy();
	expect(session.toolbox.isChanged.value).toBe(false);
	const before = await pixels();
	await tapFace("Face 1");
	await expect.element(page.getByRole("slider")).toBeInTheDocument();
	expect(controls()?.closest("[inert]")).toBeNull();
	await expect.poll(() => session.toolbox.isChanged.value).toBe(true);
	session.toolbox.keep();
	await expect.poll(() => session.canUndo.value).toBe(true);
	const { left, right } = changedSince(before, await pixels());
	// Teeth are a small part of a face, so far fewer values change than with a blur.
	expect(Math.max(left, right)).toBeGreaterThan(100);
	expect(Math.min(left, right)).toBe(0);
});

test("without a face, the tool ends", async () => {
	await open(0, teethWhiten);
	await expect.poll(() => session.toolbox.open.value).toBeUndefined();
	expect(session.canUndo.value).toBe(false);
});
