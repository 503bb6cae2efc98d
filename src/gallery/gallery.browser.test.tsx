import { afterAll, beforeAll, describe, expect, it, vi } from "vitest";
import { layers } from "../ui/overlay/layerStack.ts";
import { applyThemeMode, type ThemeMode } from "../ui/theme/theme.ts";
import { showGallery } from "./Gallery.tsx";

const controls = "button, input, textarea, a[href], [role=button]";

beforeAll(async () => {
	document.body.innerHTML = '<div id="root"></div>';
	await showGallery(document.getElementById("root") as HTMLElement);
	await vi.waitFor(() => expect(document.querySelector("h1")).not.toBeNull());
});

/** Puts everything where and how it will stay. */
function settle(): void {
	for (const animation of document.getAnimations())
		if (Number.isFinite(animation.effect?.getComputedTiming().endTime))
			animation.finish();
}

afterAll(() => layers.disconnect());

describe("every shared control", () => {
	it("has a name that a screen reader can say", () => {
		const nameless = [...document.querySelectorAll<HTMLElement>(controls)]
			.filter((control) => !nameOf(control))
			.map((control) => control.outerHTML);
		expect(nameless).toEqual([]);
	});

	it("takes taps in a square of 44 pixels", () => {
		settle();
		const small: string[] = [];
		for (const control of document.querySelectorAll<HTMLElement>(controls)) {
			control.scrollIntoView({ block: "center", inline: "center" });
			const box = control.getBoundingClientRect();
			const x = (box.left + box.right) / 2;
			const y = (box.top + box.bottom) / 2;
			const reached = [
				[x - 21, y],
				[x + 21, y],
				[x, y - 21],
				[x, y + 21],
			].every(([atX = 0, atY = 0]) => {
				const hit = document.elementFromPoint(atX, atY);
				return hit && (control.contains(hit) || hit.contains(control));
			});
			if (!reached) small.push(`${nameOf(control)} ${box.width}×${box.height}`);
		}
		expect(small).toEqual([]);
	});

	it.each<ThemeMode>(["dark", "light"])("can be read when %s", (mode) => {
		applyThemeMode(mode);
		settle();
		const faint: string[] = [];
		for (const control of document.querySelectorAll<HTMLElement>(
			"button:not(:disabled), h1, h2, p, label, input",
		)) {
			if (
				!control.textContent?.trim() &&
				!(control instanceof HTMLInputElement)
			)
				continue;
			const ratio = contrast(
				colorOf(getComputedStyle(control).color),
				backgroundOf(control),
			);
			if (ratio < 4.5) faint.push(`${nameOf(control)} ${ratio.toFixed(1)}`);
		}
		expect(faint).toEqual([]);
	});
});

function nameOf(control: HTMLElement): string {
	const labels = (control as HTMLInputElement).labels;
	return (
		control.getAttribute("aria-label") ||
		labels?.[0]?.textContent ||
		control.textContent ||
		""
	).trim();
}

type Rgb = [number, number, number];

const canvas = new OffscreenCanvas(1, 1).getContext("2d", {
	willReadFrequently: true,
}) as OffscreenCanvasRenderingContext2D;

function colorOf(...layers: string[]): Rgb {
	canvas.clearRect(0, 0, 1, 1);
	for (const layer of layers) {
		canvas.fillStyle = layer;
		canvas.fillRect(0, 0, 1, 1);
	}
	return [...canvas.getImageData(0, 0, 1, 1).data.slice(0, 3)] as Rgb;
}

function backgroundOf(element: HTMLElement): Rgb {
	const layers: string[] = [];
	for (let at: HTMLElement | null = element; at; at = at.parentElement)
		layers.unshift(getComputedStyle(at).backgroundColor);
	return colorOf(...layers);
}

function contrast(one: Rgb, other: Rgb): number {
	const [dark = 0, light = 0] = [one, other]
		.map(luminance)
		.sort((a, b) => a - b);
	return (light + 0.05) / (dark + 0.05);
}

function luminance(color: Rgb): number {
	const [red = 0, green = 0, blue = 0] = color.map((channel) => {
		const part = channel / 255;
		return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
	});
	return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
