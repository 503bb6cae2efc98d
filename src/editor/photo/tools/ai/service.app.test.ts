import { execFileSync } from "node:child_process";
import { afterAll, beforeAll, expect, test } from "vitest";
import { startAiService } from "../../../../../server/testing/testAiService.ts";
import { openTestBackend } from "../../../../../server/testing/testBackend.ts";
import {
	address,
	app,
	page,
	phone,
	pick,
	signInByMail,
	tap,
	tapInBar,
} from "../../../../../test/phone.ts";

/** Until a tool has begun its work and ended it. */
async function workOf(tool: string): Promise<void> {
	const progress = page.getByRole("progressbar", { name: tool }).first();
	await progress.waitFor();
	await progress.waitFor({ state: "detached" });
}

const photo = "engine/models/fixtures/astronaut.jpg";

let service: Awaited<ReturnType<typeof startAiService>>;
let backend: Awaited<ReturnType<typeof openTestBackend>>;

beforeAll(async () => {
	service = await startAiService();
	backend = await openTestBackend(address, { aiService: service.settings });
});

afterAll(async () => {
	await backend.close();
	await service.stop();
});

async function editPhoto(): Promise<void> {
	await page.goto(address);
	await pick(/^edit photo/i, photo);
	await page.locator("[data-canvas] canvas").first().waitFor();
}

/** Whether hair and nose are bluer than skin and hair can be. */
const areBlue = () =>
	page
		.locator("[data-canvas] canvas")
		.first()
		.evaluate((canvas: HTMLCanvasElement) => {
			const copy = new OffscreenCanvas(100, 100);
			const context = copy.getContext("2d");
			context?.drawImage(canvas, 0, 0, 100, 100);
			const isBlue = (x: number, y: number) => {
				const color = context?.getImageData(x, y, 1, 1).data ?? [];
				return Number(color[2]) > Number(color[0]);
			};
			return { hair: isBlue(44, 8), nose: isBlue(43, 24) };
		});

/** Pictures of the photo's own person, as FFmpeg draws them. */
const drawing = (filter: string) => ({
	name: "people.png",
	mimeType: "image/png",
	buffer: execFileSync("ffmpeg", [
		...["-v", "error", "-i", photo, "-filter_complex", filter],
		...["-frames:v", "1", "-f", "image2pipe", "-c:v", "png", "-"],
	]),
});

/** The shape of the photo, and whether its left side and the nose are bluer than they were. */
const sides = () =>
	page
		.locator("[data-canvas] canvas")
		.first()
		.evaluate((canvas: HTMLCanvasElement) => {
			const { width, height } = canvas;
			const copy = new OffscreenCanvas(width, height);
			const context = copy.getContext("2d");
			context?.drawImage(canvas, 0, 0);
			const colorAt = (x: number, y: number) => {
				const [red = 0, , blue = 0, opacity] =
					context?.getImageData(Math.round(x), Math.round(y), 1, 1).data ?? [];
				return opacity ? (blue > red ? "blue" : "red") : "nothing";
			};
			return {
				shape: (width / height).toFixed(1),
				left: colorAt(width / 100, height / 2),
				nose: colorAt(width / 2 - 0.07 * height, height * 0.24),
			};
		});

test("each wish changes its part of a photo alone, as one step, and a refusal changes nothing", async () => {
	app.backend = backend;
	await editPhoto();
	await tapInBar("AI Edit");
	const steps = [
		...[expand, changeHair, putOnGlasses],
		...[swapFace, retakePortrait, repaint, changeExpression],
	];
	for (const step of steps) {
		service.mood = "paints";
		service.wishes.length = 0;
		await step();
		await undo().tap();
		await expect.poll(() => undo().isDisabled()).toBe(true);
		await expect.poll(areBlue).toEqual({ hair: false, nose: false });
	}
});

const undo = () => page.getByRole("button", { name: "Undo", exact: true });

const isAsked = () => page.getByRole("button", { name: "Try Now" });

/** Beyond the photo's sides; whoever turns away from that afterwards has it all the same. */
async function expand(): Promise<void> {
	const before = { shape: "1.0", left: "red", nose: "red" };
	await expect.poll(sides).toEqual(before);
	await tapInBar("Expand");
	await tap("16:9");
	service.mood = "refuses";
	await tapInBar("Expand");
	await page.getByText("Try different words or another photo").waitFor();
	await tap("Cancel");
	await expect.poll(() => undo().isDisabled()).toBe(true);
	const redo = page.getByRole("button", { name: "Redo", exact: true });
	expect(await redo.isDisabled()).toBe(true);
	await expect.poll(sides).toEqual(before);
	service.mood = "paints";
	await tapInBar("Expand");
	await tap("16:9");
	await tapInBar("Expand");
	await workOf("Expand");
	await tap("Cancel");
	// The photo's own edge is drawn out for the service, which paints negatives.
	const wider = { shape: "1.8", left: "blue", nose: "red" };
	await expect.poll(sides).toEqual(wider);
}

/** A wish from a catalog is fulfilled once, and what went wrong is told with what to do. */
async function changeHair(): Promise<void> {
	await tapInBar("Hair");
	const tile = (name: string) =>
		page
			.getByRole("toolbar", { name: "Hair" })
			.getByRole("button", { name, exact: true })
			.tap();
	await tile("Curls");
	service.mood = "refuses";
	await tap("Try Now");
	await page.getByText("Try different words or another photo").waitFor();
	await phone.setOffline(true);
	await tap("Try Now");
	await page.getByText("No internet connection").waitFor();
	await phone.setOffline(false);
	expect(service.wishes).toHaveLength(1);

	// What was chosen is still there.
	service.mood = "paints";
	await tap("Try Now");
	await isAsked().waitFor({ state: "detached" });
	await tile("Bangs");
	await isAsked().waitFor();
	await tile("Curls");
	await isAsked().waitFor({ state: "detached" });
	expect(service.wishes).toHaveLength(2);
	expect(service.wishes[1]?.prompt).toContain("natural curls");
	await tap("Apply");
	await expect.poll(areBlue).toEqual({ hair: true, nose: false });
}

