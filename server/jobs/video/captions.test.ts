/*
 * Has captions made from start to end: a sound is uploaded, a job is ordered, and the finished
 * file is fetched and read. Generated sounds are loud at chosen seconds, so the tests know when
 * words have to begin. Three ways of hearing are tried: a test service, a speech model in the
 * server's folder and, where it is installed, pocketsphinx with recorded speech.
 */
import { execFileSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { mkdtempSync, readFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { jobStatus } from "../../../protocol/jobs.ts";
import { writeSpeechModel } from "../../testing/speechModel.ts";
import { startAiService } from "../../testing/testAiService.ts";
import { openTestServer, type TestServer } from "../../testing/testServer.ts";
import { newsOf, upload } from "../../testing/testVisitor.ts";
import { hasPocketsphinx } from "../speech/pocketsphinx.ts";

type Captions = { startMs: number; text: string; cueId: number }[];

/** Has the captions of a sound made; gives the status where there are none. */
async function captionsOf(
	server: TestServer,
	sound: Uint8Array<ArrayBuffer>,
): Promise<Captions | number> {
	const ann = await server.guest();
	await upload(server.address, ann, "remote/sound", sound);
	const job_id = randomUUID();
	const order = { route: "/video/captions", path_in_sound: "remote/sound" };
	await ann("call/job_create", { job_id, ...order });
	const { status, download_url } = (await newsOf(ann, job_id)).at(-1) ?? {};
	// The bare number lets a test compare how the job ended, such as with nothingSaid.
	if (status !== jobStatus.done) return status ?? 0;
	const file = await fetch(new URL(download_url ?? "", server.address));
	return (await file.json()).segments;
}

/** A sound that is loud at these seconds, as phones send it. */
const loudAt = (seconds: readonly number[], length: number) =>
	new Uint8Array(
		execFileSync(
			"ffmpeg",
			[
				...["-v", "error", "-f", "lavfi", "-i"],
				`aevalsrc='0.5*(random(0)*2-1)*(${seconds.map((at) => `between(t,${at},${at + 0.2})`).join("+") || 0})':d=${length}:s=48000`,
				...["-c:a", "aac", "-f", "matroska", "-"],
			],
			{ maxBuffer: 2 ** 26 },
		),
	);

/**
 * A matcher rather than a check, so it can stand inside toEqual: near(0.39) takes 0.45 but not
 * 0.5.
 */
const near = (at: number) =>
	expect.toSatisfy((sec: number) => Math.abs(sec - at) < 0.1);

test.each(["beside the text", "in sentences"] as const)(
	"a service with words %s captions a long sound, each word at its time",
	async (mood) => {
		const service = await startAiService();
		service.wordsAre = mood;
		const server = await openTestServer(undefined, {
			aiService: service.settings,
		});
		try {
			expect(await (await server.visitor()("remote-config")).json()).toEqual(
				expect.objectContaining({ captions_language: "" }),
			);
			// It is longer than what services take at once: some words lie behind the cut.
			const said = [1, 1.5, 2, 2.5, 3, 3.5, 301, 301.5, 302, 302.5];
			const captions = await captionsOf(server, loudAt(said, 304));
			const words = (captions as Captions).map(({ startMs, text }) => [
				text,
				startMs / 1000,
			]);
			// Pieces for a service last 300 seconds at most, so the words from 301 on are heard in
			// a later piece, where the sentence begins anew. Their times must still count from the
			// start of the whole sound.
			expect(words).toEqual(
				[
					...["Well,", "this", "is", "a", "well-known", "place."],
					...["Well,", "this", "is", "a"],
				].map((word, index) => [word, near(said[index] as number)]),
			);
			// Without loud seconds the expression for the sound is 0, which is silence.
			expect(await captionsOf(server, loudAt([], 3))).toBe(
				jobStatus.nothingSaid,
			);
		} finally {
			await server.close();
			await service.stop();
		}
	},
);

test("a model that the operator has put there comes before our own English", async () => {
	const folder = mkdtempSync(join(tmpdir(), "klipora-models-"));
	// The server looks for models in a folder of this name inside its own.
	writeSpeechModel(join(folder, "models", "some-nemo-ctc-model"));
	const server = await openTestServer(undefined, { folder });
	try {
		// Pieces for such a model last 28 seconds at most, so the word at 40 comes from a later
		// piece than the one at 1.
		const said = [1, 2, 40];
		const captions = await captionsOf(server, loudAt(said, 42));
		expect(captions).toEqual(
			said.map((at) =>
				expect.objectContaining({
					text: "hello",
					startMs: expect.toSatisfy((ms) => Math.abs(ms / 1000 - at) < 0.1),
				}),
			),
		);
	} finally {
		await server.close();
	}
});

// Skipped where the program or its English model isn't installed.
test.skipIf(!hasPocketsphinx())(
	"without a service, English is understood here, and each word has its time",
	async () => {
		const server = await openTestServer();
		try {
			const sound = new Uint8Array(readFileSync("test/speech.m4a"));
			const captions = (await captionsOf(server, sound)) as Captions;
			// A missing word counts as 0 seconds, which is too far from both expected times to
			// pass.
			const timeOf = (word: string) =>
				(captions.find(({ text }) => text === word)?.startMs ?? 0) / 1000;
			expect(timeOf("might")).toEqual(near(0.39));
			expect(timeOf("selfish")).toEqual(near(6.87));
			// Between the two sentences lies a pause.
			const lineOf = (word: string) =>
				captions.find(({ text }) => text === word)?.cueId;
			// Captions with the same cueId belong together; the pause has to part these two words.
			expect(lineOf("selfish")).not.toBe(lineOf("might"));
		} finally {
			await server.close();
		}
	},
);
