/*
 * Walks through buying, signing in and spending credits in a browser, with a test server behind
 * the app. Each test first calls serve or servePaid, which fill the shared `backend` that signUp
 * and the tests themselves then read; after each test it is closed. With servePaid the money moves
 * in a payment service of its own, and the server hears of it only when a test calls deliver. That
 * lets a test decide what happens between a payment and its news. Other phones, lost answers and a
 * failing network are played by intercepted requests.
 */
import { randomUUID } from "node:crypto";
import { mkdir } from "node:fs/promises";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import type { Route } from "playwright";
import { afterEach, expect, onTestFinished, test } from "vitest";
import type { Settings } from "../../server/settings.ts";
import { priceEraser } from "../../server/testing/priceEraser.ts";
import { openTestBackend } from "../../server/testing/testBackend.ts";
import { startPaymentService } from "../../server/testing/testPaymentService.ts";
import { startSignInService } from "../../server/testing/testSignInService.ts";
import { signInByMail, visitorOf } from "../../server/testing/testVisitor.ts";
import {
	address,
	app,
	editFilm,
	page,
	phone,
	pick,
	tap,
	tapInBar,
} from "../../test/phone.ts";
import { usedForDays } from "../../test/usedForDays.ts";
import { newPerson } from "../../test/walk/people.ts";

/** Small: what is erased from a large one takes long to fill. */
const photo = fileURLToPath(
	new URL("../../engine/media/fixtures/turned.jpg", import.meta.url),
);

let backend: Awaited<ReturnType<typeof openTestBackend>>;

/** A server that gives new accounts so many credits; the tool that is tried here costs two. */
async function serve(
	welcomeGift: number,
	settings: Partial<Settings> = {},
): Promise<void> {
	backend = await openTestBackend(address, { welcomeGift, ...settings });
	app.backend = backend;
}

// One test takes the server away from the app by itself, but it still has to be closed, which is
// why the close goes by `backend`.
afterEach(async () => {
	app.backend = undefined;
	await backend.close();
});

/**
 * A locator that matches several elements would make waitFor throw, hence the first one.
 */
const see = (text: string | RegExp) => page.getByText(text).first().waitFor();

/**
 * Expects the ways to sign in to be on the screen or on their way. The code is read only after its
 * field has appeared, and filling it in is the last step: no button is tapped after it.
 */
async function signUp(): Promise<void> {
	await tap(/^(Sign up|Continue) with Email$/);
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
	// One credit against a price of two, so signing up alone is not enough.
	await serve(1);
	await editFilm();
	await page.getByRole("button", { name: /, 00:03$/ }).tap();
	await tap("FPS");
	await signUp();
	await see("This needs more credits than you have. Your balance: 1");
	// Nobody needs a plan for one film.
	await tap("Buy Credits");
	await page.getByRole("heading", { name: "Buy Credits" }).waitFor();
	await tap("Close");
	// This second try leads to the plans. After the trial has begun nobody taps the tool again, so
	// the work has to go on by itself.
	await tap("FPS");
	await tap("Continue");
	await startTrial();
	await see("You can close the app in the meantime");
});

test("whoever gets Pro where they are asked how to pay sees what still has to be paid", async () => {
	await serve(50);
	await editFilm();
	await page.getByRole("button", { name: /, 00:03$/ }).tap();
	await tap("FPS");
	await signUp();
	await tap("Upgrade to Pro now");
	await tap("Continue");
	await startTrial();
	// The account began with 50, so 100 shows that the credits of the plan have arrived and that
	// the question was kept open with the new balance.
	await see("Balance: 100 credits");
	await tap("Use 2 Credits");
	await see("You can close the app in the meantime");
});

test("work whose credits another phone has spent meanwhile is done once there are new ones", async () => {
	await serve(2);
	await priceEraser(backend.folder);
	await editFilm();
	await page.getByRole("button", { name: /, 00:03$/ }).tap();
	// Requests of the browser context carry the cookies of the page, so this spends from the same
	// account. Of two credits one is left when the job arrives, although the app has just seen
	// enough for it.
	const spendElsewhere = async (route: Route) => {
		const data = { request_id: randomUUID(), tool: "eraser" };
		await phone.request.post(`${address}api/call/credits_spend`, { data });
		await route.continue();
	};
	// Only the first attempt is disturbed; the one after the trial passes.
	await page.route("**/api/call/job_create", spendElsewhere, { times: 1 });
	await tap("FPS");
	await signUp();
	await tap("Use 2 Credits");
	await see("Cancel anytime");
	await tap("Continue");
	await startTrial();
	// The clip shows the result, which is an undo step.
	const undo = page.getByRole("button", { name: "Undo", exact: true });
	// isEnabled answers at once and doesn't wait, so it is asked until the result is there.
	await expect.poll(() => undo.isEnabled()).toBe(true);
});

