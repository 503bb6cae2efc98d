import { createRoot } from "react-dom/client";
import { expect, onTestFinished, test } from "vitest";
import { page } from "vitest/browser";
import portrait from "../../../../../engine/models/fixtures/astronaut.jpg?url";
import { modelEngine } from "../../../../native/modelEngine.ts";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { PhotoPicture } from "../../picture/PhotoPicture.tsx";
import { createPhotoProject } from "../../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../../session/photoSession.ts";
import { PhotoSessionContext } from "../../usePhotoSession.ts";
import { collage } from "./collage.tsx";

async function photo(
	width: number,
	height: number,
	draw?: (context: OffscreenCanvasRenderingContext2D) => void,
): Promise<File> {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillRect(0, 0, width, height);
	draw?.(context);
	return new File([await canvas.convertToBlob()], "photo.png");
}

/** Hands files to the chooser that the button opens. */
async function pick(button: string, files: readonly File[]): Promise<void> {
	const transfer = new DataTransfer();
	for (const file of files) transfer.items.add(file);
	const click = HTMLInputElement.prototype.click;
	HTMLInputElement.prototype.click = function () {
		this.files = transfer.files;
		this.dispatchEvent(new Event("change"));
	};
	const found = page.getByRole("button", { name: button, exact: true });
	await expect.element(found).toBeInTheDocument();
	(found.element() as HTMLElement).click();
	HTMLInputElement.prototype.click = click;
}

let session: PhotoSession;

/** The tool is open on a photo. */
async function open(photo: File): Promise<void> {
	await loadLocalFiles();
	session = await PhotoSession.open(await createPhotoProject(photo));
	document.body.innerHTML = `<div style="position:absolute;inset:0"></div>`;
	const root = createRoot(document.body.firstElementChild as Element);
	session.toolbox.toggle(collage);
	root.render(
		<PhotoSessionContext value={session}>
			<PhotoPicture />
			<collage.Panel />
		</PhotoSessionContext>,
	);
	onTestFinished(async () => {
		root.unmount();
		await session.close();
	});
}

test("a small photo makes no small collage of the large ones beside it", async () => {
	await open(await photo(80, 60));
	const large = [await photo(3000, 2400), await photo(3200, 2400)];
	await pick("Add", large);
	const size = { width: 3200, height: 2400 };
	await expect.poll(() => session.size.value).toEqual(size);
	// The screen needs fewer pixels.
	const shown = session.preview.canvas.value as HTMLCanvasElement;
	expect(shown.width).toBeLessThan(2400);
	await pick("Add", [await photo(100, 100)]);
	await expect.poll(() => session.toolbox.isWorking.value).toBe(false);
	session.toolbox.keep();
	await expect.poll(() => session.canUndo.value).toBe(true);
	const made = await openLocalFile(await session.exportPhoto());
	const { width, height } = await createImageBitmap(made);
	expect({ width, height }).toEqual(size);
});

test("nobody who stands at the side of a photo loses their head in a narrow place", async () => {
	const person = await createImageBitmap(await (await fetch(portrait)).blob());
	const aside = (height: number, left: number) =>
		photo(2 * height, height, (context) => {
			const side = (height * 2) / 3;
			context.drawImage(person, left * height, 0, side, side);
		});
	await open(await aside(600, 0));
	await pick("Add", [await aside(1200, 4 / 3)]);
	const facesSeen = async () => {
		const shown = session.preview.canvas.value as HTMLCanvasElement;
		const picture = await createImageBitmap(shown);
		return (await modelEngine.calls.findFaces(picture)).length;
	};
	await expect.poll(facesSeen).toBe(2);
});
