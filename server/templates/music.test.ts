/*
 * Tries the check of music from end to end, against a small HTTP server that plays the recognizing
 * service. What a sent file contains as text decides how that service answers, and heard collects
 * these texts, so a test can tell whether the service was asked at all. Tests share one server,
 * its database and ann, and empty heard themselves before they compare it. Answers are remembered
 * across tests, so a word must be new where it shall be heard.
 */
import { randomUUID } from "node:crypto";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestServer, type TestServer } from "../testing/testServer.ts";
import { giveTemplate, idOf, type Visitor } from "../testing/testVisitor.ts";

/** What the service was sent. */
const heard: string[] = [];
let isCalledOff = false;

/** Knows one song, can't speak with whoever sends noise, and listens to silence for ever. */
const service = createServer(async (request, response) => {
	// Response is borrowed for its parser: with the request's own content type, boundary included,
	// it turns the multipart body into a form.
	const form = await new Response(request as never, {
		headers: { "content-type": request.headers["content-type"] ?? "" },
	}).formData();
	const sound = await (form.get("file") as File).text();
	heard.push(sound);
	// No answer is sent for this one, so the request stays open until the caller drops it, which
	// sets the flag.
	if (sound === "silence") {
		response.once("close", () => {
			isCalledOff = true;
		});
		return;
	}
	const song = { title: " Blue Moon ", artist: "Somebody" };
	// Without the status "success" songIn fails; a null result means that no song was heard. So
	// "rain" passes, "la la" gives the song and "noise" an error.
	response.end(
		JSON.stringify(
			sound === "noise" || form.get("api_token") !== "ours"
				? { status: "error", error: { error_code: 901 } }
				: { status: "success", result: sound === "la la" ? song : null },
		),
	);
});
let server: TestServer;
let ann: Visitor;

beforeAll(async () => {
	await new Promise<void>((done) => service.listen(0, "127.0.0.1", done));
	const { port } = service.address() as AddressInfo;
	const music = { key: "ours", address: `http://127.0.0.1:${port}/` };
	server = await openTestServer("all in itself", { music });
	ann = await server.member("ann");
});

afterAll(async () => {
	await server.close();
	service.close();
});

/**
 * Publishes a template with one audio clip and reads back what is left of it. With a sound, the
 * clip points at a file sent along; without, at music that is only named. kept is null when the
 * template is gone.
 */
async function give(
	sound: string | undefined,
	{
		to = server,
		by = ann,
		tid = randomUUID() as string,
		...more
	}: {
		to?: TestServer;
		by?: Visitor;
		tid?: string;
		stop?: AbortSignal;
		is_private?: boolean;
	} = {},
) {
	const song = { clipId: "song", durationSec: 3 };
	const assetUrl = sound
		? `tpl/${tid}/assets/clip_audio_song.m4a`
		: "assets/music/open_sky.m4a";
	const slotInfo = { isReplaceable: false, assetUrl };
	const { status, ...answer } = await giveTemplate(to.address, by, tid, {
		film: { audioClips: [{ ...song, slotInfo }] },
		files: sound ? { "assets/clip_audio_song.m4a": sound } : {},
		...more,
	});
	const read = await by("call/template_read", { tid });
	const { template } = await read.json();
	return { answer, kept: template?.status ?? null };
}

test("nobody gives somebody's song to everybody", async () => {
	expect(await give("rain")).toEqual({ answer: {}, kept: "pending" });
	expect(await give("la la")).toEqual({
		answer: { code: "recognizedMusic", message: "Blue Moon" },
		kept: null,
	});
	expect(await give("noise")).toMatchObject({
		answer: { code: "musicNotChecked" },
		kept: null,
	});
	// For its author alone it may sound as it likes, until it is to be seen.
	const tid = randomUUID();
	const own = { tid, is_private: true };
	expect(await give("la la", own)).toEqual({ answer: {}, kept: "private" });
	// The files stored first stay, so "la la" is what is checked here, although "rain" was sent.
	// The template is not new in this call, so the refusal leaves it private instead of deleting
	// it.
	expect(await give("rain", { tid })).toMatchObject({
		answer: { code: "recognizedMusic" },
		kept: "private",
	});
});

test("a song within a clip is somebody's, too", async () => {
	const files = { "assets/heard_video_clip_0.m4a": "la la" };
	expect(
		await giveTemplate(server.address, ann, randomUUID(), { files }),
	).toMatchObject({ code: "recognizedMusic", message: "Blue Moon" });
});

test("each sound is heard once, however many there are and however often they are given", async () => {
	const tid = randomUUID();
	const sounds = { one: "wind", two: "sea", three: "wind" };
	const nameOf = (sound: string) => `assets/${sound}.m4a`;
	const audioClips = Object.keys(sounds).map((sound) => ({
		clipId: sound,
		durationSec: 3,
		slotInfo: { isReplaceable: false, assetUrl: `tpl/${tid}/${nameOf(sound)}` },
	}));
	const files = Object.fromEntries(
		Object.entries(sounds).map(([sound, text]) => [nameOf(sound), text]),
	);
	const template = { film: { audioClips }, files };
	heard.length = 0;
	const { status } = await giveTemplate(server.address, ann, tid, template);
	expect(status).toBe(200);
	expect(await give("sea")).toEqual({ answer: {}, kept: "pending" });
	// "wind" comes under two names but has one digest, and "sea" is answered from the table for
	// the second template.
	expect(heard).toEqual(["wind", "sea"]);
});

test("who cancels calls the service off, and what they keep for themselves meanwhile stays so", async () => {
	for (const isKept of [false, true]) {
		const tid = randomUUID();
		const cancel = new AbortController();
		heard.length = 0;
		isCalledOff = false;
		const given = give("silence", { tid, stop: cancel.signal });
		// Waits until the service holds the request, so that the cancel falls into the middle of
		// the check.
		await expect.poll(() => heard).toEqual(["silence"]);
		// Giving it again as private clears the submission, so the cancelled call finds nothing to
		// delete afterwards.
		if (isKept)
			expect(await give("silence", { tid, is_private: true })).toEqual({
				answer: {},
				kept: "private",
			});
		cancel.abort();
		await expect(given).rejects.toThrow("aborted");
		await expect.poll(() => isCalledOff).toBe(true);
		const kept = async () => {
			const read = await ann("call/template_read", { tid });
			return (await read.json()).template?.status ?? null;
		};
		await expect.poll(kept).toBe(isKept ? "private" : null);
	}
});

test("one account has the service asked only so often", async () => {
	const cat = await server.member("cat");
	const owner = await idOf(cat);
	const asked = Array.from({ length: 50 }, (_, at) => ({
		owner,
		sound: `${at}`,
	}));
	// 50 is the daily limit of one account. These rows are unanswered, yet each counts, so cat's
	// next sound is refused before the service hears it, while ann may still ask.
	await server.database.insertInto("soundChecks").values(asked).execute();
	heard.length = 0;
	expect(await give("thunder", { by: cat })).toEqual({
		answer: { code: "musicNotChecked", message: "Try again tomorrow" },
		kept: null,
	});
	expect(heard).toEqual([]);
	expect(await give("thunder")).toMatchObject({ kept: "pending" });
});

test("without a service there is only the app's own music", async () => {
	const alone = await openTestServer();
	const by = await alone.member("ann");
	const to = { to: alone, by };
	expect(await give("rain", to)).toMatchObject({
		answer: { code: "onlyOwnMusic" },
		kept: null,
	});
	expect(await give(undefined, to)).toEqual({ answer: {}, kept: "pending" });
	await alone.close();
});