test("a guest signs in on the way to a plan, cancels it, and keeps what it opens until its end", async () => {
	await serve(1);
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
	// The button of the screen and that of its question have the same name: the first tap opened
	// the question, this one agrees.
	await tap("Cancel Plan");
	await see(/^Pro until/);
	await see("Nothing more will be charged.");
	await page.goBack();
	await tap(/ida@example\.com/);
	await tap("Delete Account");
	// A cancelled plan that still runs counts among what is lost.
	await see(/You also lose: Pro Plan and \d+ credits\./);

	// Nobody can be asked any more.
	app.backend = undefined;
	// Now the stored plan has to do: it is "ending", but its time isn't over, so it still opens
	// Pro. Counting doesn't wait, hence the wait for the row before it.
	await page.reload();
	await page.getByRole("button", { name: /^Subscription.*Pro Plan/ }).waitFor();
	expect(await page.getByText(/Upgrade to Pro|Sign up/).count()).toBe(0);
});

test("links lead to the tour, or through a campaign's own one to the plans; a busy server is told of", async () => {
	await serve(1);
	const config = "**/api/remote-config";
	await page.route(config, (route) => route.fulfill({ status: 429 }));
	await page.goto(`${address}?paywall=plc_walkthrough`);
	await see(/Please try again/);
	// From here on the configuration comes from the server again, so the same link can be tried
	// once more.
	await page.unroute(config);
	await page.goto(`${address}?paywall=plc_walkthrough`);
	const first = page.getByRole("region", { name: "1 of 3" });
	// Whoever scrolls to a button while the tour slides in turns its pages.
	await expect.poll(async () => (await first.boundingBox())?.x).toBe(0);
	await first.getByRole("button", { name: "Skip" }).tap();
	// A trial tap checks that the button could be tapped, without doing it: nothing of the tour
	// may still lie over it.
	await page
		.getByRole("button", { name: "Pro", exact: true })
		.tap({ trial: true });

	// The folder stays empty. What the app asks for below that name is answered by the route: the
	// text of the tour with one line, everything else with 404.
	await mkdir(join(backend.folder, "remote_ui", "summer"), { recursive: true });
	await page.route(/remote_ui\/summer\//, (route) =>
		route.request().url().endsWith("/summer.rfwtxt")
			? route.fulfill({ body: 'widget root = Text(text: "Sun");' })
			: route.fulfill({ status: 404 }),
	);
	const skip = page.getByRole("button", { name: "Skip" });
	// Where it takes longer than people wait for it, they see the usual tour, and this one next time.
	await expect
		.poll(async () => {
			// Each round opens the link afresh. Either tour has a button to skip it, so waiting
			// for that comes before the look at the text, which itself doesn't wait.
			await page.goto(`${address}?paywall=plc_fnl_summer`);
			await skip.waitFor();
			return page.getByText("Sun").isVisible();
		})
		.toBe(true);
	await skip.tap();
	await see("Cancel anytime");
	await tap("Close");
	// Opened by hand, the tutorial now shows the tour of the campaign too.
	await tap("Tutorial");
	await see("Sun");
});

test("friends of whom a notice has told are not told of again with the next ones", async () => {
	await serve(50);
	await page.goto(address);
	await tap("Settings");
	await tap("Sign In");
	await signUp();
	await tap(/^Invite Friends/);
	await see(/^0 \/ \d+$/);
	// Read before any friend signs up, while the first row can only be the user's own. Its code is
	// what the friends redeem.
	const [own] = await backend.database
		.selectFrom("userCredit")
		.select("referralCode")
		.execute();
	const bring = async (name: string) => {
		const friend = visitorOf(address.slice(0, -1));
		await signInByMail(backend, friend, `${name}@example.com`);
		await friend("call/referral_redeem", { code: own?.referralCode });
	};
	await bring("bob");
	// This visit is the notice that tells of the first friend. The second one comes while the page
	// is open, and the number has to rise without a reload.
	await page.goto(`${address}?notice=friends`);
	await see(/^1 \/ \d+$/);
	await bring("cat");
	await see(/^2 \/ \d+$/);
	await usedForDays(page);
	await see(/^2 \/ \d+$/);
	await tap("Back");
	// These are for the second friend alone, as the notice has told of the first.
	await see("You won 10 credits!");
});

