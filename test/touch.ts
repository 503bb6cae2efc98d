import type { Page } from "playwright";

export type Point = readonly [x: number, y: number];
export type Way = readonly [from: Point, to: Point];

interface Touches {
	type: "touchStart" | "touchMove" | "touchEnd";
	touchPoints: { x: number; y: number; id: number }[];
}

const sleep = (ms: number): Promise<unknown> =>
	new Promise((done) => setTimeout(done, ms));

/** Real touches, with one finger or two, through the browser's developer tools. */
export class Fingers {
	constructor(
		private readonly send: (
			method: "Input.dispatchTouchEvent",
			touches: Touches,
		) => Promise<unknown>,
	) {}

	async tap(...point: Point): Promise<void> {
		await Promise.all([
			this.#touch("touchStart", [point]),
			this.#touch("touchEnd", []),
		]);
	}

	/** Each finger goes from its first point to its second one, rests and lets go. */
	drag(...ways: readonly Way[]): Promise<void> {
		return this.dragAfter(0, ways);
	}

	/** The same, but the fingers rest first, and let go when `rest` has ended. */
	async dragAfter(
		holdMs: number,
		ways: readonly Way[],
		rest = () => sleep(150),
	): Promise<void> {
		const steps = 12;
		const moveTo = (step: number) =>
			this.#touch(
				"touchMove",
				ways.map(([from, to]) => [
					from[0] + ((to[0] - from[0]) * step) / steps,
					from[1] + ((to[1] - from[1]) * step) / steps,
				]),
			);
		const down = this.#touch(
			"touchStart",
			ways.map(([from]) => from),
		);
		try {
			if (holdMs) {
				await down;
				await sleep(holdMs);
			}
			// All at once: on a busy machine, a finger that waited for an answer would
			// hold what it touches instead of moving on.
			await Promise.all([down, moveTo(1), moveTo(2)]);
			for (let step = 3; step <= steps; step++) {
				await moveTo(step);
				await sleep(16);
			}
			await rest();
		} finally {
			await this.#touch("touchEnd", []);
		}
	}

	#touch(type: Touches["type"], points: readonly Point[]): Promise<unknown> {
		const touchPoints = points.map(([x, y], id) => ({ x, y, id }));
		return this.send("Input.dispatchTouchEvent", { type, touchPoints });
	}
}

export async function fingersOn(page: Page): Promise<Fingers> {
	const browser = await page.context().newCDPSession(page);
	return new Fingers((method, touches) => browser.send(method, touches));
}
