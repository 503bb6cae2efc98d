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
	root.render(<EditorFrame header="" picture="" />);
	const height = () => place.firstElementChild?.clientHeight;
	await expect.poll(height).toBe(all);
	for (const [covered, left] of [
		[60, all],
		[300, all - 300],
		[0, all],
	] as const) {
		sight.height = all - covered;
		sight.dispatchEvent(new Event("resize"));
		await expect.poll(height).toBe(left);
	}
	root.unmount();
});
