import type { BrowserContext } from "playwright";
import { expect, test } from "vitest";
import { operatorKey } from "../../../server/operator/isOperator.ts";
import { film } from "../../../test/film.ts";
import { knowTour } from "../../../test/knownApp.mjs";
import {
	address,
	backend,
	editFilm,
	page,
	phone,
	tap,
	withBackend,
} from "../../../test/phone.ts";

withBackend({ secret: "known here" });

async function signIn(email: string): Promise<void> {
	await tap("Continue with Email");
	await page.getByRole("textbox", { name: "Email" }).fill(email);
	await tap("Continue");
	await page.getByText("Check your inbox").waitFor();
	const mail = await phone.newPage();
	await mail.goto((await backend.mailedLink()).href);
	await mail.getByRole("button", { name: "Continue" }).tap();
	await mail.getByText("Go back to the tab where you started").waitFor();
	await mail.close();
}

const moderate = async (order: object) => {
	const answer = await fetch(`${address}api/moderate`, {
		method: "POST",
		headers: { authorization: `Bearer ${operatorKey("known here")}` },
		body: JSON.stringify(order),
	});
	return answer.json();
};

/** With nobody signed in. */
async function otherPhone(): Promise<BrowserContext> {
	const other = await phone.browser()?.newContext({
		viewport: { width: 390, height: 844 },
		hasTouch: true,
		isMobile: true,
		serviceWorkers: "block",
	});
	if (!other) throw new Error("There is no other phone");
	await knowTour(other);
	return other;
}

/** Each try gives a template of its own. */
let tries = 0;

test("somebody's film is everybody's template once it is approved, and filled in two taps", async () => {
	const name = `Our Weekend ${++tries}`;
	await editFilm([film, film]);
	// Nobody here can hear whose music its clips have.
	await tap("Mute");
	await tap("Export");
	await tap("Post as template");
	await signIn("ann@example.com");
	const field = page.getByPlaceholder("Enter Template Name");
	await field.fill(name);
	// Whoever leaves finds what they have written.
	await page.goBack();
	await field.waitFor({ state: "detached" });
	await tap("Export");
	await tap("Post as template");
	await expect.poll(() => field.inputValue()).toBe(name);
	// The first clip stays as it is.
	await tap(/^1, /);
	await tap("Send to review");
	await page.getByText("Sent to review.").waitFor();
	const { templates } = await moderate({ action: "list" });
	const { id, look } = templates.find(
		(given: { name: string }) => given.name === name,
	);
	// The operator has it as everybody will, and nobody else yet.
	const operator = await otherPhone();
	try {
		const page = await operator.newPage();
		await page.goto(look);
		await page.getByRole("heading", { name }).waitFor();
		const chooser = page.waitForEvent("filechooser");
		await page.getByRole("button", { name: "Choose 1 Clip" }).tap();
		await (await chooser).setFiles(film);
		await page.getByRole("slider", { name: "Position" }).waitFor();
	} finally {
		await operator.close();
	}
	await moderate({ action: "approve", id });

	// Its author hears of it once, also on a phone that takes no notices.
	const news = page.getByText("Your template is now public");
	await page.goto("about:blank");
	await page.goto(address);
	await news.waitFor();
	await tap(name);
	await page.getByRole("heading", { name }).waitFor();
	await page.goto("about:blank");
	await page.goto(address);
	await page.getByRole("heading", { level: 1 }).waitFor();
	await page.waitForTimeout(1000);
	expect(await news.count()).toBe(0);

	// Another phone, with nobody signed in.
	const other = await otherPhone();
	try {
		const page = await other.newPage();
		await page.goto(address);
		const heading = page.getByRole("heading", { name: "Templates" });
		await heading.locator("..").getByRole("button").tap();
		await page.getByRole("button", { name }).tap();
		const shown = page.locator("section:not([inert])", {
			has: page.getByRole("heading", { name }),
		});
		// Tapped on its way in, it would be scrolled for, and the next one come.
		await expect.poll(() => shown.boundingBox()).toMatchObject({ x: 0 });
		await shown.getByRole("button", { name: "Like" }).tap();
		await expect
			.poll(() => moderate({ action: "show", id }))
			.toMatchObject({ likes: 1 });
		const chooser = page.waitForEvent("filechooser");
		await shown.getByRole("button", { name: "Use Template" }).tap();
		await (await chooser).setFiles(film);
		const position = page.getByRole("slider", { name: "Position" });
		await expect
			.poll(() => position.inputValue().then(Number))
			.toBeGreaterThan(0.3);
	} finally {
		await other.close();
	}

	// The notice of a refusal leads to the template that nobody else sees any more.
	await moderate({ action: "reject", id });
	await page.goto(`${address}?notice=template.${id}`);
	await page.getByRole("heading", { name }).waitFor();
});
