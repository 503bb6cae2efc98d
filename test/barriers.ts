import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import type { AxeResults, RunOptions } from "axe-core";
import type { Page } from "playwright";

const rules = readFileSync(
	createRequire(import.meta.url).resolve("axe-core/axe.min.js"),
	"utf8",
);

/**
 * What stands in the way of people who hear a screen, or use it without seeing it well, in both
 * appearances.
 */
export async function findBarriers(page: Page): Promise<string[]> {
	if (!(await page.evaluate(() => "axe" in window))) await page.evaluate(rules);
	return page.evaluate(async () => {
		const { axe } = window as unknown as {
			axe: { run(options: RunOptions): Promise<AxeResults> };
		};
		// Only what is told below is worked out.
		const options: RunOptions = {
			resultTypes: ["violations"],
			selectors: false,
		};
		// Screens are named after their own headings, for whoever arrives there. Taken for words
		// outside of every landmark, these names would hide what really lies there.
		const name = "aria-labelledby";
		const screens = [
			...document.querySelectorAll(`[role=group][${name}]:has(main)`),
		].map((screen) => ({ screen, heading: screen.getAttribute(name) ?? "" }));
		for (const { screen } of screens) screen.removeAttribute(name);
		const root = document.documentElement;
		const { theme = "dark" } = root.dataset;
		const { fontSize } = root.style;
		// Large letters may be paler: they are looked at in the size that most people see.
		root.style.fontSize = "";
		const { violations } = await axe.run(options);
		const other = theme === "dark" ? "light" : "dark";
		root.dataset.theme = other;
		for (const change of document.getAnimations())
			if (change instanceof CSSTransition) change.finish();
		const pale = await axe.run({ ...options, runOnly: ["color-contrast"] });
		root.dataset.theme = theme;
		root.style.fontSize = fontSize;
		for (const { screen, heading } of screens)
			screen.setAttribute(name, heading);
		const told = ({ id, nodes }: AxeResults["violations"][number]) =>
			nodes.map(({ html }) => `${id}: ${html}`);
		return [
			...violations.flatMap(told),
			...pale.violations.flatMap(told).map((fault) => `${other}, ${fault}`),
		];
	});
}
