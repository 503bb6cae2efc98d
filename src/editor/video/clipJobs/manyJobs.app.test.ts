import { rm } from "node:fs/promises";
import { request as askServer } from "node:http";
import type { Locator } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { Backend } from "../../../../server/backend.ts";
import { startAiService } from "../../../../server/testing/testAiService.ts";
import {
	buildServer,
	openTestProgram,
} from "../../../../server/testing/testProgram.ts";
import { spokenFilm } from "../../../../test/film.ts";
import {
	address,
	app,
	editFilm,
	page,
	tap,
	tapInBar,
} from "../../../../test/phone.ts";

let program: string;
let server: Awaited<ReturnType<typeof openTestProgram>>;
let service: Awaited<ReturnType<typeof startAiService>>;
let isReachable = true;

beforeAll(async () => {
	service = await startAiService();
	program = buildServer();
	server = await openTestProgram(program, "all in itself");
	start();
	app.backend = { answer: passOn } as Backend;
});

afterAll(async () => {
	await server.kill();
	await server.remove();
	await rm(program, { recursive: true });
	await service.stop();
});

const start = () =>
	server.start({
		PUBLIC_URL: address.slice(0, -1),
		AI_URL: service.settings.address,
		AI_KEY: service.settings.key,
	});

/** Like the proxy before a server, which answers for one that was killed. */
const passOn: Backend["answer"] = async (request, response) => {
	const giveUp = () => {
		if (response.headersSent) response.destroy();
		else response.writeHead(502).end("Bad Gateway");
	};
	if (!isReachable) return giveUp();
	const { method, headers, url = "" } = request;
	const asked = askServer(
		new URL(url, server.address),
		{ method, headers },
		(answer) => {
			response.writeHead(answer.statusCode ?? 500, answer.headers);
			answer.on("error", giveUp).pipe(response);
		},
	);
	request.on("error", () => {}).pipe(asked.on("error", giveUp));
	response.on("close", () => asked.destroy());
};

const undo = () => page.getByRole("button", { name: "Undo" });
const clips = () => page.locator("[data-item^=clip_] > button[aria-pressed]");
const captions = () => page.getByRole("button", { name: /^Captions, / });

async function choose(clip: number): Promise<void> {
	const button = clips().nth(clip);
	if ((await button.getAttribute("aria-pressed")) === "false")
		await button.press("Enter");
}

/** Has the server draw more pictures for each clip, and write down what is said in it. */
async function askForAll(count: number): Promise<void> {
	for (let clip = 0; clip < count; clip++) {
		await choose(clip);
		await tapInBar("FPS");
		await page.getByRole("progressbar", { name: "FPS" }).nth(clip).waitFor();
	}
	for (let clip = 0; clip < count; clip++) {
		await choose(clip);
		await tapInBar("Back");
		await tapInBar("Text");
		await tapInBar("Captions");
		await tap("Apply");
		await page
			.getByRole("progressbar", { name: "Captions" })
			.nth(clip)
			.waitFor();
	}
}

/** Whether each clip still has as few pictures a second as it was filmed with. */
async function areAsFilmed(): Promise<boolean[]> {
	const answers: boolean[] = [];
	for (let clip = 0; clip < (await clips().count()); clip++) {
		await choose(clip);
		answers.push(await page.getByRole("button", { name: "FPS" }).isEnabled());
	}
	return answers;
}

/** What each clip is called and how long it is. */
const names = () =>
	clips().evaluateAll((buttons) =>
		buttons.map((button) => button.getAttribute("aria-label")),
	);

/** How many captions have their middle over each clip. */
async function captionsOnClips(): Promise<number[]> {
	const spans = (items: Locator) =>
		items.evaluateAll((buttons) =>
			buttons.map((button) => {
				const { left, right } = button.getBoundingClientRect();
				return { left, right, middle: (left + right) / 2 };
			}),
		);
	const all = await spans(captions());
	return (await spans(clips())).map(
		({ left, right }) =>
			all.filter(({ middle }) => middle > left && middle < right).length,
	);
}

test("six jobs for three clips of two projects come once each, though the server is killed twice and the app closed", async () => {
	isReachable = true;
	const isAsked = page.waitForResponse(/remote-config/);
	await page.goto(address);
	await isAsked;
	// A result in the clip of another film would have its length.
	await editFilm([spokenFilm("one.mp4"), spokenFilm("two.mp4", 2)]);
	// None may be done before the last one is asked for.
	isReachable = false;
	await askForAll(2);
	await page.goto("about:blank");
	await editFilm(spokenFilm("three.mp4"));
	await askForAll(1);
	const isOrdered = page.waitForResponse(/job_create/);
	isReachable = true;
	await isOrdered;
	await server.kill();
	start();
	await page.waitForResponse(/job_create/);
	await page.goto("about:blank");
	await server.kill();
	start();

	await page.goto(address);
	await page.getByText("Processing…").waitFor();
	await page.getByText("Processing…").waitFor({ state: "detached" });
	for (const [film, lengths] of [
		[/00:05/, ["00:03", "00:02"]],
		[/00:03/, ["00:03"]],
	] as const) {
		const count = lengths.length;
		await page.getByRole("button", { name: film }).first().tap();
		await expect.poll(() => clips().count()).toBe(count);
		const asCut = lengths.map((length) => expect.stringContaining(length));
		expect(await names()).toEqual(asCut);
		expect(await captionsOnClips()).toEqual(lengths.map(() => 1));
		const filmed = Array(count).fill(true);
		expect(await areAsFilmed()).toEqual(filmed.map(() => false));
		for (let step = 0; step < 2 * count; step++) {
			await expect.poll(() => undo().isEnabled()).toBe(true);
			await undo().tap();
		}
		await expect.poll(() => undo().isEnabled()).toBe(false);
		expect(await captions().count()).toBe(0);
		expect(await areAsFilmed()).toEqual(filmed);
		expect(await names()).toEqual(asCut);
		await page.goto("about:blank");
		await page.goto(address);
	}
});
