import { execFileSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { beforeAll, beforeEach, expect, test } from "vitest";
import {
	giveTemplate,
	idOf,
	readDocument,
	signInByMail,
	type Visitor,
	visitorOf,
} from "../../server/testing/testVisitor.ts";
import {
	address,
	backend,
	page,
	phone,
	pick,
	tap,
	withBackend,
} from "../../test/phone.ts";
import { fingersOn } from "../../test/touch.ts";

let ann: Visitor;
const cookies = new Map<string, string>();

withBackend();

beforeAll(async () => {
	ann = visitorOf(address.slice(0, -1), undefined, undefined, cookies);
	await signInByMail(backend, ann, "ann@example.com");
});

beforeEach(async () => {
	await phone.addCookies(
		[...cookies].map(([name, value]) => ({
			name,
			value,
			url: address,
		})),
	);
	await page.goto(address);
	await tap("Settings");
});

/** As a camera writes it that was held on its side: red above green, once it is turned. */
function turnedPhoto(): Buffer {
	const picture = execFileSync("ffmpeg", [
		...["-v", "error", "-f", "lavfi", "-i", "color=red:s=400x600"],
		...["-f", "lavfi", "-i", "color=green:s=400x600"],
		...["-filter_complex", "hstack", "-frames:v", "1", "-f", "mjpeg", "-"],
	]);
	const notes = Buffer.from(
		`ffe10022${Buffer.from("Exif\0\0II*\0").toString("hex")}0800000001001201030001000000060000000000000000`,
		"hex",
	);
	notes.writeUInt16BE(notes.length - 2, 2);
	return Buffer.concat([picture.subarray(0, 2), notes, picture.subarray(2)]);
}

test("a profile shows the photo as the finger has cut it, and finds templates by what became of them", async () => {
	for (const [name, is_private] of [
		["Summer", true],
		["Rain", false],
	] as const)
		await giveTemplate(address.slice(0, -1), ann, randomUUID(), {
			name,
			is_private,
		});
	await tap(/^Profile/);
	await tap("Edit profile");
	await page.getByLabel("Your name").fill(" Ann\t👋 ");
	await pick("Profile Photo", {
		name: "me.jpg",
		mimeType: "image/jpeg",
		buffer: turnedPhoto(),
	});
	await page.getByText("Drag and resize").waitFor();
	// Up to the photo's end, and beyond.
	await (await fingersOn(page)).drag([
		[195, 400],
		[195, 150],
	]);
	await tap("Done");
	await tap("Save");
	await page.getByRole("heading", { name: "Ann 👋" }).waitFor();
	const person = await readDocument(ann, `people/${await idOf(ann)}`);
	const photo = await fetch(new URL(person?.photo ?? "", address));
	// Three quarters down, where it was green before.
	const [red = 0, green = 0] = execFileSync(
		"ffmpeg",
		[
			...["-v", "error", "-i", "-", "-vf", "crop=16:16:92:142,scale=1:1"],
			...["-f", "rawvideo", "-pix_fmt", "rgb24", "-"],
		],
		{ input: Buffer.from(await photo.arrayBuffer()) },
	);
	expect(red).toBeGreaterThan(200);
	expect(green).toBeLessThan(50);

	await tap("Edit profile");
	await tap("Remove photo");
	await tap("Save");
	const photoNow = async () =>
		(await readDocument(ann, `people/${await idOf(ann)}`))?.photo;
	await expect.poll(photoNow).toBeNull();

	const cards = page.locator("[data-tid]");
	expect(await cards.count()).toBe(2);
	await page.getByText("Private", { exact: true }).first().tap();
	await expect.poll(() => cards.count()).toBe(1);
	expect(await cards.textContent()).toContain("Summer");

	// A finger leads to the next list, also from a template, and back.
	const tab = (name: string) => page.getByRole("tab", { name, selected: true });
	const fingers = await fingersOn(page);
	for (const [from, to, name] of [
		[170, 30, "Liked"],
		[100, 300, "Templates"],
	] as const) {
		await fingers.drag([
			[from, 700],
			[to, 705],
		]);
		await tab(name).waitFor();
	}
});

test("feedback is kept until it has arrived, and thanked for only then", async () => {
	const message = page.getByPlaceholder("Your message");
	const thanks = page.getByText("Feedback received!");
	await tap("Feedback");
	await message.fill("Faster, please");
	await phone.setOffline(true);
	await tap("Send");
	await page.getByText(/internet/i).waitFor();
	expect(await thanks.count()).toBe(0);
	await phone.setOffline(false);
	await page.reload();
	await tap("Feedback");
	expect(await message.inputValue()).toBe("Faster, please");
	await page.getByRole("switch", { name: /log/ }).tap();
	await tap("Send");
	await thanks.waitFor();
	const reports = await backend.database
		.selectFrom("reports")
		.select(["message", "log"])
		.execute();
	expect(reports).toEqual([
		{
			message: "Faster, please",
			log: expect.stringMatching(/^.*\n?<I> .* Device info: Mozilla/),
		},
	]);
	await message.waitFor({ state: "detached" });
	await tap("Feedback");
	expect(await message.inputValue()).toBe("");

	await message.fill("Only for the makers");
	await tap("Cancel");
	await tap(/^Account/);
	await tap("Sign Out");
	await page.getByText("Sign Out").waitFor({ state: "detached" });
	await tap("Feedback");
	expect(await message.inputValue()).toBe("");
});
