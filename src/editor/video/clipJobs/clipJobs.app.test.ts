import { readFile } from "node:fs/promises";
import { afterAll, beforeAll, expect, test } from "vitest";
import { browserHeader } from "../../../../protocol/mailedLinks.ts";
import { partSize } from "../../../../protocol/uploads.ts";
import { openTestBackend } from "../../../../server/testing/testBackend.ts";
import {
	hasObjectStore,
	startBucket,
} from "../../../../server/testing/testBucket.ts";
import { visitorOf } from "../../../../server/testing/testVisitor.ts";
import { film } from "../../../../test/film.ts";
import {
	address,
	app,
	editFilm,
	type PickedFiles,
	page,
	phone,
	signInByMail,
	tap,
} from "../../../../test/phone.ts";

let backend: Awaited<ReturnType<typeof openTestBackend>>;
let bucket: Awaited<ReturnType<typeof startBucket>> | undefined;

beforeAll(async () => {
	// Where there is one, the phone sends and fetches its files there.
	bucket = hasObjectStore ? await startBucket() : undefined;
	app.fileServer = bucket && new URL(bucket.address).origin;
	backend = await openTestBackend(address, { bucket });
	app.backend = backend;
});

afterAll(async () => {
	await backend?.close();
	await bucket?.stop();
});

test("the server's version of a clip comes as one edit, also when the app was closed meanwhile", async () => {
	const clip = await chooseClip();
	await tap("FPS");
	const job = page.getByRole("progressbar", { name: "FPS" });
	await job.waitFor();
	await page.getByText("You can close the app in the meantime").waitFor();

	// It opens without a connection first.
	const isAsked = page.waitForResponse(/api\/live/);
	app.backend = undefined;
	await page.reload();
	await isAsked;
	app.backend = backend;
	await job.waitFor({ state: "detached" });
	await tap("Undo");
	const redo = page.getByRole("button", { name: "Redo" });
	await expect.poll(() => redo.isEnabled()).toBe(true);
	await redo.tap();
	await clip.tap();
	// It has 50 pictures a second now, and no more would be seen.
	expect(await page.getByRole("button", { name: "FPS" }).isEnabled()).toBe(
		false,
	);
});

test("a job whose app is closed comes once, also to a film that is not open", async () => {
	const clip = await chooseClip();
	for (const [moment, method, address] of [
		["its film is sent", "PUT", /./],
		["it is ordered", "POST", /job_create/],
		["its result is fetched", "GET", /X-Amz|[?&]sign=/],
	] as const) {
		let isClosed = false;
		await page.route(address, (route) => {
			if (isClosed || route.request().method() !== method)
				return route.fallback();
			isClosed = true;
		});
		await tap("FPS");
		await expect.poll(() => isClosed, { message: moment }).toBe(true);
		await page.goto("about:blank");
		await page.goto(app.address);
		await page.getByText("Your request is done!").waitFor();
		await page.getByRole("button", { name: /00:03/ }).first().tap();
		const undo = page.getByRole("button", { name: "Undo" });
		await undo.tap();
		await expect.poll(() => undo.isEnabled(), { message: moment }).toBe(false);
		await clip.tap();
	}
});

test("a job goes with its project, and a result comes once where the app is open twice", async () => {
	const other = await phone.newPage();
	await other.goto(address);
	await chooseClip();
	await tap("FPS");
	const undo = page.getByRole("button", { name: "Undo" });
	await expect.poll(() => undo.isEnabled()).toBe(true);
	await undo.tap();
	await expect.poll(() => undo.isEnabled()).toBe(false);
	await other.close();

	// It would be done too soon.
	await page.route(/X-Amz|[?&]sign=/, () => {});
	await tap("FPS");
	await page.getByText("Keep the app open").waitFor();
	await page.goto("about:blank");
	await page.goto(address);
	const isCancelled = page.waitForResponse(/job_cancel/);
	await tap("Projects");
	await tap("Delete");
	await tap("Delete");
	expect((await isCancelled).status()).toBe(200);
	await page.getByText("Processing…").waitFor({ state: "detached" });
});

