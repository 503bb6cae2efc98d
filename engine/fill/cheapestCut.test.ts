import { expect, test } from "vitest";
import { cheapestCut } from "./cheapestCut.ts";
import { Dice } from "./patches.ts";

test("no other way to part a grid costs less", () => {
	const dice = new Dice();
	for (let turn = 0; turn < 60; turn++) {
		const width = 2 + (turn % 3);
		const cells = width * (2 + (turn % 2));
		const ways = [-1, 1, -width, width];
		const own = Float32Array.from({ length: cells }, () => dice.throw(21) - 10);
		const between = Float32Array.from({ length: cells * 4 }, (_, at) => {
			const cell = at >> 2;
			const next = cell + (ways[at % 4] as number);
			const isInRow =
				Math.trunc(next / width) === Math.trunc(cell / width) && next >= 0;
			const isThere = at % 4 < 2 ? isInRow : next >= 0 && next < cells;
			return isThere ? dice.throw(9) : 0;
		});
		const costOf = (isFar: (cell: number) => boolean) => {
			let cost = 0;
			for (const [cell, price] of own.entries()) if (isFar(cell)) cost += price;
			for (const [at, price] of between.entries())
				if (!isFar(at >> 2) && isFar((at >> 2) + (ways[at % 4] as number)))
					cost += price;
			return cost;
		};
		const all = Array.from({ length: 2 ** cells }, (_, set) =>
			costOf((cell) => ((set >> cell) & 1) === 1),
		);
		const cut = cheapestCut(width, own.slice(), between.slice());
		expect(costOf((cell) => cut[cell] === 1)).toBe(Math.min(...all));
	}
});
