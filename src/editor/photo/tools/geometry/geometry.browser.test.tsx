/*
 * Checks that undo and redo in the geometry panel step through slider changes singly. It renders
 * the panel by itself on a small drawn photo, moves the slider under two kinds of change, and
 * compares `isChanged` and the slider's value after each step.
 */
import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { loadLocalFiles } from "../../../../platform/files/localFiles.ts";
import { createPhotoProject } from "../../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../../session/photoSession.ts";
import { PhotoSessionContext } from "../../usePhotoSession.ts";
import { geometry } from "./geometry.tsx";

/**
 * Looked up anew at each call, so that a new input after a render is found too.
 */
const slider = () =>
	page.getByRole("slider").element() as HTMLInputElement | undefined;

/** As a finger does that goes there and up. */
function slideTo(value: number): void {
	const input = slider() as HTMLInputElement;
	// React remembers an input's value through a setter on the element itself and ignores an event
	// that brings no new value. The prototype's setter goes past that memory, so the event counts
	// as a change.
	const { set } =
		Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value") ?? {};
	set?.call(input, `${value}`);
	input.dispatchEvent(new Event("input", { bubbles: true }));
	input.dispatchEvent(new Event("change", { bubbles: true }));
}

test("undo takes one change at a time, and the slider shows what is left", async () => {
	await loadLocalFiles();
	const canvas = new OffscreenCanvas(80, 60);
	canvas.getContext("2d")?.fillRect(0, 0, 40, 60);
	const photo = new File([await canvas.convertToBlob()], "photo.png");
	const session = await PhotoSession.open(await createPhotoProject(photo));
	const { toolbox } = session;
	document.body.innerHTML = "<div></div>";
	const root = createRoot(document.body.firstElementChild as Element);
	toolbox.toggle(geometry);
	root.render(
		<PhotoSessionContext value={session}>
			<geometry.Panel />
		</PhotoSessionContext>,
	);
	const choose = (name: string) => page.getByRole("button", { name }).click();
	await choose("Circular");
	slideTo(40);
	slideTo(80);
	await choose("Vertical");
	// Vertical has a value of its own and starts at 0, while Circular stands at 80.
	expect(slider()?.value).toBe("0");
	slideTo(-30);

	const seen = () => [toolbox.isChanged.value, slider()?.value];
	const { steps } = toolbox;
	// The changes were 40, 80 and -30. The first undo takes back -30, the second 80, which leaves
	// 40 on the slider; redo brings 80 back, and two more undos lead to the untouched photo.
	steps.value?.undo();
	await expect.poll(seen).toEqual([true, "0"]);
	steps.value?.undo();
	await expect.poll(seen).toEqual([true, "40"]);
	steps.value?.redo();
	await expect.poll(seen).toEqual([true, "0"]);
	steps.value?.undo();
	steps.value?.undo();
	await expect.poll(seen).toEqual([false, "0"]);
	expect(steps.value?.canUndo.value).toBe(false);
	root.unmount();
	await session.close();
});
