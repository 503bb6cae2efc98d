/*
 * Takes jobs from order to end in a real browser, mostly with the app's own requests going out,
 * and watches what comes of them. A job is begun with startJob, or put among the stored ones by
 * hand. Its JobWork then carries it on, and the tests poll its stage, the stored state, the toasts
 * or the ends until the expected one shows. Stored files, works and ends are shared by all tests,
 * so a job is looked up by its id. Where a failure is needed, a spy on a browser function brings
 * it about, and it must not outlive its test.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { openMedia } from "../../engine/media/openMedia.ts";
import { makeVideo, numberIn } from "../../engine/media/testVideo.ts";
import type { JobRoute } from "../../protocol/jobs.ts";
import { storeIsClosed } from "../../protocol/uploads.ts";
import {
	listLocalFiles,
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../platform/files/localFiles.ts";
import { loadPreferences } from "../platform/preferences/preferenceTable.ts";
import { currentToast } from "../ui/overlay/toasts.ts";
import type { AppJob } from "./appJob.ts";
import { jobWorks } from "./followJobs.ts";
import { followJobsAlone } from "./followJobsAlone.testing.ts";
import { jobEnds, noteTold } from "./jobEnds.ts";
import { registerJobOwner } from "./jobOwners.ts";
import { startJob } from "./startJob.ts";
import {
	addJob,
	answerJob,
	callOffJob,
	changeJob,
	storedJob,
} from "./storedJobs.ts";

// Following starts once preferences and files are both loaded. All of it together may take five
// minutes, 300,000 ms.
beforeAll(async () => {
	await Promise.all([loadPreferences(), loadLocalFiles()]);
	await followJobsAlone();
}, 300_000);

afterEach(() => {
	// A faked fetch or a full disk left standing would also meet the jobs of the next test.
	vi.restoreAllMocks();
	jobEnds.value.forEach(noteTold);
});

/** Where the result of a job lies, once there is one. */
async function resultPath(job: AppJob | undefined): Promise<string> {
	// Looked up anew at each poll. If startJob gave no job, no id matches, and the poll fails when
	// its time is up.
	const end = () => jobEnds.value.find(({ jobId }) => jobId === job?.jobId);
	await expect.poll(end).toBeDefined();
	return end()?.path ?? "";
}

test("what nobody owns lies among the user's things, and nothing else is left", async () => {
	const photo = new OffscreenCanvas(64, 48);
	photo.getContext("2d")?.fillRect(0, 0, 30, 30);
	const job = await startJob({
		feature: "parallax",
		route: "/image/parallax",
		files: { image: new File([await photo.convertToBlob()], "picked.png") },
		options: { motion_type: "zoom_in" },
	});
	const path = await resultPath(job);
	// Without an owner, startJob takes the path from savedResultPath, where parallax has a kind of
	// its own.
	expect(path).toMatch(/^projects\/parallax\/\d+\.mp4$/);
	const film = await openMedia(await openLocalFile(path));
	expect(film.info).toMatchObject({ width: 64, height: 48 });
	film.close();
	// Other tests may have left something beside it.
	expect(listLocalFiles(`jobs/${job?.jobId}/`)).toEqual([]);
});

test("a photo of which nothing is see-through comes as a JPEG, and is called so", async () => {
	const photo = new OffscreenCanvas(32, 24);
	const context = photo.getContext("2d");
	context?.fillRect(0, 0, 32, 24);
	// The canvas is read at each call, so what is drawn between two calls changes what is sent.
	const ask = async () => {
		const file = new File([await photo.convertToBlob()], "picked.png");
		const job = await startJob({
			feature: "enhance",
			route: "/image/enhance",
			files: { image: file },
			options: {},
		});
		const path = await resultPath(job);
		// The name has to agree with the content: a JPEG starts with the byte 0xff, a PNG with
		// 0x89. namedByContent goes by that same byte when it renames a .png.
		const [first] = await (await openLocalFile(path)).slice(0, 1).bytes();
		return [path.split(".").at(-1), first];
	};
	expect(await ask()).toEqual(["jpg", 0xff]);
	// One cleared corner makes the photo partly see-through, so the same order now has to keep its
	// .png.
	context?.clearRect(0, 0, 8, 8);
	expect(await ask()).toEqual(["png", 0x89]);
});

