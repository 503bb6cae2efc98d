/*
 * Tests the jobs that make a new film from an old one, from upload to download, with a test
 * service in place of a model. FFmpeg draws the films that are sent; order uploads one, waits for
 * the job's last news and saves the result, and look measures size, times, sound and light so that
 * before and after can be compared. The tests share one member, one service and one folder, where
 * sent.mp4 and made.mp4 are written over again and again, so they have to run one after the other.
 */
import { execFileSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { type JobRoute, jobStatus } from "../../../protocol/jobs.ts";
import { startAiService } from "../../testing/testAiService.ts";
import { openTestServer, type TestServer } from "../../testing/testServer.ts";
import {
	newsOf,
	readDocument,
	upload,
	type Visitor,
} from "../../testing/testVisitor.ts";

const folder = mkdtempSync(join(tmpdir(), "klipora-films-"));
let service: Awaited<ReturnType<typeof startAiService>>;
let server: TestServer;
let ann: Visitor;

beforeAll(async () => {
	service = await startAiService();
	server = await openTestServer(undefined, {
		aiService: service.settings,
		welcomeGift: 50,
	});
	ann = await server.member("ann");
	// What the tests spend comes from this one gift. Later tests find less of it, so those that
	// check a price mostly read the balance first and compare with that.
	await ann("call/grant_welcome_credits", {});
});

afterAll(async () => {
	await server.close();
	await service.stop();
	rmSync(folder, { recursive: true });
});

/**
 * Gives back what FFmpeg writes to standard output, for films and raw pixels that end in "-"; -y
 * lets a test write over the files of the one before.
 */
const ffmpeg = (...args: string[]) =>
	execFileSync("ffmpeg", ["-v", "error", "-y", ...args], {
		cwd: folder,
		maxBuffer: 2 ** 27,
	});

/**
 * A film with sound, and before that one that browsers can't play. Every third picture is
 * missing, as phones film in the dark.
 */
function filmOf(source: string, seconds: number): Uint8Array<ArrayBuffer> {
	// The filter drops pictures 0, 3, 6 and so on: of 60 pictures in 2 seconds, 40 stay, and vfr
	// keeps the gaps between them.
	ffmpeg(
		...["-f", "lavfi", "-i", `${source}:r=30:d=${seconds}`],
		...["-f", "lavfi", "-i", `sine=440:d=${seconds}`],
		...["-vf", "noise=alls=12:allf=t,select=mod(n\\,3)", "-fps_mode", "vfr"],
		...["-c:v", "libx264", "-crf", "12", "-pix_fmt", "yuv420p"],
		...["-c:a", "aac", "sent.mp4"],
	);
	// The AC-3 track of 880 Hz is put before the AAC one of 440. sent.mp4 stays in the folder
	// without it, and look measures that one as the sound to expect.
	return new Uint8Array(
		ffmpeg(
			...["-f", "lavfi", "-i", `sine=880:d=${seconds}`, "-i", "sent.mp4"],
			...["-map", "1:v", "-map", "0", "-map", "1:a", "-c", "copy"],
			...["-c:a:0", "ac3", "-f", "matroska", "-"],
		),
	);
}

async function order(
	route: JobRoute,
	film: Uint8Array<ArrayBuffer>,
	options = {},
) {
	const job_id = randomUUID();
	const path_in_video = `remote/${job_id}/video`;
	await upload(server.address, ann, path_in_video, film);
	const data = { job_id, route, path_in_video, ...options };
	expect((await ann("call/job_create", data)).status).toBe(200);
	const { status, download_url } = (await newsOf(ann, job_id)).at(-1) ?? {};
	// A job that ended in another way has no film to fetch, so its status comes alone.
	if (status !== jobStatus.done) return { status };
	const file = await fetch(new URL(download_url ?? "", server.address));
	writeFileSync(join(folder, "made.mp4"), await file.bytes());
	return { status, film: look("made.mp4") };
}

/** What a film is like: its times beside the sound, its size, its sound to the bit, and its grey. */
function look(name: string) {
	const shown = (entries: string, stream = "v:0") =>
		String(
			execFileSync(
				"ffprobe",
				[
					...["-v", "error", "-select_streams", stream, "-of", "csv=p=0"],
					...["-show_entries", entries, name],
				],
				{ cwd: folder },
			),
		).trim();
	// One line comes for each packet; parseFloat reads the first and leaves the rest.
	const soundAt = Number.parseFloat(shown("packet=pts_time", "a:0"));
	const pixels = ffmpeg(
		...["-i", name, "-vf", "scale=320:180,format=gray", "-f", "rawvideo", "-"],
	);
	const picture = pixels.subarray(0, 320 * 180);
	const sum = picture.reduce((sum, value) => sum + value, 0);
	// Adds up the steps from one pixel to the next. The first pixel has none before it and is
	// compared with itself, which adds 0.
	const rough = picture.reduce(
		(sum, value, i) => sum + Math.abs(value - (picture[i - 1] ?? value)),
		0,
	);
	// Packets lie in the order of decoding, which can differ from that of showing, so the times
	// are sorted.
	return {
		size: shown("stream=width,height"),
		times: shown("packet=pts_time")
			.split("\n")
			.map((time) => Number(time) - soundAt)
			.sort((a, b) => a - b),
		sound: String(
			ffmpeg("-i", name, "-map", "0:a", "-c", "copy", "-f", "md5", "-"),
		),
		light: sum / picture.length,
		/** As a share of the light: the eye sees it so. */
		roughness: rough / sum,
	};
}

test("a dark, noisy, small film comes back clear, with every picture at its time and its own sound", async () => {
	const film = filmOf("color=0x2a2420:s=320x180", 2);
	const before = look("sent.mp4");
	const { film: after } = await order("/video/enhance", film);
	// The short side of 180 is within the 540 that enhance takes as small, so both sides are
	// doubled.
	expect(after?.size).toBe("640,360");
	expect(after?.sound).toBe(before.sound);
	expect(after?.times).toHaveLength(before.times.length);
	// Two digits mean that a picture may be off by less than 0.005 seconds.
	for (const [i, time] of before.times.entries())
		expect(after?.times[i]).toBeCloseTo(time, 2);
	expect(after?.light).toBeGreaterThan(1.4 * before.light);
	expect(after?.roughness).toBeLessThan(0.3 * before.roughness);
});

test("a model films a part anew that fits where it was, and costs by the second", async () => {
	const film = filmOf("color=0xe0e0e0:s=320x180", 2.5);
	const before = look("sent.mp4");
	service.lostAnswers = 1;
	const { film: after } = await order("/video/edit", film, {
		prompt: "At night",
	});
	expect(after?.size).toBe("320,180");
	expect(after?.sound).toBe(before.sound);
	// The film that was sent is nearly white, about 224 of 255, so a light below 60 must come from
	// the model.
	expect(after?.light).toBeLessThan(60);
	// The last picture is shown for a while after its time. That is taken as 0.05 seconds, the
	// mean step when 20 pictures a second are left.
	const lengthOf = ({ times = [0] }: { times?: number[] } = {}) =>
		(times.at(-1) ?? 0) + 0.05;
	expect(lengthOf(after)).toBeGreaterThan(lengthOf(before) - 0.1);
	expect(lengthOf(after)).toBeLessThan(lengthOf(before) + 0.1);
	// Of the gift of 50, this film takes 6. The number also rests on the enhanced film before it
	// having cost nothing.
	expect(await readDocument(ann, "userCredit")).toMatchObject({
		gift: 44,
	});
});

test("a film is given a model's colours, and keeps its own light and details", async () => {
	const film = filmOf("smptebars=s=320x180", 1.5);
	const before = look("sent.mp4");
	// In the negative colours of our model, yellow is blue.
	const blue = () =>
		ffmpeg(
			"-i",
			"made.mp4",
			"-vf",
			"crop=20:20:60:40,scale=1:1,format=rgb24",
			"-frames:v",
			"1",
			"-f",
			"rawvideo",
			"-",
		);
	const { film: after } = await order("/video/colorize", film);
	expect(after?.size).toBe("320,180");
	expect(after?.sound).toBe(before.sound);
	// Both are mean grey values from 0 to 255: the new colours may hardly change how light the
	// picture is.
	expect(Math.abs((after?.light ?? 0) - before.light)).toBeLessThan(4);
	// The spot of 20 by 20 lies in the second of seven bars, each about 46 wide, which is yellow.
	// Scaled to one pixel it gives three bytes, of which green is passed over.
	const [red = 0, , itsBlue = 0] = blue();
	expect(itsBlue).toBeGreaterThan(red + 40);
});

test.each([
	["60 pictures a second", "/video/edit", { rate: 60, seconds: 4.5, price: 9 }],
	["slow motion", "/video/colorize", { rate: 240, seconds: 1, price: 2 }],
] as const)(
	"a film with %s costs its length, as any other",
	async (_, route, { rate, seconds, price }) => {
		const before = (await readDocument(ann, "userCredit")).gift;
		const film = ffmpeg(
			...["-f", "lavfi", "-i", `testsrc=s=64x64:r=${rate}:d=${seconds}`],
			...["-f", "lavfi", "-i", `sine=440:d=${seconds}`],
			...["-pix_fmt", "yuv420p", "-c:a", "aac", "-f", "matroska", "-"],
		);
		const options = route === "/video/edit" ? { prompt: "At night" } : {};
		const orderFor = (price: number) =>
			order(route, new Uint8Array(film), { ...options, price });
		// With one credit less than the price, the job ends as dearer. The balance at the end
		// shows that this first try took nothing.
		expect(await orderFor(price - 1)).toEqual({ status: jobStatus.dearer });
		const { film: after } = await orderFor(price);
		// More than 60 a second nobody sees.
		expect(after?.times.length).toBeGreaterThan(60 * seconds - 5);
		// One second at 240 pictures must come back with 56 to 64 of them; 4.5 seconds at 60 keep
		// about 270.
		expect(after?.times.length).toBeLessThan(60 * seconds + 5);
		expect((await readDocument(ann, "userCredit")).gift).toBe(before - price);
	},
);

test("pictures that begin late in their film are paid and filmed for as long as they last", async () => {
	const before = (await readDocument(ann, "userCredit")).gift;
	// Called for the sent.mp4 that it leaves behind. Its pictures are then moved 5 seconds back,
	// beside a sound of 6 seconds.
	filmOf("testsrc=s=64x64", 1);
	const late = ffmpeg(
		...["-itsoffset", "5", "-i", "sent.mp4"],
		...["-f", "lavfi", "-i", "sine=440:d=6", "-map", "0:v", "-map", "1:a"],
		...["-c:v", "copy", "-f", "matroska", "-"],
	);
	const wish = { prompt: "At night" };
	const { film } = await order("/video/edit", new Uint8Array(late), wish);
	// The model gets the 1 second that has pictures, not the 6 of the whole file, and the 2
	// credits below are the price of that second.
	expect(service.films.seconds).toBe(1);
	expect(film?.times[0]).toBeCloseTo(5, 1);
	expect(film?.times.at(-1)).toBeCloseTo(5.95, 1);
	expect((await readDocument(ann, "userCredit")).gift).toBe(before - 2);
});

test("what a model has begun is paid, also by who cancels it", async () => {
	const before = (await readDocument(ann, "userCredit")).gift;
	service.films.isSlow = true;
	// Kept as a number before the order, since the service's own count goes on.
	const { begun } = service.films;
	const job_id = randomUUID();
	const path_in_video = `remote/${job_id}/video`;
	const film = filmOf("color=red:s=64x64", 1);
	await upload(server.address, ann, path_in_video, film);
	const wish = { route: "/video/edit", prompt: "At night" };
	await ann("call/job_create", { job_id, path_in_video, ...wish });
	await expect.poll(() => service.films.begun).toBe(begun + 1);
	// The job must be marked as spent before it is cancelled; a cancellation that came earlier
	// would be another case than the one tested here.
	await expect
		.poll(() => readDocument(ann, `jobs/${job_id}`))
		.toMatchObject({ is_spent: true });
	await ann("call/job_cancel", { job_id });
	expect((await newsOf(ann, job_id)).at(-1)?.status).toBe(jobStatus.cancelled);
	expect((await readDocument(ann, "userCredit")).gift).toBe(before - 2);
	// The service is shared, so later tests would find it slow too.
	service.films.isSlow = false;
});

test("what a model refuses, or is too long for it, costs nothing", async () => {
	// The refusals are expected, so what is logged about them is kept out of the test's output.
	vi.spyOn(console, "error").mockImplementation(() => {});
	const before = await readDocument(ann, "userCredit");
	const wish = { prompt: "Something forbidden" };
	service.mood = "refuses";
	const short = filmOf("color=red:s=64x64", 1);
	expect(await order("/video/edit", short, wish)).toEqual({
		status: jobStatus.refused,
	});
	service.mood = "paints";
	// The mood is back to painting, so the length of 9 seconds is what this film fails by.
	const long = filmOf("color=red:s=64x64", 9);
	expect(await order("/video/edit", long, wish)).toEqual({
		status: jobStatus.badInput,
	});
	// The whole document is compared, so neither of the two failed jobs may leave a trace in it.
	expect(await readDocument(ann, "userCredit")).toEqual(before);
});

test("a recorded screen moves twice as smoothly, and rests where it rested", async () => {
	// Keeps pictures 0, 30, 60 and 90, then all from 120 on: one a second for 4 seconds, then 30 a
	// second for 2. That is far more than 1.6 times the mean of about 11, the bound from which
	// interpolate lets a film rest.
	const film = ffmpeg(
		...["-f", "lavfi", "-i", "testsrc2=s=128x72:r=30:d=6"],
		...["-f", "lavfi", "-i", "sine=440:d=6", "-fps_mode", "vfr"],
		...["-vf", "select=gte(n\\,120)+not(mod(n\\,30))", "-c:a", "aac"],
		...["-pix_fmt", "yuv420p", "-f", "matroska", "-"],
	);
	const { film: after } = await order(
		"/video/interpolate",
		new Uint8Array(film),
	);
	// One second out of the moving part: 30 pictures have become 60. Leaving out 4 and taking in 5
	// counts a picture on the border once.
	const moving = after?.times.filter((time) => time > 4 && time <= 5);
	expect(moving).toHaveLength(60);
	// mpdecimate drops pictures that hardly differ from the one before. Had the rests been drawn
	// as movement, up to 174 pictures would be left in 2.9 seconds at 60 a second; at a byte a
	// pixel, the length tells how many there are.
	const changes = ffmpeg(
		...["-t", "2.9", "-i", "made.mp4", "-vf", "mpdecimate", "-fps_mode", "vfr"],
		...["-pix_fmt", "gray", "-f", "rawvideo", "-"],
	);
	expect(changes.length / (128 * 72)).toBeLessThan(10);
});
