import { fileURLToPath } from "node:url";
import { expect, test } from "vitest";
import { findBarriers } from "../../test/barriers.ts";
import {
	address,
	backend,
	editFilm,
	page,
	pick,
	tap,
	withBackend,
} from "../../test/phone.ts";

const friends = fileURLToPath(
	new URL(
		"../../content/shipped/assets/home/header_friends.poster.jpg",
		import.meta.url,
	),
);

withBackend({ welcomeGift: 50 });

/** What stands in the way of people who hear the screen, or use it without seeing it well. */
async function expectNoBarriers(where: string): Promise<void> {
	// Colours are looked at as they are once everything has come in.
	await page.waitForTimeout(500);
	expect(await findBarriers(page), where).toEqual([]);
}

const bar = () => page.getByRole("toolbar", { name: "Toolbar" });

/** Opens every tool that has controls, one after the other. */
async function expectNoBarriersInTools(): Promise<void> {
	const names = () => bar().getByRole("button").allTextContents();
	const groups = await names();
	for (const group of groups) {
		const openGroup = () =>
			bar().getByRole("button", { name: group, exact: true }).tap();
		await openGroup();
		await page.waitForTimeout(600);
		const tools = bar().locator("button[aria-pressed]:enabled");
		for (const tool of await tools.allTextContents()) {
			const button = bar().getByRole("button", { name: tool, exact: true });
			await page.waitForTimeout(600);
			if (!(await button.isVisible())) await openGroup();
			await page.waitForTimeout(600);
			if ((await button.getAttribute("aria-pressed")) !== "true")
				await button.tap();
			await expectNoBarriers(`${group}, ${tool}`);
			await page.keyboard.press("Escape");
		}
		await page.waitForTimeout(600);
		if (String(await names()) !== String(groups)) await tap("Back");
	}
}

test("home, settings and account pages have no barriers, in both appearances", async () => {
	await page.goto(address);
	for (const appearance of ["dark", "light"]) {
		await page.getByRole("button", { name: "Settings" }).waitFor();
		await expectNoBarriers(`home, ${appearance}`);
		for (const offer of ["Pro", /credits?$/]) {
			await tap(offer);
			await tap("Restore");
			await tap("Close");
			await expectNoBarriers(`${offer}, ${appearance}`);
			await tap("Close");
		}
		await tap("Settings");
		await expectNoBarriers(`settings, ${appearance}`);
		await tap(/^Invite Friends/);
		await expectNoBarriers(`friends, ${appearance}`);
		await tap("Back");
		await tap(/^Language/);
		await expectNoBarriers(`languages, ${appearance}`);
		await tap("Close");
		await tap(/^Sign In/);
		await tap("Use a password");
		await expectNoBarriers(`password, ${appearance}`);
		await tap("Create Account");
		await expectNoBarriers(`new account, ${appearance}`);
		await tap("Back");
		await tap("Back");
		await tap("Close");
		await page.getByRole("switch", { name: "Dark Mode" }).tap();
		await tap("Back");
	}
	await tap("Settings");
	await tap(/^Sign In/);
	await expectNoBarriers("ways to sign in");
	await tap("Sign up with Email");
	await page.getByLabel("Email").fill("ann@example.com");
	await expectNoBarriers("address");
	await tap("Continue");
	await page.getByText("Check your inbox").waitFor();
	await expectNoBarriers("inbox");
});

test("what is bought, and what was, has no barriers", async () => {
	await page.goto(address);
	await tap("Pro");
	await tap("Continue");
	await tap("Continue with Email");
	await page.getByLabel("Email").fill("bo@example.com");
	await tap("Continue");
	await page.getByText("Check your inbox").waitFor();
	await page.getByLabel("Or type the code").fill(await backend.mailedCode());
	await page.getByText("How Your Free Trial Works").waitFor();
	await expectNoBarriers("trial");
	await tap(/^Start Free Trial/);
	await page.getByText(/^Free until/).waitFor();
	await expectNoBarriers("bought");
	await tap("Continue");
	await tap("Settings");
	await tap(/^Subscription/);
	await page.getByText(/^Free until/).waitFor();
	await expectNoBarriers("plan");
	await tap("Back");
	await tap(/^Invite Friends/);
	await page.getByText("Your Referral Code").waitFor();
	await expectNoBarriers("friends");
});

test("the film editor and its tools have no barriers", async () => {
	await editFilm();
	await expectNoBarriers("film");
	await expectNoBarriersInTools();
	await tap("Export");
	await expectNoBarriers("export");
	await tap("Export");
	await page.getByRole("heading", { name: "Your video is ready" }).waitFor();
	await expectNoBarriers("exported film");
});

test("the photo editor and its tools have no barriers, and neither has what was made", async () => {
	await page.goto(address);
	await pick(/^edit photo/i, friends);
	await bar().waitFor();
	await expectNoBarriers("photo");
	await expectNoBarriersInTools();
	await tap("Back");
	await page.getByRole("button", { name: "Projects" }).waitFor();
	await expectNoBarriers("home with a project");
	await tap("Projects");
	await expectNoBarriers("projects");
});

test("whatever opens by a key takes the focus along, and gives it back", async () => {
	const focused = () =>
		page.evaluate(() => {
			const { activeElement: at } = document;
			return at?.getAttribute("aria-label") || at?.textContent;
		});
	/** Opens something from the button with this name; Escape, or its own way, closes it. */
	const openAndClose = async (
		name: string,
		inside: string,
		close = "Escape",
	) => {
		const button = page.getByRole("button", { name }).last();
		const opener = await button.evaluate((it) => it.textContent);
		await button.press("Enter");
		await expect.poll(focused, { message: name }).toContain(inside);
		if (close === "Escape") await page.keyboard.press(close);
		else
			await page
				.getByRole("button", { name: close, exact: true })
				.last()
				.press("Enter");
		await expect
			.poll(focused, { message: `back from ${name}` })
			.toContain(opener || name);
	};
	let answer = () => {};
	const isAnswered = new Promise<void>((done) => {
		answer = done;
	});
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
	expect(await focused()).toBe("Projects");
	await page.getByRole("button", { name: "Settings" }).press("Enter");
	await openAndClose("Language", "English", "Close");

	// The browser's way back from the list would lead back from the next page, too.
	const depth = () => page.evaluate(() => history.state?.back?.depth);
	await expect.poll(depth).toBe(1);
	await page.goto("about:blank");
	await editFilm();
	await openAndClose("Export", "Export", "Close");
	// A group's buttons take the place of all groups, and the other way round.
	await bar().getByRole("button", { name: "Edit", exact: true }).press("Enter");
	await expect.poll(focused).toBe("Back");
	await page.keyboard.press("Escape");
	await expect.poll(focused).toBe("Edit");
	await page.keyboard.press("Enter");
	await expect.poll(focused).toBe("Back");
	await openAndClose("Opacity", "Opacity");
	await openAndClose("Animations", "Animations", "Cancel");
	await page.keyboard.press("Escape");
	await expect.poll(focused).toBe("Edit");
});

test("home stands still for who wants that", async () => {
	const playing = () =>
		page.evaluate(
			() =>
				[...document.querySelectorAll("video")].filter(({ paused }) => !paused)
					.length,
		);
	await page.goto(address);
	await expect.poll(playing).toBeGreaterThan(0);
	await page.emulateMedia({ reducedMotion: "reduce" });
	await expect.poll(playing).toBe(0);
	await page.waitForTimeout(1000);
	expect(await playing()).toBe(0);
});
