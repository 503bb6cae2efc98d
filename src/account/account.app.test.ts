import { expect, test } from "vitest";
import { jobStatus } from "../../protocol/jobs.ts";
import { openTestBackend } from "../../server/testing/testBackend.ts";
import { unproven } from "../../server/testing/testSignInService.ts";
import {
	readDocument,
	signInByMail,
	visitorOf,
} from "../../server/testing/testVisitor.ts";
import { openGoogle, signInAtGoogle } from "../../test/google.ts";
import {
	address,
	app,
	backend,
	editFilm,
	page,
	phone,
	tap,
	withBackend,
} from "../../test/phone.ts";
import de from "../l10n/locales/de.ts";

withBackend();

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
	await opened.getByText("You're signing in as ann@example.com").waitFor();
	await opened.getByRole("button", { name: "Continue" }).tap();
	await opened.getByText("Go back to the tab where you started").waitFor();
	expect(opened.url()).toBe(address);

	const account = page.getByRole("button", { name: /ann@example\.com/ });
	await account.tap();
	await tap("Sign Out");
	await account.waitFor({ state: "detached" });
	await page.getByRole("button", { name: "Sign In" }).waitFor();
});

test("a link that opens in another browser signs nobody in there, but shows what to type in the app, which the phone may have closed meanwhile", async () => {
	const safari = await phone.browser()?.newContext();
	const opened = await safari?.newPage();
	if (!opened) throw new Error("There is no other browser");
	try {
		await page.goto(address);
		await tap("Settings");
		await tap("Sign In");
		await tap("Continue with Email");
		await page.getByRole("textbox", { name: "Email" }).fill("mia@example.com");
		await tap("Continue");
		await page.getByText("Check your inbox").waitFor();
		await opened.goto((await backend.mailedLink()).href);
		const code = await opened.locator("output").textContent();
		expect(code).toMatch(/^\d{4} \d{4}$/);
		const guest = await opened.evaluate(async () => {
			const answer = await fetch("/api/auth/get-session");
			return (await answer.json())?.user.isAnonymous ?? true;
		});
		expect(guest).toBe(true);

		await page.reload();
		const field = page.getByLabel("Or type the code");
		await field.pressSequentially("0000 0000");
		await page.getByText("This link or code is invalid").waitFor();
		await field.pressSequentially(code ?? "");
		await page.getByText("Welcome to Klipora!").waitFor();
		await page.getByRole("button", { name: /mia@example\.com/ }).waitFor();
	} finally {
		await safari?.close();
	}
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
	await field("Password").press("Enter");
	await page.getByText("Use uppercase and lowercase letters").waitFor();
	// A blank at the end belongs to it.
	await field("Password").fill("Correct-Horse ");
	await tap("Create Account");
	const verifying = page.getByRole("heading", { name: "Verify Your Email" });
	await verifying.waitFor();
	await tap("Back");

	const credentials = { Email: "bob@example.com", Password: "Correct-Horse " };
	await fill(credentials);
	await tap("Sign In");
	await page.getByText("Please check your spam folder").waitFor();
	await verifying.waitFor();
	const account = page.getByRole("button", { name: /bob@example\.com/ });
	// The phone has closed the app while its owner was in their mail.
	await page.reload();
	await page.getByText("Check your inbox").waitFor();
	await typeCode(backend);
	await account.tap();
	await tap("Sign Out");

	await tap("Sign In");
	await tap("Use a password");
	await fill({ ...credentials, Password: "Wrong-Horse" });
	await tap("Sign In");
	await page.getByText("Your sign-in details aren't valid").waitFor();

	await tap("Forgot password?");
	await fill({ Email: "bob@example.com" });
	await tap("Send");
	await page.getByText("We sent a password reset link").waitFor();
	// The first mail may not come.
	const first = await backend.mailedCode();
	await page.evaluate(() => {
		const { now } = Date;
		Date.now = () => now() + 60_000;
	});
	await tap("Resend link");
	await expect.poll(() => backend.mailedCode()).not.toBe(first);
	await page.reload();
	await typeCode(backend);
	await field("Repeat new password").waitFor();
	await page.goto((await backend.mailedLink()).href);
	await page.getByText("bob@example.com").waitFor();
	await fill({
		"New password": "Better-Horse",
		"Repeat new password": "Better-Horse",
	});
	await tap("Reset Password");
	await page.getByText("Password reset successful!").waitFor();

	const otherTab = await phone.newPage();
	await otherTab.goto(address);
	for (const name of ["Settings", "Sign In", "Use a password"])
		await otherTab.getByRole("button", { name, exact: true }).last().tap();
	await otherTab.getByLabel("Password", { exact: true }).waitFor();
	await page.bringToFront();
	await tap("Settings");
	await tap("Sign In");
	await tap("Use a password");
	await fill({ Email: "bob@example.com", Password: "Better-Horse" });
	await tap("Sign In");
	await account.waitFor();
	// It asks for nothing any more.
	await otherTab.getByRole("button", { name: /bob@example\.com/ }).tap();
});