test("only the part of a film that is asked for leaves the device", async () => {
	const film = await makeVideo({ seconds: 8, keyFrameEverySec: 2 });
	await writeLocalFile("tests/film.mp4", film);
	const asked = vi.spyOn(window, "fetch");
	const job = await startJob({
		feature: "fpsIncrease",
		route: "/video/interpolate",
		files: { video: { path: "tests/film.mp4", part: [3.5, 4.5] } },
		options: {},
	});
	const media = await openMedia(await openLocalFile(await resultPath(job)));
	expect(media.info).toMatchObject({ fps: 60, hasAudio: true });
	expect(media.info.duration).toBeCloseTo(1, 1);
	const pictures = media.pictures();
	const picture = await pictures?.frameAt(0);
	// The part starts at 3.5 s, and at 30 pictures a second that is number 3.5 × 30 = 105. A
	// result that began at the key frame before it would show a lower number.
	expect(await numberIn(picture?.image as VideoFrame)).toBe(105);
	picture?.close();
	pictures?.close();
	media.close();
	// The request for an upload address states the size. Key frames lie at 0, 2, 4 and 6 s, so a
	// part from 3.5 to 4.5 s has to be sent from 2 s on: about 2.5 of 8 s, well under half. Had
	// there been no such request, JSON.parse would throw on the text "undefined".
	const [, upload] =
		asked.mock.calls.find(([path]) => `${path}`.endsWith("s3_upload_url")) ??
		[];
	// It begins where its first picture can be decoded.
	expect(JSON.parse(`${upload?.body}`).size).toBeLessThan(0.5 * film.size);
});

test("a result that finds no room is fetched again only once there may be some", async () => {
	const estimate = vi.spyOn(navigator.storage, "estimate");
	// whenThereMayBeRoom waits until usage falls below what it first measured. A steady 1000 keeps
	// it waiting.
	estimate.mockResolvedValue({ usage: 1000 });
	const handle = FileSystemFileHandle.prototype;
	const { createWritable } = handle;
	const asked = vi.spyOn(window, "fetch");
	const downloads = () =>
		asked.mock.calls.filter(([path]) => `${path}`.includes("/api/files/"))
			.length;
	let isFull = true;
	vi.spyOn(handle, "createWritable").mockImplementation(function (
		this: FileSystemFileHandle,
	) {
		// Writing fails from the first download on, not before: startJob has to store the picked
		// photo first.
		if (isFull && downloads())
			throw new DOMException("No room", "QuotaExceededError");
		return createWritable.call(this);
	});
	const photo = new OffscreenCanvas(64, 48);
	photo.getContext("2d")?.fillRect(0, 0, 30, 30);
	const job = await startJob({
		feature: "parallax",
		route: "/image/parallax",
		files: { image: new File([await photo.convertToBlob()], "picked.png") },
		options: { motion_type: "zoom_in" },
	});
	await expect.poll(() => currentToast.value?.text).toContain("no space left");
	// Longer than the 3 s between two looks at the usage, so a retry that ignored the lack of room
	// would show as a second download.
	await new Promise((done) => setTimeout(done, 5000));
	expect(downloads()).toBe(1);
	isFull = false;
	// 10 is less than the 1000 measured when full, which ends the wait.
	estimate.mockResolvedValue({ usage: 10 });
	await resultPath(job);
	expect(downloads()).toBe(2);
});

test("a result comes though its address has grown old, and waits where the store holds it back", async () => {
	const ask = window.fetch;
	let answers: ("is too old" | "comes" | "is held back")[] = [];
	vi.spyOn(window, "fetch").mockImplementation(async (path, options) => {
		// After a failed download storeResult asks files_check for the reason. This answer takes
		// the place of the bare network error, and so the job counts as held back.
		if (`${path}`.endsWith("files_check") && answers[0] === "is held back")
			return Response.json({ code: storeIsClosed }, { status: 503 });
		if (!`${path}`.includes("/api/files/")) return ask(path, options);
		// The answer is not taken off the list here, so each later download fails as well.
		if (answers[0] === "is held back") throw new TypeError("Failed to fetch");
		return answers.shift() === "is too old"
			? new Response(null, { status: 403 })
			: ask(path, options);
	});
	const photo = new OffscreenCanvas(64, 48);
	photo.getContext("2d")?.fillRect(0, 0, 30, 30);
	const image = new File([await photo.convertToBlob()], "picked.png");
	const order = () =>
		startJob({
			feature: "parallax",
			route: "/image/parallax",
			files: { image },
			options: { motion_type: "zoom_in" },
		});
	answers = ["is too old", "comes"];
	await resultPath(await order());
	// Both were used up: the refused address left the job in "working", and fetchResult went round
	// a second time with fresh news.
	expect(answers).toEqual([]);

	answers = ["is held back"];
	const job = await order();
	const work = jobWorks.value.find(({ purpose }) => purpose === job?.jobId);
	await expect.poll(() => work?.stage.value).toBe("heldBack");
	const stored = () => storedJob(job?.jobId ?? "");
	// Being held back changes the stage alone. The stored state stays, so the same step can be
	// tried again after a minute.
	expect(stored()?.state).toBe("working");
	work?.cancel();
	await expect.poll(stored).toBeUndefined();
});

