import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend } from "../../server/testBackend.ts";
import { address, app, page, phone, tap } from "../../test/phone.ts";

let backend: Awaited<ReturnType<typeof openTestBackend>>;

beforeAll(async () => {
	backend = await openTestBackend(address);
	app.backend = backend;
});

afterAll(() => backend.close());

test("signs in by a mailed link, which another tab hears of, and out again", async () => {
	await page.goto(address);
	await tap("Settings");
	await tap("Sign In");
	await tap("Continue with Email");
	const field = page.getByRole("textbox", { name: "Email" });
	await field.fill("ann@");
	expect(await page.getByRole("button", { name: "Continue" }).isEnabled()).toBe(
		false,
	);
	await field.fill("ann@example.com");
	await tap("Continue");
	await page.getByText("Check your inbox").waitFor();
	// Back goes one step, and the address is still there.
	await page.goBack();
	expect(await field.inputValue()).toBe("ann@example.com");
	await tap("Continue");
	await page.getByText("Check your inbox").waitFor();

	const opened = await phone.newPage();
	await opened.goto((await backend.mailedLink()).href);
	await opened.getByText("Welcome to Klipora!").waitFor();
	expect(opened.url()).toBe(address);

	const account = page.getByRole("button", { name: /ann@example\.com/ });
	await account.tap();
	await tap("Sign Out");
	await account.waitFor({ state: "detached" });
	await page.getByRole("button", { name: "Sign In" }).waitFor();
});
