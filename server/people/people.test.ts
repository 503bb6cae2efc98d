/*
 * Plays several people and the operator against one test server: profiles and photos, counters of
 * likes, and reports with what the operator does about them. Server, members and database are
 * shared by all tests here, so order matters: the last test counts on the list of reports that the
 * one before it has emptied. Changes go in through calls, and are then read back as another person
 * or the operator sees them.
 */
import { execFileSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { operatorKey } from "../operator/isOperator.ts";
import { openTestServer, type TestServer } from "../testing/testServer.ts";
import {
	giveTemplate,
	idOf,
	readDocument,
	type Visitor,
} from "../testing/testVisitor.ts";

let server: TestServer;
let ann: Visitor;
let bob: Visitor;
let annId = "";

beforeAll(async () => {
	// The secret is fixed so that `moderate` can work out the operator's key from the same words;
	// the two must stay alike.
	server = await openTestServer("all in itself", {
		secret: "known here",
		operatorMail: "operator@example.com",
	});
	ann = await server.member("ann");
	bob = await server.member("bob");
	annId = await idOf(ann);
});

afterAll(() => server.close());
const profileOf = (id: string) => readDocument(bob, `people/${id}`);
/**
 * Each update sends a name and a line, so one that gives only a photo also empties the line. A
 * photo that is left out stays as it was, while null removes it.
 */
const update = async (visitor: Visitor, more: object) =>
	(
		await visitor("call/people_update", {
			name: "Ann",
			line: "",
			...more,
		})
	).status;
const moderate = async (order: object) =>
	(
		await fetch(`${server.address}/api/moderate`, {
			method: "POST",
			headers: { authorization: `Bearer ${operatorKey("known here")}` },
			body: JSON.stringify(order),
		})
	).json();
/**
 * Only approved templates count in a profile, so tests of counters and feeds need this second
 * step.
 */
async function approvedTemplate(visitor: Visitor): Promise<string> {
	const id = randomUUID();
	await giveTemplate(server.address, visitor, id);
	await moderate({ action: "approve", id });
	return id;
}

/** As a phone's browser would write it, with what a camera has noted. */
function photo(size = 200, notes = "taken at home"): Buffer {
	const picture = execFileSync("ffmpeg", [
		...["-v", "error", "-f", "lavfi", "-i", `testsrc=s=${size}x${size}`],
		...["-frames:v", "1", "-f", "mjpeg", "-"],
	]);
	// A JPEG segment: two bytes of marker, two of length, then its content. The length counts
	// itself but not the marker: with "taken at home" the segment has 23 bytes, and 21 is written
	// at offset 2.
	const segment = Buffer.from(`\xff\xe1\0\0Exif\0\0${notes}`, "latin1");
	segment.writeUInt16BE(segment.length - 2, 2);
	// Notes stand in two places, right behind the two bytes that begin a JPEG and after its end,
	// because `plainPhoto` drops them in different ways: the first by its kind, the second by
	// stopping at the end marker.
	return Buffer.concat([
		...[picture.subarray(0, 2), segment, picture.subarray(2)],
		Buffer.from("more notes"),
	]);
}

test("a photo shows with its author everywhere, without its notes", async () => {
	const sent = photo();
	expect(await update(ann, { photo: sent.toString("base64") })).toBe(200);
	const { photo: address } = (await profileOf(annId)) ?? {};
	const shown = await fetch(`${server.address}${address}`);
	expect(shown.headers.get("content-type")).toBe("image/jpeg");
	const file = Buffer.from(await shown.arrayBuffer());
	expect(file.toString("latin1")).not.toMatch(/taken at home|more notes/);
	// Compares decoded pixels, since the files themselves must differ once the notes are gone.
	const pixels = (input: Buffer) =>
		execFileSync(
			"ffmpeg",
			["-v", "error", "-i", "-", "-f", "rawvideo", "-pix_fmt", "rgb24", "-"],
			{ input },
		);
	expect(pixels(file).equals(pixels(sent))).toBe(true);

	await approvedTemplate(ann);
	const feed = await bob("call/template_feed", { sort: "newest" });
	expect((await feed.json()).templates).toMatchObject([
		{ authorName: "Ann", authorPhoto: address },
	]);
	// It stays with the next words, until there is another one.
	await update(ann, { line: "Films of the sea 🌊" });
	expect(await profileOf(annId)).toMatchObject({
		photo: address,
		line: "Films of the sea 🌊",
	});
	// One pixel too wide and high, cut off before its end marker, and no JPEG at all. Each is
	// refused before anything is written, so the earlier photo keeps its address.
	for (const odd of [photo(201), sent.subarray(0, 900), Buffer.from("<svg>")])
		expect(await update(ann, { photo: odd.toString("base64") })).toBe(422);
	expect(await profileOf(annId)).toMatchObject({ photo: address });

	expect(await update(ann, { photo: null })).toBe(200);
	expect(await profileOf(annId)).toMatchObject({ name: "Ann", photo: null });
	expect((await fetch(`${server.address}${address}`)).status).toBe(404);
});

// Rows without a name get "Ann" from `update`, so their line alone decides. 50 and 200 characters
// are the last that fit. U+200B and U+3164 show nothing, and U+202E turns the letters after it
// around, so that a name written backwards reads forwards.
test.each([
	["the app's own name", { name: "Klípora\u200B ✓" }, 422],
	["any language", { name: " محمد 👩‍👩‍👧 ", line: "Zwei\nZeilen" }, 200],
	["as much as fits", { name: "n".repeat(50), line: "l".repeat(200) }, 200],
	["a name that is too long", { name: "n".repeat(51) }, 422],
	["a line that is too long", { line: "l".repeat(201) }, 422],
	["a name of two lines", { name: "Ann\nKlipora" }, 422],
	["a name that nobody sees", { name: "\u200B\u3164" }, 422],
	["a name that turns others around", { name: "\u202Earopilk" }, 422],
])("%s", async (_, said, status) => {
	expect(await update(bob, said)).toBe(status);
});

test("counters are right after likes, and after whoever liked is gone", async () => {
	const cat = await server.member("cat");
	const catId = await idOf(cat);
	const [one, two] = [await approvedTemplate(cat), await approvedTemplate(cat)];
	// Listens before the first like, so that the changes below arrive on this stream.
	const heard = (await bob(`live?people/${catId}`)).body?.getReader();
	const dan = await server.member("dan");
	// Each of the three likes `one` twice, which counts once: 3 × 2 = 6 likes. Ann then takes one
	// back, which leaves 5.
	for (const visitor of [ann, bob, dan])
		for (const tid of [one, two, one])
			await visitor("call/template_like", { tid, liked: true });
	await ann("call/template_like", { tid: two, liked: false });
	expect(await profileOf(catId)).toMatchObject({
		templateCount: 2,
		likeCount: 5,
	});
	// Dan's likes of both templates go with him: 5 − 2 = 3.
	await dan("auth/delete-user", {});
	// Whoever looks at the profile sees it change.
	let news = "";
	// A piece of the stream may end in the middle of a word, so the text is gathered before it is
	// searched.
	while (!news.includes('"likeCount":3'))
		news += new TextDecoder().decode((await heard?.read())?.value);
	await heard?.cancel();
	// Only Bob still likes `two`, so rejecting it leaves one template with the likes of Ann and
	// Bob.
	await moderate({ action: "reject", id: two });
	await expect
		.poll(() => profileOf(catId))
		.toMatchObject({ templateCount: 1, likeCount: 2 });
	await cat("auth/delete-user", {});
	await expect.poll(() => profileOf(catId)).toBeNull();
	const mine = await bob("call/template_mine", { list: "liked" });
	expect(JSON.stringify(await mine.json())).not.toContain(one);
});

test("what people report reaches the operator once, who can act on it", async () => {
	const id = randomUUID();
	const feedback = {
		request_id: id,
		message: "It is slow",
		app_version: "1.0.0",
		email: "bob@home",
		log: "<E> late",
	};
	// The same `request_id` twice, as when a phone asks again: both get a 200, but the list below
	// has it once.
	for (let time = 0; time < 2; time++)
		expect((await bob("call/feedback_create", feedback)).status).toBe(200);
	const tid = await approvedTemplate(ann);
	const report = { app_version: "1.0.0", message: "Not hers" };
	await bob("call/template_report", { ...report, tid });
	await bob("call/people_report", { ...report, uid: annId });
	// Who has told nothing of themselves.
	const danId = await idOf(await server.member("dan"));
	await bob("call/people_report", { ...report, uid: danId });
	expect((await moderate({ action: "list" })).reports).toMatchObject([
		{ id, message: "It is slow", email: "bob@home" },
		{ template: tid, message: "Not hers" },
		{ person: annId },
		{ person: danId },
	]);
	// Dan has no row in `people`, so his name comes back empty instead of the order failing.
	expect(await moderate({ action: "approve", id: danId })).toMatchObject({
		person: danId,
		name: "",
	});
	expect(await moderate({ action: "show", id })).toMatchObject({
		log: "<E> late",
	});
	const mails = () => {
		const folder = join(server.folder, "mails");
		const all = readdirSync(folder).map((name) =>
			readFileSync(join(folder, name), "utf8"),
		);
		return all.filter((mail) => mail.startsWith("To: operator@example.com"));
	};
	// One mail each for the feedback, the template and the two people; the repeated feedback adds
	// none. They may be written after the calls are answered, hence the polling.
	await expect.poll(() => mails().length).toBe(4);
	expect(mails().join()).toContain("It is slow");

	await moderate({ action: "reject", id: annId });
	expect(await profileOf(annId)).toMatchObject({ name: "", photo: null });
	await moderate({ action: "approve", id: tid });
	await moderate({ action: "close", id });
	// Each report has left the list through its own order: approved, rejected or closed.
	expect((await moderate({ action: "list" })).reports).toEqual([]);
});

test("a crowd in one network hides nobody's report, and a creation is seen", async () => {
	const guest = () => server.guest("192.0.2.7");
	const crowd = [await guest(), await guest()];
	const report = { app_version: "1.0.0", message: "No!" };
	// Two guests at one network address send 60 reports. The list has 51 entries with Bob's
	// creation, so 50 of theirs are kept; they weigh as one voice, and his comes second instead of
	// behind them all.
	for (let time = 0; time < 30; time++)
		for (const visitor of crowd)
			await visitor("call/people_report", { ...report, uid: annId });
	const picture = photo(40).toString("base64");
	const image_path = "projects/edit/1.png";
	const creation = { app_version: "1.0.0", image_path, picture };
	expect((await bob("call/report_create", creation)).status).toBe(200);
	const { reports } = await moderate({ action: "list" });
	expect(reports).toHaveLength(51);
	expect(reports.slice(0, 2)).toMatchObject([
		{ person: annId, voices: 1 },
		{ imagePath: image_path },
	]);
	const seen = await fetch(server.address + reports[1].picture);
	// Unlike a profile's photo, the reported picture comes back byte for byte, and need not have
	// the size of one.
	expect(Buffer.from(await seen.arrayBuffer()).toString("base64")).toBe(
		picture,
	);
	// What stands behind the dot belongs to the address: with another ending there is nothing to
	// find.
	const [address] = reports[1].picture.split(".");
	expect((await fetch(`${server.address}${address}.00`)).status).toBe(404);
});
