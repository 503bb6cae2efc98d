/*
 * Drives the app by keyboard to check where the focus goes, and checks that home's films stop for
 * reduced motion. The focus is judged by name, which is the element's `aria-label` or else its
 * text. These checks poll, because the focus moves only some time after a key is pressed.
 */
import { expect, test } from "vitest";
import { address, editFilm, page, withBackend } from "../../test/phone.ts";

withBackend({ welcomeGift: 50 });

const bar = () => page.getByRole("toolbar", { name: "Toolbar" });

test("whatever opens by a key takes the focus along, and gives it back", async () => {
	// A handle to the element itself, so that two elements with the same name can be told apart.
	const focus = () => page.evaluateHandle(() => document.activeElement);
	/** The name of what has the focus, once that has left `before`: what opens often has its button's. */
	const focused = (before?: Awaited<ReturnType<typeof focus>>) =>
		page.evaluate((before) => {
			const { activeElement: at } = document;
			// Empty text keeps the poll going until the focus has moved. The button "Projects"
			// opens something also named "Projects", so by name alone the check would pass before
			// anything had opened.
			if (before && at === before) return "";
			return at?.getAttribute("aria-label") || at?.textContent;
		}, before);
	/** Opens something from the button with this name; Escape, or its own way, closes it. */
	const openAndClose = async (
		name: string,
		inside: string,
		close = "Escape",
	) => {
		const button = page.getByRole("button", { name }).last();
		// Read before the button is pressed. A button without text gives an empty string, and
		// `name` is then looked for on the way back.
		const opener = await button.evaluate((it) => it.textContent);
		await button.focus();
		const pressed = await focus();
		await page.keyboard.press("Enter");
		await expect
			.poll(() => focused(pressed), { message: name })
			.toContain(inside);
		const opened = await focus();
		if (close === "Escape") await page.keyboard.press(close);
		else
			await page
				.getByRole("button", { name: close, exact: true })
				.last()
				.press("Enter");
		// Compares with what had the focus while it was open, so closing has to move the focus,
		// and to the button it came from.
		await expect
			.poll(() => focused(opened), { message: `back from ${name}` })
			.toContain(opener || name);
	};
	let answer = () => {};
	// The function given to a promise runs at once, so `answer` already settles it when the route
	// below is set up.
	const isAnswered = new Promise<void>((done) => {
		answer = done;
	});
	// Holds back the config until `answer()` is called, so that the "Pro" button appears while the
	// focus is already on "Projects".
	await page.route("**/api/remote-config", async (route) => {
		await isAnswered;
		await route.continue();
	});
	await page.goto(address);
	await openAndClose("Settings", "Appearance", "Back");
	await openAndClose("Projects", "Projects");
	// Only now home learns that there is something to buy.
	answer();
	await page.getByRole("button", { name: "Pro", exact: true }).waitFor();
	// A button that comes late mustn't take the focus away.
	expect(await focused()).toBe("Projects");
	await page.getByRole("button", { name: "Settings" }).press("Enter");
	await openAndClose("Language", "English", "Close");

	// The browser's way back from the list would lead back from the next page, too.
	const depth = () => page.evaluate(() => history.state?.back?.depth);
	// Going back in the history takes effect later, so this waits for it before the page is left.
	await expect.poll(depth).toBe(1);
	await page.goto("about:blank");
	await editFilm();
	await openAndClose("Export", "Export", "Close");
	// A group's buttons take the place of all groups, and the other way round.
	await bar().getByRole("button", { name: "Edit", exact: true }).press("Enter");
	await expect.poll(() => focused()).toBe("Back");
	await page.keyboard.press("Escape");
	await expect.poll(() => focused()).toBe("Edit");
	await page.keyboard.press("Enter");
	await expect.poll(() => focused()).toBe("Back");
	await openAndClose("Opacity", "Opacity");
	await openAndClose("Animations", "Animations", "Cancel");
	await page.keyboard.press("Escape");
	await expect.poll(() => focused()).toBe("Edit");
});

test("whoever goes by keys finds the film's end, crops and signs up, and is never sent back to the top", async () => {
	const focus = () => page.evaluateHandle(() => document.activeElement);
	/** The name of what has the focus, once that has left `before`: what opens often has its button's. */
	const focused = (before?: Awaited<ReturnType<typeof focus>>) =>
		page.evaluate((before) => {
			const { activeElement: at } = document;
			if (before && at === before) return "";
			return at?.getAttribute("aria-label") || at?.textContent;
		}, before);
	const press = (name: string | RegExp) =>
		page.getByRole("button", { name, exact: true }).last().press("Enter");
	await editFilm();
	await page.keyboard.press("End");
	// The time only has to be in the document, visible or not.
	await page.getByText("0:03").first().waitFor({ state: "attached" });
	await bar().getByRole("button", { name: "Edit", exact: true }).press("Enter");
	await press("Crop");
	const frame = page.getByRole("group", { name: "Crop", exact: true });
	await frame.press("Shift+ArrowLeft");
	const kept = () =>
		frame.evaluate((it) =>
			it.parentElement?.style.getPropertyValue("--kept").trim(),
		);
	// One press with Shift takes 2% off one side and leaves the others alone. Rounding such as
	// 2.0000001% passes, 2.5% doesn't.
	expect(await kept()).toMatch(/^0% 2(\.0+\d*)?% 0% 0%$/);

	await page.goto("about:blank");
	await page.goto(address);
	await press("Settings");
	await press(/^Sign In$/);
	await press(/^(Sign up|Continue) with Email$/);
	// Nothing is clicked, so the field must have the focus by itself. It must also keep it after
	// the error, as the second half of the address is typed straight on.
	await page.keyboard.type("eve@");
	await page.keyboard.press("Enter");
	await page.getByText("Invalid email").waitFor();
	await page.keyboard.type("example.com");
	await page.keyboard.press("Enter");
	await expect.poll(() => focused()).toBe("Check your inbox");
});

test("home stands still for who wants that", async () => {
	const playing = () =>
		page.evaluate(
			() =>
				[...document.querySelectorAll("video")].filter(({ paused }) => !paused)
					.length,
		);
	await page.goto(address);
	// Something has to play first, or the zero below would prove nothing.
	await expect.poll(playing).toBeGreaterThan(0);
	await page.emulateMedia({ reducedMotion: "reduce" });
	await expect.poll(playing).toBe(0);
	// The poll ends at its first zero; a second later another look catches films that have started
	// again.
	await page.waitForTimeout(1000);
	expect(await playing()).toBe(0);
});
