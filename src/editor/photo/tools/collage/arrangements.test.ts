import { expect, test } from "vitest";
import { arrangementsOf } from "./arrangements.ts";

test("every arrangement has a place for each photo, and none is left empty or taken twice", () => {
	for (let count = 1; count <= 12; count++) {
		const all = arrangementsOf(count);
		expect(all.length).toBeGreaterThan(count > 1 ? 1 : 0);
		for (const cells of all) {
			expect(cells).toHaveLength(count);
			// So many points, each of them in one place.
			for (let x = 0.013; x < 1; x += 0.05)
				for (let y = 0.017; y < 1; y += 0.05) {
					const here = cells.filter(
						({ left, top, width, height }) =>
							x > left && x < left + width && y > top && y < top + height,
					);
					expect(here).toHaveLength(1);
				}
		}
	}
});
