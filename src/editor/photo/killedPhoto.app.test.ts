import { type ChildProcess, spawn } from "node:child_process";
import type { Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { killableBrowser } from "../../../test/killableBrowser.ts";
import { projectTiles } from "../../../test/knownApp.mjs";
import { serveBuiltApp } from "../../../test/serveBuiltApp.ts";

// The whole browser is killed right after ✓. `KILLS=100` does it a hundred times, on a phone
// that has its hands full.

const { KILLS } = process.env;
const kills = Number(KILLS ?? 3);
const busyProcesses = KILLS ? 8 : 0;

/** What is older than this is there after any kill; other tests may hold up the browser itself. */
const safeMs = KILLS ? 300 : 1000;
const longestMs = 2000;

/** Then another photo takes its turn: looking through its steps takes a while. */
const mostSteps = 12;

let app: Awaited<ReturnType<typeof serveBuiltApp>>;
let browser: Awaited<ReturnType<typeof killableBrowser>>;
let others: ChildProcess[] = [];
let page: Page;

/** When ✓ was tapped, once for each step, as the page tells it. */
let kept: number[] = [];

beforeAll(async () => {
	app = await serveBuiltApp();
	browser = await killableBrowser({ deviceScaleFactor: 3 });
	others = Array.from({ length: busyProcesses }, () =>
		spawn(process.execPath, ["-e", "for (;;);"]),
	);
	keepBusy(false);
});

/** Other work has the phone's processors while somebody edits, not while this test looks on. */
function keepBusy(isBusy: boolean): void {
	for (const other of others) other.kill(isBusy ? "SIGCONT" : "SIGSTOP");
}

afterAll(async () => {
	for (const other of others) other.kill("SIGKILL");
	browser.kill();
	await browser.remove();
	await app.stop();
});

const oneOf = <T>(...all: readonly T[]) =>
	all[Math.floor(Math.random() * all.length)] as T;

const pause = (ms: number) => new Promise((done) => setTimeout(done, ms));

async function start(): Promise<void> {
	page = await browser.start();
	await page.exposeFunction("stepKept", (at: number) => kept.push(at));
	await page.addInitScript(() => {
		const { stepKept } = window as unknown as { stepKept(at: number): void };
		const tell = ({ target, timeStamp }: MouseEvent) => {
			const button = (target as Element).closest("button");
			if (button?.ariaLabel === "Apply")
				stepKept(performance.timeOrigin + timeStamp);
		};
		window.addEventListener("click", tell, true);
	});
	await page.goto(app.address);
}

/** The second of two quick taps would count as one of a double tap. */
async function tap(...names: string[]): Promise<void> {
	for (const name of names) {
		await page.getByRole("button", { name, exact: true }).last().tap();
		await pause(700);
	}
}

const canvas = () => page.locator("[data-canvas] canvas");

/** Four colours, so that it tells how it is turned. */
async function pickPhoto(): Promise<void> {
	const url = await page.evaluate(() => {
		const canvas = document.createElement("canvas");
		[canvas.width, canvas.height] = [4000, 3000];
		const context = canvas.getContext("2d") as CanvasRenderingContext2D;
		for (const [at, color] of ["#c22", "#2a2", "#22c", "#ccc"].entries()) {
			context.fillStyle = color;
			context.fillRect((at % 2) * 2000, at < 2 ? 0 : 1500, 2000, 1500);
		}
		return canvas.toDataURL("image/jpeg");
	});
	const buffer = Buffer.from(url.slice(url.indexOf(",") + 1), "base64");
	const chooser = page.waitForEvent("filechooser");
	await page
		.getByRole("button", { name: /^edit photo/i })
		.first()
		.tap();
	const photo = { name: "photo.jpg", mimeType: "image/jpeg", buffer };
	await (await chooser).setFiles(photo);
	await canvas().waitFor();
	// Until its bytes have been copied, only the picked file has them.
	await pause(3000);
	kept = [];
}

async function openLatest(): Promise<void> {
	await projectTiles(page).first().tap();
	await canvas().waitFor();
}

/** How many steps lead to the photo as it is shown. */
const countSteps = () =>
	page.evaluate(async () => {
		const click = async (name: string) => {
			const button = document.querySelector<HTMLButtonElement>(
				`button[aria-label="${name}"]`,
			);
			if (!button || button.disabled) return false;
			button.click();
			await new Promise((done) => setTimeout(done, 50));
			return true;
		};
		let steps = 0;
		while (await click("Undo")) steps++;
		for (let step = 0; step < steps; step++) await click("Redo");
		return steps;
	});

/** By how many quarters the photo is turned. */
const quarterTurns = () =>
	canvas().evaluate((canvas: HTMLCanvasElement) => {
		const copy = new OffscreenCanvas(2, 2);
		const context = copy.getContext("2d") as OffscreenCanvasRenderingContext2D;
		context.drawImage(canvas, 0, 0, 2, 2);
		const { data } = context.getImageData(0, 0, 2, 2);
		const redness = [0, 1, 3, 2].map(
			(at) => (data[4 * at] ?? 0) - (data[4 * at + 1] ?? 0),
		);
		return redness.indexOf(Math.max(...redness));
	});

/** The tools of a group that was opened before are there already. */
async function unfold(group: string): Promise<void> {
	const folded = page.getByRole("button", { name: group, expanded: false });
	if (await folded.count()) await tap(group);
}

async function chooseLook(name: "Filters" | "Effects", at: number) {
	await unfold("Adjust");
	await tap(name);
	const looks = page.getByRole("toolbar", { name });
	await looks.getByRole("button").nth(at).tap();
	// Its file has to come.
	await pause(700);
}

/** What a step is made with, from the groups of tools on. */
const works = {
	turn: async () => {
		await unfold("Edit");
		await tap("Crop", "Rotate");
	},
	filter: () => chooseLook("Filters", 2),
	effect: () => chooseLook("Effects", 3),
};

type Work = keyof typeof works;

test(
	`no step of a photo is lost in ${kills} kills of the browser`,
	async () => {
		await start();
		await pickPhoto();
		let steps: Work[] = [];
		const ages: number[] = [];
		const lost: string[] = [];
		for (let kill = 1; kill <= kills; kill++) {
			for (let more = Math.random() * 2; more > 0; more--) {
				const work = oneOf<Work>("turn", "filter", "effect");
				await works[work]();
				steps.push(work);
				keepBusy(true);
				await page
					.getByRole("button", { name: "Apply", exact: true })
					.last()
					.tap();
				while (kept.length < steps.length) await pause(1);
				if (more > 1) {
					keepBusy(false);
					await pause(700);
				}
			}
			await pause(Math.random() * longestMs);
			browser.kill();
			const killed = Date.now();
			keepBusy(false);
			const age = killed - (kept.at(-1) ?? 0);
			ages.push(Math.round(age));

			await start();
			await openLatest();
			const found = await countSteps();
			const safe = kept.filter((at) => at < killed - safeMs).length;
			if (found < safe || found > kept.length)
				lost.push(
					`${found} of ${kept.length} steps, the last ${age} ms old, ${steps.at(-1)}`,
				);
			kept.length = steps.length = found;
			const turns = steps.filter((work) => work === "turn").length;
			await expect.poll(quarterTurns).toBe(turns % 4);
			if (found < mostSteps) continue;
			await start();
			await pickPhoto();
			steps = [];
		}
		if (KILLS) console.log(`Killed after ${ages.join(", ")} ms`);
		expect(lost).toEqual([]);
	},
	60_000 + kills * 60_000,
);