test("whoever signs in with another service, which takes the tab, finds what they were about to buy", async () => {
	// Started before the server, whose settings need its key.
	const google = await startSignInService(address);
	await serve(50, { signInServices: { google: google.key } });
	try {
		// Sends the browser to the local sign-in page instead. The query is passed on unchanged,
		// as it holds what the app asked of the service.
		await page.route("https://accounts.google.com/**", (route) => {
			const { search } = new URL(route.request().url());
			const location = google.signInPage + search;
			return route.fulfill({ status: 302, headers: { location } });
		});
		await page.goto(address);
		await tap("Pro");
		// Picks the monthly plan on purpose, so that its price after the return proves that this
		// choice was kept, not just that the plans opened again.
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
	}
});

/** A server with a payment service beside it, until the test is over. */
async function servePaid() {
	const service = await startPaymentService();
	await serve(50, { payments: service.keys });
	onTestFinished(() => service.close());
	return {
		...service,
		/** What the service has to tell arrives. */
		async deliver(): Promise<void> {
			// Sent one after the other, which keeps their order. The body is the very text that
			// was signed, since a signature no longer fits once the text is changed.
			for (const message of service.takeMessages())
				await fetch(`${address}api/store/messages`, {
					method: "POST",
					headers: { "stripe-signature": service.sign(message) },
					body: message,
				});
		},
	};
}

/**
 * The address is read and not visited: handing it to service.pay stands for a person who pays
 * there.
 */
const paymentPage = async () => {
	const link = page.getByRole("link", { name: "Go to Payment" });
	// One that was left is still on its way out.
	return (await link.last().getAttribute("href")) as string;
};

test("credits that are paid beside the app are there as soon as the payment service says so, and are paid once", async () => {
	const service = await servePaid();
	await page.goto(address);
	await tap("0 credits");
	await see("Buy Credits");
	await tap("Continue");
	await signUp();
	await see("$9.99");
	expect(await page.getByText("No money is charged").count()).toBe(0);
	// Listening starts before the tap; a page that opened sooner would be missed.
	const opening = phone.waitForEvent("page");
	await tap("Buy Credits");
	await opening;
	const paid = await paymentPage();
	// Whoever doesn't wait for the news, and wants them again, comes to the same page.
	await tap("Cancel");
	await tap("Continue");
	expect(await paymentPage()).toBe(paid);
	service.pay(paid);
	await service.deliver();
	await see("Your credits are here");
	await tap("Continue");
	// 50 from the welcome gift and 1000 that were paid.
	await page.getByRole("button", { name: "1050 credits" }).waitFor();
});

test("a plan is there once it is paid, also when the network goes in that moment, and can be paid or cancelled long after its renewal has failed", async () => {
	const service = await servePaid();
	await page.goto(address);
	await tap("Pro");
	await see("Cancel anytime");
	await tap("Continue");
	await signUp();
	await tap(/^Start Free Trial/);
	const plan = service.pay(await paymentPage());
	// Nothing but what is on its way already.
	await page.route("**/api/**", (route) => route.abort());
	// The aborted routes concern the page only. This delivery is sent by the test, so the server
	// still learns of the payment and can answer what the page had already asked.
	await service.deliver();
	await see(/^Free until/);
	await tap("Continue");
	await page.getByText("Cancel anytime").waitFor({ state: "detached" });

	await page.unroute("**/api/**");
	service.renew(plan.id, false);
	service.wait(plan.id, 10);
	await service.deliver();
	await page.reload();
	// Whoever wants Pro again comes to the plan that they have.
	await tap("Pro");
	await see("Cancel anytime");
	await tap("Continue");
	await see("Your last payment didn't go through.");
	const opening = phone.waitForEvent("page");
	await tap("Go to Payment");
	await opening;
	await page.reload();
	await tap("Settings");
	// The time that was paid is over, so the row speaks of the free plan. The plan behind it is
	// still known, because its state isn't "ending", and that keeps the way to cancel it.
	await tap(/^Subscription.*Free Plan/);
	await tap("Cancel Plan");
	await see("Nothing more will be charged.");
	await tap("Cancel Plan");
	await see("There's no plan on this account.");
	// Checks the payment service too, not only what the app shows.
	expect(plan.status).toBe("canceled");
});

