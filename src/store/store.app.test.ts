import { fileURLToPath } from "node:url";
import { afterEach, beforeEach, expect, test } from "vitest";
import { priceEraser } from "../../server/testing/priceEraser.ts";
import { openTestBackend } from "../../server/testing/testBackend.ts";
import { startSignInService } from "../../server/testing/testSignInService.ts";
import {
	address,
	app,
	editFilm,
	page,
	pick,
	tap,
	tapInBar,
} from "../../test/phone.ts";

const photo = fileURLToPath(
	new URL("../../engine/models/fixtures/astronaut.jpg", import.meta.url),
);

let backend: Awaited<ReturnType<typeof openTestBackend>>;

beforeEach(async () => {
	// Less than the tool costs that is tried here.
	backend = await openTestBackend(address, { welcomeGift: 1 });
	app.backend = backend;
});

afterEach(async () => {
	app.backend = undefined;
	await backend.close();
});

const see = (text: string | RegExp) => page.getByText(text).first().waitFor();

async function signUp(): Promise<void> {
	await tap("Sign up with Email");
	await page.getByLabel("Email").fill("ida@example.com");
	await tap("Continue");
	const code = page.getByLabel("Or type the code");
	await code.waitFor();
	await code.fill(await backend.mailedCode());
}

/** Says yes to the one question between the plans and what they bring. */
async function startTrial(): Promise<void> {
	await see("How Your Free Trial Works");
	await tap(/^Start Free Trial/);
	await see(/^Free until/);
	await tap("Continue");
}

test("a tool that can't be paid leads to the plans, and then goes on by itself", async () => {
	await editFilm();
	await page.getByRole("button", { name: /, 00:03$/ }).tap();
	await tap("FPS");
	await signUp();
	await see("This needs more credits than you have. Your balance: 1");
	await tap("Continue");
	await startTrial();
	await see("You can close the app meanwhile");
});

test("a guest signs in on the way to a plan, cancels it, and keeps what it opens until its end", async () => {
	await page.goto(address);
	await tap("Pro");
	await see("Cancel anytime");
	await tap("Continue");
	await signUp();
	await startTrial();
	await page
		.getByRole("button", { name: "Pro", exact: true })
		.waitFor({ state: "detached" });

	await tap("Settings");
	await tap(/^Subscription/);
	await see(/^Then .* per year, from/);
	await tap("Cancel Plan");
	await see(/^You keep Pro until/);
	await tap("Cancel Plan");
	await see(/^Pro until/);
	await see("Nothing more will be charged.");

	// Nobody can be asked any more.
	app.backend = undefined;
	await page.reload();
	await page.getByRole("button", { name: /^Subscription.*Pro Plan/ }).waitFor();
	expect(await page.getByText(/Upgrade to Pro|Sign up/).count()).toBe(0);
});

test("whoever signs in with another service, which takes the tab, finds what they were about to buy", async () => {
	const google = await startSignInService(address);
	const own = await openTestBackend(address, {
		welcomeGift: 50,
		signInServices: { google: google.key },
	});
	app.backend = own;
	try {
		await page.route("https://accounts.google.com/**", (route) => {
			const { search } = new URL(route.request().url());
			const location = google.signInPage + search;
			return route.fulfill({ status: 302, headers: { location } });
		});
		await page.goto(address);
		await tap("Pro");
		await page.getByText("$9.99 per month").tap();
		await tap("Continue");
		await tap("Continue with Google");
		await page.getByPlaceholder("Enter any login").fill("Cleo");
		await page.getByPlaceholder("and password").fill("secret");
		await page.getByRole("button", { name: "Sign-in" }).tap();
		await page.getByRole("button", { name: "Continue" }).tap();
		await tap("Get Started");
		await see(/^7 days free.*\$9.99 per month/);
		await startTrial();
		await page.getByRole("button", { name: "100 credits" }).waitFor();
	} finally {
		google.close();
		await own.close();
	}
});

test("what an operator wants a credit for is kept once it is paid, and the tool stays open until then", async () => {
	await priceEraser(backend.folder);
	await page.goto(address);
	await pick(/^edit photo/i, photo);
	await tapInBar("Edit");
	await tapInBar("Eraser");
	await page.mouse.move(180, 300);
	await page.mouse.down();
	await page.mouse.move(220, 320, { steps: 5 });
	await page.mouse.up();
	await tap("Apply");
	await signUp();
	await page.getByRole("dialog").getByRole("button", { name: "Cancel" }).tap();
	await tap("Apply");
	await tap("Use 1 Credit");
	await page
		.getByRole("button", { name: "Apply" })
		.waitFor({ state: "detached" });
});
