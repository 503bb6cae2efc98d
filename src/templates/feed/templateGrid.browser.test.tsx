/*
 * Renders the grid with a hundred templates in a real browser, within a small scrolling box. It
 * first follows one picture through a failed request and its repetition, then jumps to cards far
 * apart and expects each in view.
 */
import { createRoot } from "react-dom/client";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { TemplateCard } from "../../../protocol/templates/templates.ts";
import "../../ui/theme/theme.css";
import { showInGrid, TemplateGrid } from "./TemplateGrid.tsx";

/**
 * The first alone has a picture, so the requests counted below are all for it.
 */
const templates = Array.from(
	{ length: 100 },
	(_, at) =>
		({
			...{ id: `${at}`, name: `No. ${at}`, authorUserId: null },
			thumbnailR2Url: at ? null : "tpl/0/thumbnail.png",
		}) as TemplateCard,
);

async function pictureFile(): Promise<Blob> {
	const canvas = new OffscreenCanvas(9, 16);
	// Chromium refuses to make a blob of a canvas that has no context yet.
	canvas.getContext("2d");
	return canvas.convertToBlob();
}

test("a grid shows any template by its number, and asks again for a picture that the network denied", async () => {
	const picture = await pictureFile();
	// One failure, then a new Response for each call, since a body can be read only once.
	const network = vi
		.spyOn(window, "fetch")
		.mockRejectedValueOnce(new TypeError("Failed to fetch"))
		.mockImplementation(async () => new Response(picture));
	const around = document.body.appendChild(document.createElement("div"));
	around.style.cssText = "width: 390px; height: 600px; overflow: auto";
	createRoot(around).render(
		<TemplateGrid templates={templates} onOpen={() => {}} />,
	);
	await expect.element(page.getByText("No. 0", { exact: true })).toBeVisible();
	// 9 is the width of the canvas above, so the picture itself has arrived.
	await expect.poll(() => around.querySelector("img")?.naturalWidth).toBe(9);
	expect(network).toHaveBeenCalledTimes(2);

	// Far down, back up, and the very last.
	for (const at of [71, 3, 99]) {
		showInGrid(around, at);
		const card = page.getByText(`No. ${at}`, { exact: true });
		await expect.element(card).toBeInViewport();
	}
	network.mockRestore();
});
