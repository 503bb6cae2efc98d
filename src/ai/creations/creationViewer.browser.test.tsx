/*
 * Renders CreationViewer in a real browser over files written for the test, and deletes twice in a
 * row through its buttons. After each deletion the folder is listed to see which file went. This
 * guards the rule that the picture on screen and the item the actions work on stay the same when
 * the list shifts.
 */
import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import {
	listLocalFiles,
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { loadPreferences } from "../../platform/preferences/preferenceTable.ts";
import { LayerHost } from "../../ui/overlay/LayerHost.tsx";
import { layers } from "../../ui/overlay/layerStack.ts";
import "../../ui/theme/theme.css";
import CreationViewer from "./CreationViewer.tsx";

const folderPath = "projects/avatar/";

async function keepPicture(name: string): Promise<void> {
	const canvas = new OffscreenCanvas(8, 8);
	canvas.getContext("2d")?.fillRect(0, 0, 8, 8);
	await writeLocalFile(folderPath + name, await canvas.convertToBlob());
	// The newest comes first.
	await new Promise((done) => setTimeout(done, 20));
}

/**
 * Only names directly in the folder, sorted so that the checks don't depend on the order of
 * listing.
 */
const left = () =>
	listLocalFiles(folderPath)
		.map((path) => path.slice(folderPath.length))
		.filter((name) => !name.includes("/"))
		.sort();

test("what is deleted is always what is seen, also right after another one", async () => {
	await Promise.all([loadPreferences(), loadLocalFiles()]);
	// Written from 5 to 1, so that with the newest first the viewer has 1.png at the top and 5.png
	// at the bottom.
	for (const name of ["5.png", "4.png", "3.png", "2.png", "1.png"])
		await keepPicture(name);
	const host = document.body.appendChild(document.createElement("div"));
	createRoot(host).render(<LayerHost />);
	layers.showFirst({
		name: "/viewer",
		content: (
			<CreationViewer
				folderPath={folderPath}
				selectedImagePath={`${folderPath}3.png`}
			/>
		),
	});
	const photo = page.getByRole("img", { name: "Photo" });
	const deleteIt = async () => {
		await expect.element(photo.first()).toBeVisible();
		await page.getByRole("button", { name: "Delete" }).click();
		const question = page.getByRole("dialog");
		await question.getByRole("button", { name: "Delete" }).click();
		// The next round looks for a Delete button on the whole page, where that of an open
		// question would match too.
		await expect.element(question).not.toBeInTheDocument();
	};
	await deleteIt();
	await expect.poll(left).toEqual(["1.png", "2.png", "4.png", "5.png"]);
	// 3.png was seen at index 2. With 1, 2, 4 and 5 left, that index holds 4.png, so this round
	// must delete 4.png.
	await deleteIt();
	await expect.poll(left).toEqual(["1.png", "2.png", "5.png"]);
});
