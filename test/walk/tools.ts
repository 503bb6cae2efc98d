import type { Locator } from "playwright";
import type { Walker } from "./walker.ts";

/** Opens every tool of an editor that has controls, and each of their tabs. */
export async function walkTools(
	walker: Walker,
	see: (screen: string) => Promise<void>,
): Promise<void> {
	const { page, texts } = walker;
	const bar = page.getByRole("toolbar", { name: texts.pattern("toolbar") });
	const buttons = bar.getByRole("button");
	// The bar takes two quick taps for one; a click by keyboard or script is never that.
	const press = async (button: Locator) => {
		await button.dispatchEvent("click");
		await walker.settle();
	};
	const nameOf = async (button: Locator) => {
		const caption = (await button.locator("span").first().textContent()) ?? "";
		return texts.keyOf(caption) ?? caption;
	};
	const seeTool = async (button: Locator, group = "") => {
		const name = group + (await nameOf(button));
		const closed = await walker.depth();
		await press(button);
		await see(name);
		const tabs = page
			.locator("section [role=tablist]")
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
		await press(group);
		await see(name);
		const tools = await buttons.count();
		for (let each = 0; each < tools; each++)
			if (await hasControls(buttons.nth(each)))
				await seeTool(buttons.nth(each), `${name}, `);
		await walker.backTo(closed);
	}
}
