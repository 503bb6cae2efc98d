import "../ui/theme/theme.ts";
import { createRoot } from "react-dom/client";
import { afterEach, expect, test, vi } from "vitest";
import { EditorFrame } from "./EditorFrame.tsx";

afterEach(() => vi.unstubAllGlobals());

test("the editor stands above a keyboard that covers the page, and not above the browser's bars", async () => {
	const all = document.documentElement.clientHeight;
	const sight = Object.assign(new EventTarget(), { height: all, scale: 1 });
	vi.stubGlobal("visualViewport", sight);
	const place = document.createElement("div");
	place.style.height = `${all}px`;
	document.body.replaceChildren(place);
	const root = createRoot(place);
	root.render(<EditorFrame header={<input />} picture="" />);
	const height = () => place.firstElementChild?.clientHeight;
	await expect.poll(height).toBe(all);
	const own = place.querySelector("input");
	// Of a dialog over the editor, for one.
	const other = document.body.appendChild(document.createElement("input"));
	for (const [field, covered, left] of [
		[own, 60, all],
		[own, 300, all - 300],
		[own, 0, all],
		[other, 300, all],
	] as const) {
		field?.focus();
		sight.height = all - covered;
		sight.dispatchEvent(new Event("resize"));
		await expect.poll(height).toBe(left);
	}
	root.unmount();
});