/** A service paints clear ones; sunglasses are there at once. */
async function putOnGlasses(): Promise<void> {
	await tapInBar("Glasses");
	await tap("Pilot");
	await page
		.getByRole("button", { name: "Pilot", exact: true, pressed: true })
		.waitFor();
	expect(await isAsked().count()).toBe(0);
	await tap("Classic");
	await tap("Try Now");
	await isAsked().waitFor({ state: "detached" });
	expect(service.wishes.map(({ prompt }) => prompt)).toEqual([
		expect.stringContaining("black acetate glasses"),
	]);
	await tap("Apply");
	await expect.poll(areBlue).toEqual({ hair: false, nose: true });
}

/** The face that is chosen in another photo comes into this one, and nothing else does. */
async function swapFace(): Promise<void> {
	await tapInBar("Face Swap");
	await pick("Choose Photo", drawing("crop=100:100:0:0"));
	await page.getByText("No face found").waitFor();
	// Somebody beside their smaller, blue sister: the largest face comes first.
	const sisters = drawing(
		`split[large][small];[large]pad=1.7*iw:ih[beside];
		[small]scale=0.7*iw:-1,colorchannelmixer=rr=0.5:bb=1.4[blue];[beside][blue]overlay=W-w`,
	);
	const chooseSister = async (name: string) => {
		await pick("Choose Photo", sisters);
		await tap(name);
		await tap("Done");
	};
	await chooseSister("Face 2");
	await workOf("Face Swap");
	// What has been made of her is there at once.
	await chooseSister("Face 2");
	await tap("Apply");
	await expect.poll(areBlue).toEqual({ hair: false, nose: true });
	expect(service.wishes).toHaveLength(1);
}

/** Whoever has left nothing of it to be seen has paid for it all the same. */
async function retakePortrait(): Promise<void> {
	await tapInBar("Retake");
	await tap("Retake");
	await workOf("Retake");
	await page.getByRole("slider", { name: "Intensity" }).press("Home");
	await tap("Apply");
	await tapInBar("Retake");
	await tap("Retake");
	await page.getByRole("slider", { name: "Intensity" }).waitFor();
	await tap("Apply");
	await expect.poll(areBlue).toMatchObject({ nose: true });
	expect(service.wishes).toHaveLength(1);
}

/** Whoever is asked for different words finds theirs again. */
async function repaint(): Promise<void> {
	await tapInBar("Repaint");
	await tap("All");
	const wish = page.getByRole("dialog").getByRole("textbox");
	service.mood = "refuses";
	await tap("Repaint");
	await wish.fill("a blue wall");
	await wish.press("Enter");
	await page.getByText("Try different words or another photo").waitFor();
	service.mood = "paints";
	await tap("Repaint");
	expect(await wish.inputValue()).toBe("a blue wall");
	await wish.press("Enter");
	await workOf("Repaint");
	await tap("Cancel");
	await expect.poll(areBlue).toEqual({ hair: true, nose: true });
}

/** Somebody gets another one, and all around their face stays. */
async function changeExpression(): Promise<void> {
	await tapInBar("Beauty");
	await tapInBar("Emotion");
	await tap("Kiss");
	await tap("Try Now");
	await isAsked().waitFor({ state: "detached" });
	await tap("Apply");
	await expect.poll(areBlue).toEqual({ hair: false, nose: true });
	expect(service.wishes.at(-1)?.prompt).toContain("kiss");
}

test("from home, a photo leads to a portrait with another expression", async () => {
	app.backend = backend;
	service.mood = "paints";
	await page.goto(address);
	await tap("Emotion");
	await pick("Select Image", photo);
	await tap("Happy");
	await tap("Generate Photo");
	await page.getByRole("button", { name: "Save" }).last().waitFor();
	expect(service.wishes.at(-1)?.prompt).toContain("happy laugh");
});

test("whoever waits for work on an account that has expired is asked for it, and gets the work", async () => {
	app.backend = backend;
	await page.goto(address);
	await tap("Settings");
	await tap("Sign In");
	await signInByMail(backend);
	await page.goBack();
	// Farther down, another one leads to the editors.
	await page.getByRole("button", { name: "Enhance" }).first().tap();
	// To sharpen a large one takes long.
	await pick("Select Image", drawing("scale=64:-1"));
	await phone.clearCookies();
	await tap("Enhance");
	await page.getByText("Your session has expired").waitFor();
	await signInByMail(backend);
	await page.getByText("Swipe over the photo to compare").waitFor();
});

test("without a service nobody is offered what only one can do", async () => {
	const alone = await openTestBackend(address);
	app.backend = alone;
	const isAsked = page.waitForResponse(/remote-config/);
	await page.goto(address);
	await isAsked;
	await editPhoto();
	const left = {
		"AI Edit": [
			"Face Swap",
			"Hair",
			"Clothes",
			"Repaint",
			"Variation",
			"Expand",
		],
		Beauty: ["Emotion"],
	};
	for (const [group, tools] of Object.entries(left)) {
		await tapInBar(group);
		await page.getByRole("button", { name: group, expanded: true }).waitFor();
		for (const name of tools)
			expect(await page.getByRole("button", { name }).count()).toBe(0);
	}
	await tapInBar("Glasses");
	await page.getByRole("button", { name: "Pilot", exact: true }).waitFor();
	expect(await page.getByRole("button", { name: "Classic" }).count()).toBe(0);
	await alone.close();
});
