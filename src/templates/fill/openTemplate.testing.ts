import type { Page } from "playwright";
import { serveTemplate, template, tid } from "../../../test/oneTemplate.ts";
import { address } from "../../../test/phone.ts";

/** The app with the template on it, as one comes back to it. */
export async function openTemplate(
	page: Page,
	snapshot: object = template.snapshot,
	args: object = {},
): Promise<void> {
	await serveTemplate(page, snapshot);
	// What the server offers counts from the next start on.
	const isTold = page.waitForResponse(/remote-config/);
	await page.goto(address);
	await isTold;
	await page.getByRole("button", { name: /^start editing/i }).waitFor();
	await page.evaluate(
		(args) => {
			const memo = [{ route: "page_template_slot_picker", args }];
			history.pushState({ back: { depth: 1, memo } }, "");
		},
		{ tid, ...args },
	);
	await page.reload();
}
