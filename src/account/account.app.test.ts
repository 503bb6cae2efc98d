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

test("an account with a password: made, confirmed, forgotten, and opened again", async () => {
	const field = (name: string) => page.getByLabel(name, { exact: true }).last();
	const fill = async (texts: Record<string, string>) => {
		for (const [name, text] of Object.entries(texts))
			await field(name).fill(text);
	};
	await page.goto(address);
	await tap("Settings");
	await tap("Sign In");
	await tap("Use a password");
	await tap("Create Account");
	await fill({ "Your name": "Bob", Email: "bob@example.com" });
	await field("Password").fill("only lower case");
	await field("Email").focus();
	await page.getByText("Use uppercase and lowercase letters").waitFor();
	// A blank at the end belongs to it.
	await field("Password").fill("Correct-Horse ");
	await tap("Create Account");
	await page.getByRole("heading", { name: "Verify Your Email" }).waitFor();
	await tap("Sign In");

	const credentials = { Email: "bob@example.com", Password: "Correct-Horse " };
	await fill(credentials);
	await tap("Sign In");
	await page.getByText("Please check your spam folder").waitFor();

	await page.goto((await backend.mailedLink()).href);
	await page.getByText("Email verified!").waitFor();
	await fill({ ...credentials, Password: "Wrong-Horse" });
	await tap("Sign In");
	await page.getByText("Your sign-in details aren't valid").waitFor();

	await tap("Forgot password?");
	await fill({ Email: "bob@example.com" });
	await tap("Send");
	await page.getByText("We sent a password reset link").waitFor();
	await page.goto((await backend.mailedLink()).href);
	await fill({
		"New password": "Better-Horse",
		"Repeat new password": "Better-Horse",
	});
	await tap("Reset Password");
	await page.getByText("Password reset successful!").waitFor();

	await tap("Settings");
	await tap("Sign In");
	await tap("Use a password");
	await fill({ Email: "bob@example.com", Password: "Better-Horse" });
	await tap("Sign In");
	await page.getByRole("button", { name: /bob@example\.com/ }).waitFor();
});