test("an upload that was cut by a reload goes on where it stopped", async () => {
	await chooseClip(await largeFilm());
	const secondPart = /(\/|partNumber=)2[?&]/;
	let isCut = false;
	await page.route(secondPart, (route) => {
		if (isCut) return route.continue();
		isCut = true;
	});
	await tap("FPS");
	await expect.poll(() => isCut).toBe(true);

	const sent: string[] = [];
	page.on("request", (request) => {
		if (request.method() === "PUT") sent.push(request.url());
	});
	const isSent = page.waitForResponse(/job_create/);
	await page.reload();
	expect((await isSent).status()).toBe(200);
	expect(sent).toEqual([expect.stringMatching(secondPart)]);
});

test("a job whose account was signed out comes once it is signed in again", async () => {
	await page.goto(address);
	await tap("Settings");
	await tap("Sign In");
	await signInByMail(backend);
	await page.goBack();
	await chooseClip();
	await tap("FPS");
	await page.getByText("You can close the app in the meantime").waitFor();
	await phone.clearCookies();
	await page.reload();
	const expired = page.getByText("Your session has expired");
	await expired.waitFor();
	await tap("Close");
	await expired.waitFor({ state: "detached" });
	// Somebody else does not get it, and does not lose it either.
	await signInInOtherTab("bob@example.com");
	await expired.waitFor();
	const job = page.getByRole("progressbar", { name: "FPS" });
	await job.waitFor();
	await signInInOtherTab("ann@example.com");
	const undo = page.getByRole("button", { name: "Undo" });
	await expect.poll(() => undo.isEnabled()).toBe(true);
});

test("a guest who signs in while a film is sent gets it back all the same", async () => {
	await chooseClip(await largeFilm());
	const secondPart = /(\/|partNumber=)2[?&]/;
	let goOn: (() => void) | undefined;
	await page.route(
		secondPart,
		async (route) => {
			await new Promise<void>((done) => {
				goOn = done;
			});
			await route.continue();
		},
		{ times: 1 },
	);
	await tap("FPS");
	await expect.poll(() => goOn).toBeDefined();
	await signInInOtherTab("cleo@example.com");
	goOn?.();
	const undo = page.getByRole("button", { name: "Undo" });
	await expect.poll(() => undo.isEnabled()).toBe(true);
});

test("a job that is cancelled without a connection ends once there is one", async () => {
	await chooseClip();
	await tap("FPS");
	await page.getByText("You can close the app in the meantime").waitFor();
	await phone.setOffline(true);
	const isTried = page.waitForEvent("requestfailed", (request) =>
		request.url().endsWith("job_cancel"),
	);
	await tap("Cancel");
	await isTried;
	const isHeard = page.waitForResponse(/job_cancel/);
	await phone.setOffline(false);
	expect((await isHeard).status()).toBe(200);
});

async function signInInOtherTab(email: string): Promise<void> {
	const tab = await phone.newPage();
	const isAsked = tab.waitForRequest(/api\/auth/);
	await tab.goto(address);
	// A link only works in the browser that had it mailed.
	const secret = (await isAsked).headers()[browserHeader];
	const browser = visitorOf(address.slice(0, -1), undefined, secret);
	await browser("auth/sign-in/magic-link", { email });
	await tab.goto((await backend.mailedLink()).href);
	await tab.getByRole("button", { name: "Continue" }).tap();
	await tab
		.getByText(/^(Welcome|You're signed in)/)
		.first()
		.waitFor();
	await tab.close();
}

/** What follows the film in its file is for nobody, and makes it too large for one part. */
async function largeFilm(): Promise<PickedFiles> {
	const rest = Buffer.alloc(partSize);
	rest.writeUInt32BE(rest.length);
	rest.write("free", 4);
	const buffer = Buffer.concat([await readFile(film), rest]);
	return { name: "film.mp4", mimeType: "video/mp4", buffer };
}

async function chooseClip(file?: PickedFiles) {
	await editFilm(file);
	const clip = page.getByRole("button", { name: /, 00:03$/ });
	await clip.tap();
	return clip;
}
