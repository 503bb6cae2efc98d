import { createRoot } from "react-dom/client";
import { expect, onTestFinished, test } from "vitest";
import { loadLocalFiles } from "../../platform/files/localFiles.ts";
import "../../ui/theme/theme.ts";
import { PictureShow } from "./PictureShow.tsx";

test("pictures follow each other, the first after the last", async () => {
	await loadLocalFiles();
	const place = document.body.appendChild(document.createElement("div"));
	const root = createRoot(place);
	onTestFinished(() => {
		root.unmount();
		place.remove();
	});
	const names = ["films", "photos", "start"];
	const seen: number[] = [];
	const note = () => {
		const pictures = [...place.querySelectorAll<HTMLElement>("[data-at]")];
		const shown = pictures.find(({ hidden }) => !hidden);
		const at = Number(shown?.dataset.at);
		if (shown && seen.at(-1) !== at) seen.push(at);
		return seen.slice(0, 4);
	};
	root.render(
		<PictureShow
			paths={names.map((name) => `assets/rfw/${name}.poster.jpg`)}
		/>,
	);
	await expect.poll(note, { interval: 50 }).toEqual([0, 1, 2, 0]);
});
