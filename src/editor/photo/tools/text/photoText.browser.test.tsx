import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import portrait from "../../../../../engine/models/fixtures/astronaut.jpg?url";
import { loadLocalFiles } from "../../../../platform/files/localFiles.ts";
import { PhotoPicture } from "../../picture/PhotoPicture.tsx";
import { createPhotoProject } from "../../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../../session/photoSession.ts";
import { PhotoSessionContext } from "../../usePhotoSession.ts";
import { photoText } from "./photoText.tsx";

/** Has the tool open on a photo. */
async function writeOn(picture: Blob) {
	await loadLocalFiles();
	const photo = new File([picture], "photo");
	const session = await PhotoSession.open(await createPhotoProject(photo));
	const place = document.createElement("div");
	place.style.height = "120px";
	document.body.replaceChildren(place, document.createElement("div"));
	const roots = [...document.body.children].map((part) => createRoot(part));
	const show = (isOpen: boolean) => {
		for (const [at, root] of roots.entries())
			root.render(
				<PhotoSessionContext value={session}>
					{at ? isOpen && <photoText.Panel /> : <PhotoPicture />}
				</PhotoSessionContext>,
			);
	};
	session.toolbox.toggle(photoText);
	show(true);
	await expect.poll(() => document.querySelector("textarea")).toBeTruthy();
	const close = async () => {
		for (const root of roots) root.unmount();
		await session.close();
	};
	return { session, place, show, close };
}

test("words are painted as they are seen, also when a keyboard made the photo small while they were typed", async () => {
	const canvas = new OffscreenCanvas(300, 400);
	canvas.getContext("2d")?.fillRect(0, 0, 300, 400);
	const { session, place, show, close } = await writeOn(
		await canvas.convertToBlob(),
	);
	await userEvent.keyboard("Summer");
	place.style.height = "400px";
	// The words are drawn anew, twice as large as their box.
	const drawn = () =>
		document.querySelector("textarea")?.previousElementSibling;
	await expect
		.poll(() => (drawn() as HTMLCanvasElement).height)
		.toBe(200 * devicePixelRatio);
	session.toolbox.keep();
	show(false);
	await expect.poll(() => session.step.texts?.height).toBe(400);
	expect(session.step.texts?.items[0]).toMatchObject({
		text: "Summer",
		height: 400 / 4 - 16,
	});
	await close();
});

test("new words leave a face in the middle of the photo free", async () => {
	const canvas = new OffscreenCanvas(400, 400);
	const face = await createImageBitmap(
		await (await fetch(portrait)).blob(),
		...[130, 0, 190, 190],
	);
	canvas.getContext("2d")?.drawImage(face, 100, 100, 200, 200);
	const { close } = await writeOn(await canvas.convertToBlob());
	const box = () =>
		document.querySelector("textarea")?.getBoundingClientRect() as DOMRect;
	const { top } = box();
	await expect
		.poll(() => Math.abs(box().top - top) / 120)
		.toBeGreaterThan(0.15);
	await close();
});