test("what an operator wants a credit for is kept once it is paid, and the tool stays open until then", async () => {
	await serve(2);
	await priceEraser(backend.folder);
	// Whoever paints over things needs nothing that knows them, and that thinks for long.
	await page.route("**/assets/models/**", (route) => route.abort());
	await page.goto(address);
	await pick(/^edit photo/i, photo);
	await tapInBar("Edit");
	await tapInBar("Eraser");
	// The mouse moves in steps, so the app gets points along the stroke and not just its ends.
	// Erase is disabled again once the stroke has been used, and only then may the next step
	// follow.
	const erase = async () => {
		await page.mouse.move(180, 300);
		await page.mouse.down();
		await page.mouse.move(220, 320, { steps: 5 });
		await page.mouse.up();
		await tap("Erase");
		await page.getByRole("button", { name: "Erase", disabled: true }).waitFor();
	};
	await erase();
	// That keeps what was erased, too.
	await page.goBack();
	await signUp();
	// Declines the question about the price. The tool has to stay open with its edit.
	await page.getByRole("dialog").getByRole("button", { name: "Cancel" }).tap();
	// Who has seen that beside ✓ isn't asked any more.
	const panel = page.getByRole("region", { name: "Eraser" });
	await panel.getByRole("img", { name: "1 credit" }).waitFor();
	await tap("Apply");
	await page
		.getByRole("button", { name: "Apply" })
		.waitFor({ state: "detached" });
	const undo = page.getByRole("button", { name: "Undo", exact: true });
	await expect.poll(() => undo.isEnabled()).toBe(true);

	// Another phone spends the last one in that moment: nobody gets two edits for it.
	const elsewhere = (name: string, data: object) =>
		phone.request.post(`${address}api/call/${name}`, { data });
	// Kept in a variable, because the same id gives this credit back further down.
	const request_id = randomUUID();
	await page.route(
		"**/credits_spend",
		async (route) => {
			// Requests made through the context don't pass the routes of the page, so this one
			// isn't caught by the route that sends it.
			await elsewhere("credits_spend", { request_id, tool: "eraser" });
			await route.continue();
		},
		{ times: 1 },
	);
	await tapInBar("Eraser");
	await erase();
	await tap("Apply");
	await see("This needs more credits than you have. Your balance: 0");
	await elsewhere("credits_give_back", { request_id });
	await page.goBack();

	// The app is closed when the credit is gone and the edit not yet kept.
	const paid = new Promise<string>((resolve) =>
		page.route("**/credits_spend", async (route) => {
			await route.fetch();
			resolve(route.request().postDataJSON().request_id);
		}),
	);
	await tap("Apply");
	const id = await paid;

	const givenBack: string[] = [];
	page.on("request", (request) => {
		if (!request.url().endsWith("credits_give_back")) return;
		givenBack.push(request.postDataJSON().request_id);
	});

	// Whoever uses the phone next has not paid it.
	const idas = await phone.cookies();
	await phone.clearCookies();
	await phone.addCookies(await newPerson(backend, address, "member"));
	await page.goto(address);
	// Long enough to ask for credits that are somebody else's.
	await page.waitForTimeout(2000);
	expect(givenBack).toEqual([]);
	await phone.clearCookies();
	await phone.addCookies(idas);

	// Waiting begins before the page loads, or the answer could come unnoticed. Exactly one
	// request with the id from above may have been sent.
	const back = page.waitForResponse(/credits_give_back/);
	await page.goto(address);
	expect((await back).ok()).toBe(true);
	expect(givenBack).toEqual([id]);
});

test("erasing from a film costs what the operator says, once there is something to erase", async () => {
	await serve(2);
	await priceEraser(backend.folder);
	await page.route("**/assets/models/**", (route) => route.abort());
	await editFilm(photo);
	await tapInBar("Edit");
	await tapInBar("Eraser");
	const erase = page.getByRole("button", { name: "Erase", exact: true });
	// Mouse moves wait for nothing, so the tool has to be there before the stroke begins.
	await erase.waitFor();
	await page.mouse.move(180, 230);
	await page.mouse.down();
	await page.mouse.move(210, 240, { steps: 5 });
	await page.mouse.up();
	await erase.tap();
	await signUp();
	const undo = page.getByRole("button", { name: "Undo", exact: true });
	await expect.poll(() => undo.isEnabled()).toBe(true);
	// Counts how often the tool appears in the list of changes. Splitting gives one piece more
	// than there are matches: one payment makes two pieces, less 1 is 1.
	const payments = async () => {
		const read = `${address}api/call/credits_changes`;
		const changes = await phone.request.post(read, { data: {} });
		return (await changes.text()).split('"eraser"').length - 1;
	};
	await expect.poll(payments).toBe(1);
	await tapInBar("Eraser");
	const panel = page.getByRole("region", { name: "Eraser" });
	await panel.getByRole("img", { name: "1 credit" }).waitFor();
	// Who only looks in pays nothing.
	await tap("Apply");
	// The number is compared after the panel has closed, so a payment made on applying would show.
	await panel.waitFor({ state: "detached" });
	expect(await payments()).toBe(1);
});