test("a job is cancelled with the key that it was ordered with", async () => {
	const asked = vi.spyOn(window, "fetch");
	const keysOf = (call: string) =>
		asked.mock.calls
			.filter(([path]) => `${path}`.endsWith(call))
			.map(([, sent]) => JSON.parse(`${sent?.body}`).cancel_key);
	const job = await startJob({
		feature: "parallax",
		route: "/image/parallax",
		files: { image: new File(["no photo"], "picked.png") },
		options: { motion_type: "zoom_in" },
	});
	// The order has to be out before the job is called off, or there would be no key to compare.
	await expect.poll(() => keysOf("job_create")).toHaveLength(1);
	await callOffJob(job?.jobId ?? "");
	await expect.poll(() => keysOf("job_cancel")).toEqual(keysOf("job_create"));
	// Without this, two missing keys would pass as equal above.
	expect(keysOf("job_create")).toEqual([expect.any(String)]);
});

test("who asks for what no server can do any more hears that, and not only that it went wrong", async () => {
	const canvas = new OffscreenCanvas(8, 8);
	canvas.getContext("2d")?.fillRect(0, 0, 8, 8);
	const picture = new File([await canvas.convertToBlob()], "picked.png");
	const job = await startJob({
		feature: "editPaint",
		route: "/image/editPaint",
		files: { image: picture, mask: picture },
		options: { prompt: "A cat" },
	});
	const text = "can't be reached right now";
	await expect.poll(() => currentToast.value?.text).toContain(text);
	await callOffJob(job?.jobId ?? "");
});

test("a result that can't be put in place stays, and can be put there later", async () => {
	const projectFolder = "projects/4711/";
	await writeLocalFile(`${projectFolder}config.json`, "{}");
	let isBroken = true;
	registerJobOwner("photo", async () => async () => {
		if (isBroken) throw new Error("The photo can't be read");
		return `${projectFolder}there.png`;
	});
	const canvas = new OffscreenCanvas(8, 8);
	canvas.getContext("2d")?.fillRect(0, 0, 8, 8);
	const job = await startJob({
		feature: "colorize",
		route: "/test/negative" as JobRoute,
		files: { image: new File([await canvas.convertToBlob()], "picked.png") },
		options: {},
		owner: { kind: "photo", projectFolder },
	});
	const work = jobWorks.value.find(({ purpose }) => purpose === job?.jobId);
	// Takes over 3 s: the first failure in "stored" is tried once more after a pause, and the
	// second one moves the job to "failed". The result lies in the job's own folder, as it has an
	// owner, hence the id in its path.
	await expect
		.poll(() => work?.stage.value)
		.toMatchObject({ result: expect.stringContaining(job?.jobId ?? "") });
	// Has to come before placeAgain, which sends the job back to "stored" and has the owner called
	// again.
	isBroken = false;
	work?.placeAgain();
	expect(await resultPath(job)).toBe(`${projectFolder}there.png`);
});

test("a job goes on only for who has agreed to its price, and an old answer from another tab doesn't call it off", async () => {
	const asked = vi.spyOn(window, "fetch");
	const sent = () =>
		asked.mock.calls.filter(([path]) => /s3_upload|job_create/.test(`${path}`));
	const canvas = new OffscreenCanvas(8, 8);
	canvas.getContext("2d")?.fillRect(0, 0, 8, 8);
	const jobId = crypto.randomUUID();
	const path = `jobs/${jobId}/image.png`;
	// The input is stored before the job is added, as in startJob, because work on it may begin at
	// once.
	await writeLocalFile(path, await canvas.convertToBlob());
	const job: AppJob = {
		jobId,
		featureName: "parallax",
		outputPath: `projects/parallax/${jobId}.mp4`,
		route: "/image/parallax",
		options: { motion_type: "zoom_in" },
		files: { image: { path } },
		startedAt: Date.now(),
		state: "sending",
		account: "somebody who has signed out",
	};
	await addJob(job);
	const work = () => jobWorks.value.find(({ purpose }) => purpose === jobId);
	await expect.poll(() => work()?.stage.value).toBe("signedOut");
	// Neither an upload nor an order may go out under an account other than the job's.
	expect(sent()).toEqual([]);

	// Ordered anew in this tab, while another one still asks about the price before.
	await changeJob(jobId, (job) => ({ ...job, orderId: crypto.randomUUID() }));
	// Passes the job as it was before it got its orderId, which is how the other tab still knows
	// it.
	await answerJob(job, { state: "unwanted" });
	expect(storedJob(jobId)?.state).toBe("sending");
	await callOffJob(jobId);
});
