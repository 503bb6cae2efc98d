import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { loadLocalFiles } from "../../../../platform/files/localFiles.ts";
import { PhotoPicture } from "../../picture/PhotoPicture.tsx";
import { createPhotoProject } from "../../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../../session/photoSession.ts";
import { PhotoSessionContext } from "../../usePhotoSession.ts";
import { photoText } from "./photoText.tsx";

test("words are painted as they are seen, also when a keyboard made the photo small while they were typed", async () => {
	await loadLocalFiles();
	const canvas = new OffscreenCanvas(300, 400);
	canvas.getContext("2d")?.fillRect(0, 0, 300, 400);
	const photo = new File([await canvas.convertToBlob()], "photo.png");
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
	for (const root of roots) root.unmount();
	await session.close();
});