test("an account is seen without the server, and asks to sign in once another phone has ended that, or to be deleted", async () => {
	const signedIn = page.getByRole("button", { name: /dora@example\.com/ });
	await page.goto(address);
	await tap("Settings");
	await tap("Sign In");
	await tap("Continue with Email");
	await page.getByRole("textbox", { name: "Email" }).fill("dora@example.com");
	await tap("Continue");
	await page.getByText("Check your inbox").waitFor();
	await page.goto((await backend.mailedLink()).href);
	await tap("Continue");
	await tap("Get Started");
	await tap("Settings");
	await signedIn.waitFor();

	app.backend = undefined;
	await page.reload();
	await signedIn.waitFor();
	await tap(/^Profile/);
	await page.getByRole("tab", { name: "Templates" }).waitFor();
	await tap("Back");
	app.backend = backend;

	const deleteAccount = async () => {
		await signedIn.tap();
		await tap("Delete Account");
		await tap("Delete Account");
	};
	const signIn = async () => {
		await tap("Continue with Email");
		await page.getByLabel("Email").fill("dora@example.com");
		await tap("Continue");
		await typeCode(backend);
	};
	// What the server says a day later.
	const json = { code: "SESSION_EXPIRED" };
	await page.route(
		"**/delete-user",
		(route) => route.fulfill({ status: 400, json }),
		{ times: 1 },
	);
	await deleteAccount();
	await page.getByText("please sign in again first").waitFor();
	await signIn();
	await page.getByText("Your account has been deleted").waitFor();
	const left = backend.database
		.selectFrom("user")
		.where("email", "=", "dora@example.com")
		.select("id");
	await expect.poll(() => left.execute()).toEqual([]);

	await tap("Settings");
	await tap("Sign In");
	await signIn();
	await signedIn.waitFor();
	// The app hears of it by itself.
	await backend.database.deleteFrom("session").execute();
	await page.getByText("Your session has expired").waitFor();
	await tap("Close");
	await signedIn.waitFor({ state: "detached" });
});

test("another service signs a guest in, who keeps their work, and finds the account again", async () => {
	const google = await openGoogle(phone, address);
	const own = await openTestBackend(address, {
		signInServices: { google: google.key },
	});
	app.backend = own;
	const whoAmI = () =>
		page.evaluate(async () => {
			const answer = await fetch("/api/auth/get-session");
			return (await answer.json())?.user;
		});
	const leaveFor = async () => {
		await tap("Sign In");
		await tap("Continue with Google");
	};
	try {
		await page.goto(address);
		await expect.poll(whoAmI).toMatchObject({ isAnonymous: true });
		const guest = await whoAmI();
		const job = await page.evaluate(sendLetterAsFilm);

		// Whoever turns back there is still the same guest, where they were.
		await tap("Settings");
		await leaveFor();
		await page.getByText("Cancel").tap();
		await page.getByRole("button", { name: "Sign In" }).waitFor();
		expect((await whoAmI()).id).toBe(guest.id);

		// Somebody has tried to take her address.
		await visitorOf(address.slice(0, -1))("auth/sign-up/email", {
			email: "cleo@example.com",
			name: "Eve",
			password: "Evil-Horse",
		});
		await leaveFor();
		await signInAtGoogle(page);
		await page.getByText("Welcome to Klipora!").waitFor();
		expect(page.url()).toBe(address);
		await tap("Get Started");
		await page.getByRole("button", { name: /cleo@example\.com/ }).waitFor();
		expect(await page.evaluate(statusOf, job)).toBe(jobStatus.badInput);
	} finally {
		await own.close();
		app.backend = backend;
		google.close();
	}
});

