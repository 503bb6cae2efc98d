import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import type { AxeResults } from "axe-core";
import type { Page } from "playwright";

const rules = readFileSync(
	createRequire(import.meta.url).resolve("axe-core/axe.min.js"),
	"utf8",
);

/** What stands in the way of people who hear a screen, or use it without seeing it well. */
export async function findBarriers(page: Page): Promise<string[]> {
	await page.evaluate(rules);
	return page.evaluate(async () => {
		const { axe } = window as unknown as {
			axe: { run(): Promise<AxeResults> };
		};
		return (await axe.run()).violations.flatMap(({ id, nodes }) =>
			nodes.map(({ html }) => `${id}: ${html}`),
		);
	});
}
