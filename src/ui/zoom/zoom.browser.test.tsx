import "../theme/theme.ts";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { beforeEach, expect, it } from "vitest";
import { ValueNotifier } from "../../platform/notifier.ts";
import { atRest, type ViewTransform } from "./viewTransform.ts";
import { ZoomableView } from "./ZoomableView.tsx";

let transform: ValueNotifier<ViewTransform>;
let view: HTMLElement;

function show(springsBack: boolean): void {
	document.body.innerHTML =
		'<div style="position:fixed;inset:0 auto auto 0;width:200px;height:200px"></div>';
	const place = document.body.firstElementChild as HTMLElement;
	flushSync(() =>
		createRoot(place).render(
			<ZoomableView transform={transform} springsBack={springsBack}>
				<p>Picture</p>
			</ZoomableView>,
		),
	);
	view = place.firstElementChild as HTMLElement;
	view.setPointerCapture = () => {};
}

/** Counted from the middle of the view. */
function touch(type: string, pointerId: number, x: number, y: number): void {
	view.dispatchEvent(
		new PointerEvent(type, { pointerId, clientX: 100 + x, clientY: 100 + y }),
	);
}

beforeEach(() => {
	transform = new ValueNotifier(atRest);
});

it("zooms around the fingers, moves within its edges, and stays", async () => {
	show(false);
	touch("pointerdown", 1, 0, 0);
	touch("pointermove", 1, 50, 0);
	expect(transform.value).toEqual(atRest);
	touch("pointermove", 1, 10, 0);
	touch("pointerdown", 2, 50, 0);
	touch("pointermove", 2, 90, 0);
	expect(transform.value.scale).toBeCloseTo(2);
	touch("pointerup", 2, 90, 0);
	touch("pointermove", 1, 500, 0);
	touch("pointerup", 1, 500, 0);
	expect(transform.value).toEqual({ x: 100, y: 0, scale: 2 });
	// Its edge stays at that of a smaller place.
	(view.parentElement as HTMLElement).style.width = "120px";
	await expect.poll(() => transform.value.x).toBe(60);
});

it("goes in where it is tapped twice, and out again", () => {
	show(false);
	const tap = () => {
		touch("pointerdown", 1, 40, 0);
		touch("pointerup", 1, 40, 0);
	};
	tap();
	tap();
	expect(transform.value).toEqual({ x: -60, y: 0, scale: 2.5 });
	tap();
	tap();
	expect(transform.value).toEqual(atRest);
});

it("springs back when it should", () => {
	show(true);
	touch("pointerdown", 1, -10, 0);
	touch("pointerdown", 2, 10, 0);
	touch("pointermove", 2, 70, 30);
	expect(transform.value.scale).toBeGreaterThan(2);
	touch("pointerup", 1, -10, 0);
	touch("pointerup", 2, 70, 30);
	expect(transform.value).toEqual({ x: 0, y: 0, scale: 1 });
});
