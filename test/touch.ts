import type { Page } from "playwright";

export type Point = readonly [x: number, y: number];

/** Real touches on a page, with one finger or two. */
export async function fingersOn(page: Page) {
	const browser = await page.context().newCDPSession(page);
	const send = (
		type: "touchStart" | "touchMove" | "touchEnd",
		points: readonly Point[],
	) =>
		browser.send("Input.dispatchTouchEvent", {
			type,
			touchPoints: points.map(([x, y], id) => ({ x, y, id })),
		});
	return {
		async tap(...point: Point) {
			await send("touchStart", [point]);
			await send("touchEnd", []);
		},
		/** Each finger goes from its first point to its second one, rests and lets go. */
		async drag(...ways: readonly (readonly [from: Point, to: Point])[]) {
			const steps = 20;
			await send(
				"touchStart",
				ways.map(([from]) => from),
			);
			for (let step = 1; step <= steps; step++) {
				const along = (from: number, to: number) =>
					from + ((to - from) * step) / steps;
				await send(
					"touchMove",
					ways.map(([from, to]) => [
						along(from[0], to[0]),
						along(from[1], to[1]),
					]),
				);
				await page.waitForTimeout(16);
			}
			await page.waitForTimeout(120);
			await send("touchEnd", []);
		},
	};
}