test("whose address another service doesn't vouch for proves it, and has the promised credits", async () => {
	const google = await openGoogle(phone, address);
	const own = await openTestBackend(address, {
		signInServices: { google: google.key },
		welcomeGift: 50,
	});
	app.backend = own;
	const verifying = page.getByRole("heading", { name: "Verify Your Email" });
	try {
		await page.goto(address);
		await tap("Settings");
		await tap("Sign In");
		await tap("Continue with Google");
		await signInAtGoogle(page, unproven);
		await verifying.waitFor();
		// Whoever has no time for it now finds the way later.
		await tap("Back");
		await tap("Get Started");
		await tap(/una@example\.com/);
		await tap(/^Send again/i);
		await verifying.waitFor();
		await typeCode(own);
		await page.getByText("50 free credits are in your account").waitFor();
		await verifying.waitFor({ state: "detached" });
	} finally {
		await own.close();
		app.backend = backend;
		google.close();
	}
});

test("a friend's link speaks the friend's language, and brings both credits", async () => {
	await withInvitation(async ({ own, friend, referralCode }) => {
		await page.goto(`${address}?locale=de&referral=${referralCode}`);
		await tap(de.signUpNow);
		await tap(de.signUpWithEmail);
		await page.getByRole("textbox", { name: de.email }).fill("eva@example.com");
		await tap(de.continueLabel);
		await page.getByText(de.checkYourInbox).waitFor();
		await page.goto((await own.mailedLink()).href);
		await tap(de.continueLabel);
		const gift = de.freeCreditsAmount.replace("{credits}", "50");
		await page.getByText(gift, { exact: true }).waitFor();
		await tap(de.getStarted);
		await page.getByText(de.creditsWon.replace("{credits}", "5")).waitFor();
		expect(await page.locator("html").getAttribute("lang")).toBe("de");
		expect(await readDocument(friend, "userCredit")).toMatchObject({
			gift: 0,
			referral: 10,
			referralCount: 1,
		});
	});
});

test("what a new account was promised comes at the next start when the connection was lost", async () => {
	await withInvitation(async ({ own, referralCode }) => {
		const promised = "**/api/call/{grant_welcome_credits,referral_redeem}";
		await page.route(promised, (route) => route.abort());
		await page.goto(`${address}?referral=${referralCode}`);
		await tap("Sign Up Now");
		await tap("Sign up with Email");
		await page.getByLabel("Email").fill("gil@example.com");
		await tap("Continue");
		await typeCode(own);
		await page.getByText("Check your inbox").waitFor({ state: "detached" });
		await page
			.getByText(/connection/i)
			.first()
			.waitFor();
		await page.unroute(promised);
		await page.goto(address);
		await page.getByText("50 free credits are in your account").waitFor();
		await page.getByText("You won 5 credits!", { exact: true }).waitFor();
	});
});

test("an account with a password gets what new ones and friends are promised", async () => {
	await withInvitation(async ({ own, referralCode }) => {
		await page.goto(`${address}?referral=${referralCode}`);
		await page.getByText("Sign Up Now").waitFor();

		await tap("Sign Up Now");
		await tap("Use a password");
		await tap("Create Account");
		const account = { "Your name": "Fay", Email: "fay@example.com" };
		for (const [name, text] of Object.entries(account))
			await page.getByLabel(name, { exact: true }).last().fill(text);
		await page.getByLabel("Password").last().fill("Correct-Horse");
		await tap("Create Account");
		await typeCode(own);
		await page.getByText("50 free credits are in your account").waitFor();
		await page.getByText("You won 5 credits!", { exact: true }).waitFor();
	});
});

