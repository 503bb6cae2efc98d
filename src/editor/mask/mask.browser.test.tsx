/*
 * Checks a mask by reading back the pixels of its canvas, first by calling its methods, then by
 * sending pointer events to a rendered layer. Both tests use the shared `mask`, replaced before
 * each so that no strokes carry over. Within a test the steps build on each other, so their order
 * matters.
 */
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { beforeEach, expect, test } from "vitest";
import { readMask } from "../../../engine/mask/maskPicture.ts";
import { MaskLayer, type MaskMode } from "./MaskLayer.tsx";
import { Mask } from "./mask.ts";

let mask: Mask;

beforeEach(() => {
	mask = new Mask({ width: 400, height: 200 });
});

/** How much of a place belongs to the mask, from 0 to 255. */
function at(x: number, y: number): number {
	const { width, height, alpha } = readMask(mask.canvas, mask.canvas);
	// Rows come first: (0.5, 0.5) reads 100 * 400 + 200 = 40200. Places must stay below 1, as an x
	// of 1 would read from the next row.
	return alpha[Math.floor(y * height) * width + Math.floor(x * width)] ?? 0;
}

test("takes strokes, areas and ready masks in and out, each as one step", () => {
	mask.begin("brush", { x: 0.1, y: 0.5 }, 0.05);
	mask.extend({ x: 0.3, y: 0.5 });
	mask.end();
	expect([at(0.2, 0.5), at(0.1, 0.5), at(0.2, 0.6)]).toEqual([255, 255, 0]);

	// Nothing is painted at this place, so the stroke is dropped and the undo takes back the brush
	// line before it.
	mask.begin("unbrush", { x: 0.8, y: 0.8 }, 0.05);
	mask.end();
	mask.undo();
	expect(mask.isEmpty.value, "a stroke without effect is no step").toBe(true);
	mask.redo();

	mask.begin("lasso", { x: 0.5, y: 0.1 }, 0);
	for (const [x, y] of [[0.9, 0.1] as const, [0.9, 0.9] as const])
		mask.extend({ x, y });
	mask.end();
	// The triangle's long side runs from (0.5, 0.1) to (0.9, 0.9). At x = 0.8 it is at y = 0.7, so
	// 0.4 lies inside; at x = 0.6 it is at 0.3, so 0.8 lies outside.
	expect([at(0.8, 0.4), at(0.6, 0.8), at(0.2, 0.5)]).toEqual([255, 0, 255]);

	const left = { width: 2, height: 1, alpha: Uint8Array.from([255, 0]) };
	mask.subtract(left);
	expect([at(0.8, 0.4), at(0.2, 0.5)]).toEqual([255, 0]);
	mask.undo();
	mask.undo();
	expect([at(0.8, 0.4), at(0.2, 0.5)]).toEqual([0, 255]);
	mask.reset();
	mask.undo();
	expect(at(0.2, 0.5), "also a reset can be taken back").toBe(255);
});

/** The layer over a picture of 400 × 200 pixels, zoomed in twice. */
function show(mode: MaskMode, onTap = () => {}): void {
	document.body.innerHTML = `<div style="position:absolute;inset:0 auto auto 0;
		width:400px;height:200px;transform-origin:0 0;scale:2"></div>`;
	flushSync(() =>
		createRoot(document.body.firstElementChild as Element).render(
			<MaskLayer mask={mask} mode={mode} brushWidth={() => 40} onTap={onTap} />,
		),
	);
}

function touch(type: string, x: number, y: number, pointerId = 1): void {
	// React listens at its root, so the event has to bubble.
	const event = new PointerEvent(type, {
		bubbles: true,
		clientX: x,
		clientY: y,
		pointerId,
		isPrimary: pointerId === 1,
	});
	document.querySelector("[data-one-finger]")?.dispatchEvent(event);
}

test("paints as wide as the brush is on the screen, and leaves two fingers to the zoom", async () => {
	show("brush");
	await expect.poll(() => mask.canvas.isConnected).toBe(true);
	touch("pointerdown", 400, 200);
	touch("pointerup", 400, 200);
	// 40 pixels of the screen are a twentieth of the picture's width here.
	expect([at(0.5, 0.5), at(0.52, 0.5), at(0.53, 0.5)]).toEqual([255, 255, 0]);

	// Without the second finger, this stroke would cover 0.14, which is 112 of 800 pixels on the
	// screen.
	touch("pointerdown", 100, 200);
	touch("pointermove", 120, 200);
	touch("pointerdown", 300, 200, 2);
	touch("pointermove", 200, 200);
	touch("pointerup", 200, 200);
	expect([at(0.14, 0.5), at(0.25, 0.5)]).toEqual([0, 0]);
});
