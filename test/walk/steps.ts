import { fileURLToPath } from "node:url";
import type { Page } from "playwright";
import type { MessageKey } from "../../src/l10n/translation.ts";
import type { AppPage } from "../../src/ui/routes/appPage.ts";
import { sharpFilm } from "../film.ts";
import { place, serveTemplate, tid } from "../oneTemplate.ts";
import { fingersOn } from "../touch.ts";
import type { PickedFiles, Step, Tappable, Walker } from "./walker.ts";

// What leads on besides a tap on something that has a name.

const shipped = (path: string) =>
	fileURLToPath(
		new URL(`../../content/shipped/assets/home/${path}`, import.meta.url),
	);

const outdoors = shipped("videos/header_outdoors.mp4");
/** With a face, which many tools need. */
const portrait = fileURLToPath(
	new URL("../../engine/models/fixtures/astronaut.jpg", import.meta.url),
);

const untilOpen = (page: Page) =>
	page.waitForFunction(() => history.state?.back?.depth > 0);

/** Opens the app by a link that asks for something. */
export const link =
	(parameters: string): Step =>
	async ({ page, address }) => {
		await page.goto(`${address}?${parameters}`);
		await untilOpen(page);
	};

/** Opens a page by its name, as a reload does on which it was open. */
export const at =
	(route: AppPage, args: object = {}): Step =>
	async ({ page }) => {
		const memo = [{ route, args }];
		await page.evaluate(
			(memo) => history.pushState({ back: { depth: 1, memo } }, ""),
			memo,
		);
		await page.reload();
	};

/** Opens a template in which a model films what is put there. */
export const templateForModel: Step = async (walker) => {
	const filmed = { ...place("clip_0", 2), lastAiEditPrompt: "In the snow" };
	await serveTemplate(walker.page, { videoClips: [filmed] });
	await walker.go(at("page_template_slot_picker", { tid }));
};

/** Scrolls to what stands below this heading. */
export const readOnTo =
	(heading: MessageKey): Step =>
	({ page, texts }) =>
		page
			.getByRole("heading", { name: texts.pattern(heading) })
			.last()
			.evaluate((found) => found.scrollIntoView());

/** Fills the line that came last. */
export const write =
	(text: string): Step =>
	({ page }) =>
		page.locator("input:visible").last().fill(text);

/** Taps the first thing of a kind, whatever it is called. */
export const first =
	(selector: string): Step =>
	({ page }) =>
		page.locator(selector).first().tap();

/** Taps a tool: the bar takes two quick taps for one, but never a click by script. */
export const tool =
	(button: MessageKey): Step =>
	(walker) =>
		walker.target(button).dispatchEvent("click");

/** Waits for what can be tapped once the server has answered. */
export const until =
	(button: Tappable): Step =>
	(walker) =>
		walker.target(button).waitFor();

/** Opens the link in the newest mail to this address. */
export const openMail =
	(to: string): Step =>
	async ({ page, mailedLink }) => {
		await page.goto((await mailedLink(to)).href);
		await untilOpen(page);
	};

/** Picks a photo where this is tapped. */
export const withPhoto =
	(button: MessageKey): Step =>
	(walker) =>
		walker.pick(button, portrait);

/** Picks a film where this is tapped. */
export const withFilm =
	(button: MessageKey): Step =>
	(walker) =>
		walker.pick(button, outdoors);

async function edit(walker: Walker, film: PickedFiles): Promise<void> {
	await walker.pick("startEditing…", film);
	await walker.page.locator("[data-timeline] canvas").first().waitFor();
}

export const editFilm: Step = (walker) => edit(walker, outdoors);

export const editSharpFilm: Step = (walker) => edit(walker, sharpFilm());

/** Work that is ordered from the server goes on for as long as one looks. */
export const endlessWork: Step = ({ page }) =>
	page.route("**/api/call/job_create", () => {});

/** Begins anew at home, where all that the app works on is listed. */
export const goHome: Step = async ({ page, address }) => {
	await page.goto("about:blank");
	await page.goto(address);
};

export const editPhoto: Step = async (walker) => {
	await walker.pick("editPhoto…", portrait);
	await walker.target("save").waitFor();
	await walker.page.locator("[role=toolbar]").first().waitFor();
};

/** Swipes up on the tool bar, which shows all of its tools. */
export const swipeUpTools: Step = async ({ page }) => {
	const bar = page.locator("[class*=tools] [role=toolbar]").first();
	const { x, y, width } = (await bar.boundingBox()) as DOMRect;
	const finger = await fingersOn(page);
	await finger.drag([
		[x + width / 2, y + 40],
		[x + width / 2, y - 60],
	]);
};

/** Nothing reaches the server any more. */
export const offline: Step = ({ page }) =>
	page.route("**/api/**", (route) => route.abort());

/** What the operator switches, as the app hears of it. */
export const switched =
	(values: object): Step =>
	async ({ page }) => {
		await page.route("**/api/remote-config*", async (route) => {
			const answer = await route.fetch();
			await route.fulfill({ json: { ...(await answer.json()), ...values } });
		});
		await page.reload();
	};

/** Starts the app as for somebody who has never seen it. */
export const newcomer: Step = async (walker) => {
	const { page, address } = walker;
	await page.addInitScript(() => localStorage.removeItem("tour"));
	// Where the tour takes long, as on a busy machine, the app goes on without it.
	for (let tries = 0; !(await walker.depth()); tries++) {
		if (tries > 9) throw new Error("The tour does not come");
		// Where the app doesn't run, it can't note its first start once more.
		await page.goto(`${address}licences.txt`);
		await walker.prefer("runtime_appInstallTime");
		await page.goto(address);
		await walker.settle();
	}
};

const tourPage = 'section[tabindex="-1"]:not([inert])';

/** Chooses all that a page of the tour has pictures of. */
export const chooseAll: Step = async ({ page }) => {
	const choices = page.locator(`${tourPage} button:has(img)`);
	for (const choice of await choices.all()) await choice.tap();
};

/** Turns to the next page of the tour. */
export const turnPage: Step = ({ page }) =>
	page
		.locator(`${tourPage} + section`)
		.evaluate((next) => next.scrollIntoView({ behavior: "instant" }));