/** The one in the newest mail, once the app has had it sent. */
async function typeCode(from: typeof backend): Promise<void> {
	const field = page.getByLabel("Or type the code");
	await field.waitFor();
	await field.fill(await from.mailedCode());
}

test.each(["code", "link in another tab", "link in the installed app"])(
	"a guest who signs up for a tool by the mail's %s has the credits, and the tool goes on",
	async (way) => {
		const own = await openTestBackend(address, { welcomeGift: 50 });
		app.backend = own;
		// What a browser has for installed apps: it hands them links while they run.
		await phone.addInitScript(() => {
			const launchQueue = {
				setConsumer: (open: unknown) => Object.assign(window, { open }),
			};
			Object.defineProperty(window, "launchQueue", { value: launchQueue });
		});
		try {
			await editFilm();
			await page.getByRole("button", { name: /, 00:03$/ }).tap();
			await tap("FPS");
			await tap("Sign up with Email");
			await page.getByLabel("Email").fill("ida@example.com");
			await tap("Continue");
			await page.getByText("Check your inbox").waitFor();
			const { href } = await own.mailedLink();
			if (way === "code") await typeCode(own);
			else if (way === "link in the installed app") {
				await page.evaluate((targetURL) => {
					const { open } = window as unknown as {
						open(launch: { targetURL: string }): void;
					};
					open({ targetURL });
				}, href);
				await page.getByText("You're signing in as").waitFor();
				await tap("Continue");
			} else {
				const opened = await phone.newPage();
				await opened.goto(href);
				await opened.getByRole("button", { name: "Continue" }).tap();
				await opened
					.getByText("Go back to the tab where you started")
					.waitFor();
				await page.bringToFront();
			}
			await page.getByText("Balance: 50 credits").waitFor();
			await tap(/^Use \d Credits$/);
			await page.getByText("You can close the app in the meantime").waitFor();
		} finally {
			await own.close();
			app.backend = backend;
		}
	},
);

interface Invitation {
	own: typeof backend;
	friend: ReturnType<typeof visitorOf>;
	referralCode: string | null;
}

/** On a server that gives credits to new accounts and to whoever has brought them. */
async function withInvitation(
	use: (invitation: Invitation) => Promise<void>,
): Promise<void> {
	const own = await openTestBackend(address, { welcomeGift: 50 });
	app.backend = own;
	try {
		const friend = visitorOf(address.slice(0, -1));
		await signInByMail(own, friend, "friend@example.com");
		const { referralCode } = await readDocument(friend, "userCredit");
		await use({ own, friend, referralCode });
	} finally {
		await own.close();
		app.backend = backend;
	}
}

/** Runs in the page; answers the job's id. */
async function sendLetterAsFilm(): Promise<string> {
	const call = async (name: string, data: object) => {
		const answer = await fetch(`/api/call/${name}`, {
			method: "POST",
			headers: { "content-type": "application/json" },
			body: JSON.stringify(data),
		});
		return answer.json();
	};
	const letter = { path: "remote/letter", size: 4 };
	const { urls } = await call("s3_upload_url", letter);
	await fetch(urls[1], { method: "PUT", body: "Dear" });
	await call("s3_upload_finish", letter);
	const job_id = crypto.randomUUID();
	const path_in_video = letter.path;
	await call("job_create", {
		job_id,
		route: "/video/interpolate",
		path_in_video,
	});
	return job_id;
}

/** Runs in the page, which only its owner's can ask for a job. */
async function statusOf(job: string): Promise<number | undefined> {
	const news = await (await fetch(`/api/live?jobs/${job}`)).text();
	return JSON.parse(news.trim().split("\n\n").at(-1)?.slice(6) ?? "").document
		?.status;
}
