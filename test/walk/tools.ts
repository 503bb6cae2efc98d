import type { Locator } from "playwright";
import type { Walker } from "./walker.ts";

export interface ToolChoice {
	/** Several phones share an editor's tools: this one takes each `of`-th, from `from` on. */
	from: number;
	of: number;
	/** Whether it looks into every section of the catalogs. */
	seesCatalogs: boolean;
}

/** Opens every tool of an editor that has controls, and each of their tabs. */
export async function walkTools(
	walker: Walker,
	see: (screen: string) => Promise<void>,
	{ from, of, seesCatalogs }: ToolChoice,
): Promise<void> {
	let count = 0;
	const { page } = walker;
	const buttons = page
		.locator("[class*=tools] [role=toolbar]")
		.first()
		.getByRole("button");
	// The bar takes two quick taps for one; a click by keyboard or script is never that.
	const press = async (button: Locator) => {
		await button.dispatchEvent("click");
		await walker.settle();
	};
	const nameOf = async (button: Locator) => {
		const caption = (await button.locator("span").first().textContent()) ?? "";
		return walker.texts.keyOf(caption) ?? caption;
	};
	const seeTool = async (button: Locator, group = "") => {
		if (count++ % of !== from) return;
		const name = group + (await nameOf(button));
		const closed = await walker.depth();
		await press(button);
		await see(name);
		const tabs = page
			.locator(
				`section${seesCatalogs ? "" : ":not(:has([data-section]))"} [role=tablist]`,
			)
			.first()
			.getByRole("tab");
		for (let at = 1; at < (await tabs.count()); at++) {
			await press(tabs.nth(at));
			await see(`${name}, tab ${at + 1}`);
		}
		await walker.backTo(closed);
	};
	const hasControls = (button: Locator) =>
		button.evaluate((it) => it.matches("[aria-pressed]:enabled"));
	const all = await buttons.count();
	for (let at = 0; at < all; at++) {
		const group = buttons.nth(at);
		if (await hasControls(group)) {
			await seeTool(group);
			continue;
		}
		const name = await nameOf(group);
		const closed = await walker.depth();
		// Beside the others, which stay.
		const unfolds = await group.getAttribute("aria-expanded");
		await press(group);
		if (from === 0) await see(name);
		const tools = await buttons.count();
		for (let each = 0; each < tools; each++)
			if (await hasControls(buttons.nth(each)))
				await seeTool(buttons.nth(each), `${name}, `);
		if (unfolds) await press(group);
		else await walker.backTo(closed);
	}
}
