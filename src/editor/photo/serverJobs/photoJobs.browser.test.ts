/*
 * Follows what a server makes of a photo from the request to the step it becomes, in a real
 * browser with real files and pictures. Most of the tests open a photo, ask through a tool, end
 * that tool in some way, then check the jobs, the undo state and the pixels. The later ones hand
 * finished jobs straight to `placePhotoResult`, so that they can choose the part, the step it was
 * made from and the picture seen. All share the stored jobs and local files of one device, which
 * `beforeAll` has to load before any photo is created.
 */
import { strToU8, zipSync } from "fflate";
import { beforeAll, expect, test } from "vitest";
import { readableCanvas } from "../../../../engine/media/readableCanvas.ts";
import portrait from "../../../../engine/models/fixtures/astronaut.jpg?url";
import {
	type PhotoEdit,
	wholePhoto,
} from "../../../../engine/photo/photoEdit.ts";
import type { JobRoute } from "../../../../protocol/jobs.ts";
import type { AppJob, JobOwner } from "../../../jobs/appJob.ts";
import { followJobsAlone } from "../../../jobs/followJobsAlone.testing.ts";
import { jobEnds } from "../../../jobs/jobEnds.ts";
import { registerJobOwner } from "../../../jobs/jobOwners.ts";
import { storedJobs } from "../../../jobs/storedJobs.ts";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { loadPreferences } from "../../../platform/preferences/preferenceTable.ts";
import { createPhotoProject } from "../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../session/photoSession.ts";
import { filters } from "../tools/filters.tsx";
import { askForFile } from "./askForFile.ts";
import { askForPhoto } from "./askForPhoto.ts";
import { followPhotoJobs } from "./followPhotoJobs.ts";
import { keepResult } from "./keepResult.ts";
import { variationsOf } from "./keptVariations.ts";
import { placeInClosedPhoto } from "./placeInClosedPhoto.ts";
import { placePhotoResult } from "./placePhotoResult.ts";

/**
 * 80×40 and plain red, so that a doubled size and a negative can both be told from it.
 */
let photo: File;

beforeAll(async () => {
	await Promise.all([loadPreferences(), loadLocalFiles()]);
	// The jobs of a photo without an editor end here; the tests that close the editor early rely
	// on it.
	registerJobOwner("photo", async () => placeInClosedPhoto);
	await followJobsAlone();
	const canvas = new OffscreenCanvas(80, 40);
	const context = canvas.getContext("2d");
	if (context) context.fillStyle = "#f00";
	context?.fillRect(0, 0, 80, 40);
	photo = new File([await canvas.convertToBlob()], "red.png");
}, 300_000);

/** An editor with a photo, as the screen has it. */
async function openPhoto(folder: string) {
	const session = await PhotoSession.open(folder);
	const unfollow = followPhotoJobs(session);
	// Following ends first, so that no result is handed to a session that is already closing.
	const close = () => {
		unfollow();
		return session.close();
	};
	return { session, close };
}

/** The size of the photo as others get it, and its colour. */
async function lookOf(session: PhotoSession): Promise<string> {
	const file = await openLocalFile(await session.exportPhoto());
	const picture = await createImageBitmap(file);
	const canvas = new OffscreenCanvas(1, 1);
	const context = canvas.getContext("2d");
	// Squeezing the picture into one pixel leaves a single colour to compare. Red is (255, 0, 0)
	// and its negative (0, 255, 255), so red against blue is enough, and small losses from
	// compression don't matter.
	context?.drawImage(picture, 0, 0, 1, 1);
	const [red = 0, , blue = 0] = context?.getImageData(0, 0, 1, 1).data ?? [];
	return `${picture.width}×${picture.height} ${red > blue ? "red" : "cyan"}`;
}

/**
 * The route answers with the negative at twice the size: 80×40 red comes back as 160×80 cyan.
 */
const negative = {
	feature: "colorize",
	route: "/test/negative" as JobRoute,
	options: {},
} as const;

test("the open tool shows what the server has made, and the user keeps it or not", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	// The order counts. "drop" comes first because it must find no step to undo, and "leave" takes
	// its step back below, so that "keep" starts from the 80×40 photo again and not from a result.
	for (const end of ["drop", "leave", "keep"] as const) {
		session.toolbox.toggle(filters);
		const edit = await askForPhoto(session, negative);
		session.tryEdit(edit);
		await session.whenShown();
		// The edit lays the result over a photo that was brought to its size: the scale is the
		// root of (160 × 80) / (80 × 40), which is 2.
		expect(session.size.value).toEqual({ width: 160, height: 80 });
		session.toolbox[end]();
		await expect.poll(() => storedJobs.value).toEqual([]);
		expect(session.canUndo.value).toBe(end !== "drop");
		if (end === "leave") await session.undo();
	}
	expect(await lookOf(session)).toBe("160×80 cyan");
	expect(jobEnds.value).toEqual([]);
	await close();
});

test("a tool that is closed before its job begins has none, and the next tool gets no result of it", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	session.toolbox.toggle(filters);
	// Not awaited on purpose: the tool closes and the same one opens again before the request can
	// get anywhere. The answer must stay undefined although a tool is open by then, because it
	// isn't the one that asked.
	const asked = askForPhoto(session, negative);
	session.toolbox.drop();
	session.toolbox.toggle(filters);
	expect(await asked).toBeUndefined();
	// Other tests have jobs of their own on the same device.
	const folders = storedJobs.value.map(({ owner }) => owner?.projectFolder);
	expect(folders).not.toContain(session.projectFolder);
	await close();
});

test("who leaves a tool while the server works gets the result as a step, and who cancels doesn't", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	// "drop" has to come first here too: the step that "leave" makes stays, and `canUndo` would be
	// true for whatever followed.
	for (const end of ["drop", "leave"] as const) {
		session.toolbox.toggle(filters);
		const asked = askForPhoto(session, negative);
		// Without this wait the tool might close before its job begins, which is the case of the
		// test above and gives no step at all.
		await expect.poll(() => storedJobs.value).toHaveLength(1);
		session.toolbox[end]();
		expect(await asked).toBeUndefined();
		await expect.poll(() => storedJobs.value).toEqual([]);
		expect(session.canUndo.value).toBe(end === "leave");
	}
	await close();
});

test("what the open tool can't show comes to the photo once that is closed", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	session.toolbox.toggle(filters);
	const asked = session.work("Colorize", async (control) => {
		const request = { ...negative, files: { image: photo } };
		// Fails after the server has done its work, so the job is left with a result that the tool
		// couldn't take.
		return askForFile(session, request, control, async () => {
			throw new Error("It can't be shown");
		});
	});
	expect(await asked).toBeUndefined();
	// Dropping doesn't discard the result here, unlike in the test above: the tool's work had
	// already ended, and the user was never shown what they could refuse.
	session.toolbox.drop();
	await expect.poll(() => session.canUndo.value).toBe(true);
	expect(await lookOf(session)).toBe("160×80 cyan");
	await close();
});

test("what a tool was left with becomes a step of its own, once", async () => {
	const folder = await createPhotoProject(photo);
	let { session, close } = await openPhoto(folder);
	session.toolbox.toggle(filters);
	const left = askForPhoto(session, negative);
	await expect.poll(() => storedJobs.value).toHaveLength(1);
	// The tool is still open and the server at work. With no editor left, the result goes through
	// `placeInClosedPhoto`, and its end is noted in `jobEnds`, which stays empty when an open tool
	// takes the result.
	await close();
	expect(await left).toBeUndefined();
	await expect.poll(() => storedJobs.value).toEqual([]);
	expect(jobEnds.value).toHaveLength(1);

	// The parentheses are needed: a statement that starts with a brace would be read as a block.
	({ session, close } = await openPhoto(folder));
	expect(await lookOf(session)).toBe("160×80 cyan");
	// One undo has to lead back to the red photo. Had the result been added twice, there would
	// still be a step to undo.
	await session.undo();
	expect(session.canUndo.value).toBe(false);
	expect(await lookOf(session)).toBe("80×40 red");
	await close();
});

test("what a tool has made a step of stays one step when the editor is closed before the tool", async () => {
	const folder = await createPhotoProject(photo);
	let { session, close } = await openPhoto(folder);
	session.toolbox.toggle(filters);
	const edit = await askForPhoto(session, negative);
	// Makes the step while the tool is open, so the job and the step exist side by side when the
	// editor closes. Settling the job afterwards must not add the same result again.
	await keepResult(session, "alter", edit as PhotoEdit);
	await close();
	await expect.poll(() => storedJobs.value).toEqual([]);
	({ session, close } = await openPhoto(folder));
	expect(await lookOf(session)).toBe("160×80 cyan");
	await session.undo();
	expect(session.canUndo.value).toBe(false);
	await close();
});

test("who comes back before the server is done finds its work in the open photo", async () => {
	const folder = await createPhotoProject(photo);
	const first = await openPhoto(folder);
	first.session.toolbox.toggle(filters);
	const left = askForPhoto(first.session, negative);
	await expect.poll(() => storedJobs.value).toHaveLength(1);
	await first.close();
	// Opened again without waiting for the job, so that the result meets a new session and not a
	// closed photo.
	const { session, close } = await openPhoto(folder);
	expect(await left).toBeUndefined();
	await expect.poll(() => storedJobs.value).toEqual([]);
	expect(await lookOf(session)).toBe("160×80 cyan");
	await close();
});

/** The pixels of the picture that a step has, at these places. */
async function pixelsIn({ history }: PhotoSession, ...places: Place[]) {
	// The picture of a step is written some time after the step is made, so reading its file
	// earlier could fail.
	await history.whenStored();
	const file = await openLocalFile(history.pathOf(history.current));
	const picture = await createImageBitmap(file);
	const { width, height } = picture;
	const { context } = readableCanvas(picture);
	context.drawImage(picture, 0, 0);
	const colors = places.map(([x, y]) =>
		[...context.getImageData(x, y, 1, 1).data].slice(0, 3).join(" "),
	);
	return { size: `${width}×${height}`, colors };
}

type Place = [x: number, y: number];

test("what is painted anew lies over the photo, whose size and other pixels stay", async () => {
	// Stripes of 10 pixels, so places ending in 5 lie in the middle of one. At 1505 the colour is
	// (100, 45, 90), as 1500 % 200 is 100 and 10500 % 255 is 45. Its negative is (155, 210, 165),
	// each above 128 where each was below.
	const { canvas, context } = readableCanvas({ width: 3000, height: 2000 });
	for (let x = 0; x < 3000; x += 10) {
		context.fillStyle = `rgb(${x % 200} ${(x * 7) % 255} 90)`;
		context.fillRect(x, 0, 10, 2000);
	}
	const large = new File([await canvas.convertToBlob()], "stripes.png");
	const { session, close } = await openPhoto(await createPhotoProject(large));
	const places: Place[] = [
		...([
			[905, 400],
			[1395, 1000],
			[5, 5],
		] satisfies Place[]),
		...([
			[1605, 1000],
			[1500, 890],
			[2995, 1995],
		] satisfies Place[]),
	];
	const before = await pixelsIn(session, ...places);
	const mask = readableCanvas({ width: 300, height: 200 });
	// The mask has a tenth of the photo's size, so this square covers 1400 to 1600 across and 900
	// to 1100 down. The places compared include some that lie 5 or 10 pixels outside it.
	mask.context.fillRect(140, 90, 20, 20);
	session.toolbox.toggle(filters);
	const edit = await askForPhoto(session, {
		feature: "editPaint",
		route: "/test/repaint" as JobRoute,
		options: {},
		repaint: { mask: mask.canvas },
	});
	session.tryEdit(edit);
	session.toolbox.keep();
	expect(await pixelsIn(session, ...places)).toEqual(before);
	const { colors } = await pixelsIn(session, [1505, 1000]);
	const [red = 0, green = 0, blue = 0] = (colors[0] ?? "")
		.split(" ")
		.map(Number);
	// The negative of what was there, but for what JPEG does to narrow stripes.
	expect([red, green, blue].map((value) => value > 128)).toEqual([
		...[true, true, true],
	]);
	await close();
});

test("several places are painted anew in one job, each up close", async () => {
	const { canvas, context } = readableCanvas({ width: 2000, height: 800 });
	context.fillStyle = "#204060";
	context.fillRect(0, 0, 2000, 800);
	const wide = new File([await canvas.convertToBlob()], "wide.png");
	const { session, close } = await openPhoto(await createPhotoProject(wide));
	const masks = [100, 1700].map((x) => {
		const { canvas, context } = readableCanvas({ width: 1000, height: 400 });
		// The masks are half as large as the photo: for 100 the square starts at 50 and covers 100
		// to 200 across and 200 to 300 down in the photo.
		context.fillRect(x / 2, 100, 50, 50);
		return canvas;
	});
	session.toolbox.toggle(filters);
	const edit = await askForPhoto(session, {
		feature: "faceSwap",
		route: "/test/repaint" as JobRoute,
		options: {},
		repaint: { masks },
	});
	session.tryEdit(edit);
	session.toolbox.keep();
	// Two places 5 pixels inside the edges of a painted square and two 5 pixels outside, all at
	// half its height.
	const near = (x: number) =>
		[
			[x + 5, 250],
			[x + 95, 250],
			[x - 5, 250],
			[x + 105, 250],
		] satisfies Place[];
	const { size, colors } = await pixelsIn(session, ...near(100), ...near(1700));
	expect(size).toBe("2000×800");
	// Red alone tells them apart: it is 32 in the photo's colour and 223 in the negative.
	const isPainted = colors.map((color) => Number(color.split(" ")[0]) > 128);
	const inAndBeside = [true, true, false, false];
	expect(isPainted).toEqual([...inAndBeside, ...inAndBeside]);
	await close();
});

/** A square picture that is blue from a column on, and see-through before it. */
async function paint(size: number, from: number): Promise<string> {
	const { canvas, context } = readableCanvas({ width: size, height: size });
	context.fillStyle = "#00f";
	// The width reaches beyond the canvas, which cuts it off. The path below names the column but
	// not the size, so pictures of different sizes with the same column would replace each other.
	context.fillRect(from, 0, size, size);
	const path = `tests/blue${from}.png`;
	await writeLocalFile(path, await canvas.convertToBlob());
	return path;
}

/** Puts in place what the server has made of an open photo. */
const placeResult = (
	session: PhotoSession,
	jobId: string,
	outputPath: string,
	place: Pick<JobOwner & { kind: "photo" }, "part" | "from" | "seen">,
	files: AppJob["files"] = {},
) => {
	const { projectFolder, history, size } = session;
	return placePhotoResult(
		{
			projectFolder,
			history,
			// A function, because the size is asked for after the picture has been opened, and
			// steps may have changed it by then.
			size: () => size.value,
			addStep: (...step) => session.addStep(...step),
		},
		{
			jobId,
			featureName: "editPaint",
			outputPath,
			route: "/image/editPaint",
			options: {},
			files,
			owner: { kind: "photo", projectFolder, ...place },
			startedAt: 0,
			state: "stored",
		},
	);
};

/**
 * What a job remembers of the photo it was made from: the time that names the step, and the size
 * to which the fractions of a part refer.
 */
const stand = ({ step, size }: PhotoSession) => ({
	made: step.made,
	...size.value,
});
const rightHalf = { looks: [], shape: { ...wholePhoto, cropLeft: 0.5 } };

test("a part lies where it belongs, also when the photo has got other steps since or lost some", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	const whole = stand(session);
	await session.addStep("cropRotate", rightHalf);
	const half = stand(session);
	expect(half).toMatchObject({ width: 40, height: 40 });
	const blue = await paint(8, 0);
	// Of the whole photo this part is 8×8 pixels, as large as the blue picture; of the half it is
	// 4×8.
	const place = (jobId: string, left: number, from: typeof whole) =>
		placeResult(session, jobId, blue, {
			part: { left, top: 0, width: 0.1, height: 0.2 },
			from,
		});
	// 0.6 of 80 is 48, and the crop has taken 40 away on the left, so the part covers 8 to 16 in
	// the half.
	await place("late", 0.6, whole);
	expect(await pixelsIn(session, [4, 4], [12, 4], [20, 4])).toEqual({
		size: "40×40",
		colors: ["255 0 0", "0 0 255", "255 0 0"],
	});
	await session.undo();
	await session.undo();
	// Both steps are undone and the photo is 80×40 again, but the part was made of the half: the
	// new step has to show the half once more, with blue from 0 to 4.
	await place("later", 0, half);
	expect(await pixelsIn(session, [2, 4], [12, 4])).toEqual({
		size: "40×40",
		colors: ["0 0 255", "255 0 0"],
	});
	await close();
});

test("what no longer goes together with the photo is kept by itself, and the photo stays as it is", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	await session.addStep("cropRotate", { looks: [] });
	const gone = stand(session);
	await session.undo();
	// Takes the place of the undone step, so `gone` refers to one that the history no longer has.
	// As the job has no sent image either, `keepAlone` just copies the picture.
	await session.addStep("cropRotate", rightHalf);
	const blue = await paint(8, 0);
	const part = { left: 0, top: 0, width: 0.1, height: 0.2 };
	const replaced = await placeResult(session, "gone", blue, {
		part,
		from: gone,
	});
	await session.undo();
	const from = stand(session);
	await session.addStep("cropRotate", rightHalf);
	const beside = await paint(16, 8);
	// Twice the photo's width, so the result reaches beyond its right side. The step it was made
	// from is still there, and `keepAlone` draws the result together with that photo: 160×40,
	// although the picture itself is 16×16.
	const beyond = { left: 0, top: 0, width: 2, height: 1 };
	const wider = await placeResult(session, "wider", beside, {
		part: beyond,
		from,
	});
	expect(stand(session)).toMatchObject({ width: 40, height: 40 });
	// The crop is the one step there is; neither result has added another.
	expect(session.history.current).toBe(1);
	for (const path of [replaced, wider])
		expect(path).toMatch(/^projects\/edit\//);
	const kept = await createImageBitmap(await openLocalFile(wider));
	expect([kept.width, kept.height]).toEqual([160, 40]);
	await close();
});

test("somebody without background gets none with new clothes", async () => {
	const person = await createImageBitmap(await (await fetch(portrait)).blob());
	const { canvas, context } = readableCanvas({ width: 400, height: 400 });
	context.drawImage(person, 0, 0, 400, 400);
	// In place of what the model has painted around her.
	await writeLocalFile("tests/painted.png", await canvas.convertToBlob());
	// Keeps just what the ellipse below covers, from 90 to 270 across and 40 to 400 down. It must
	// come after the painted picture is written, which needs its background.
	context.globalCompositeOperation = "destination-in";
	context.beginPath();
	context.ellipse(180, 220, 90, 180, 0, 0, 2 * Math.PI);
	context.fill();
	const alone = new File([await canvas.convertToBlob()], "alone.png");
	const { session, close } = await openPhoto(await createPhotoProject(alone));
	const from = stand(session);
	const part = { left: 0, top: 0, width: 1, height: 1, isCutOut: true };
	// `openResult` looks for the subject only if the part is cut out and the sent image exists.
	// Without this file the background would come along.
	const files = { image: { path: "tests/painted.png" } };
	await placeResult(
		session,
		"dress",
		"tests/painted.png",
		{ part, from },
		files,
	);
	await session.history.whenStored();
	const { history } = session;
	const file = await openLocalFile(history.pathOf(history.current));
	const { context: read } = readableCanvas({ width: 400, height: 400 });
	read.drawImage(await createImageBitmap(file), 0, 0);
	const alphaAt = (x: number, y: number) =>
		read.getImageData(x, y, 1, 1).data[3];
	// The first two places lie outside the ellipse and the last one inside, on the clothes.
	expect([alphaAt(20, 200), alphaAt(360, 40)]).toEqual([0, 0]);
	expect(alphaAt(180, 320)).toBe(255);
	await close();
});

test("a result never comes beneath a tool that was opened while it was got ready", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	const { toolbox, canUndo } = session;
	toolbox.toggle(filters);
	const left = askForPhoto(session, negative);
	await expect.poll(() => storedJobs.value).toHaveLength(1);
	const stop = storedJobs.listen(() => {
		if (storedJobs.value[0]?.state !== "stored") return;
		stop();
		// The short delay lets the tool open after the result is stored but while its picture is
		// still being opened, which is when a step could slip beneath it.
		setTimeout(() => toolbox.toggle(filters), 5);
	});
	toolbox.leave();
	await left;
	await expect.poll(() => toolbox.open.value).toBeDefined();
	// That something doesn't happen can't be polled for, so the result gets a second in which it
	// could wrongly arrive.
	await new Promise((done) => setTimeout(done, 1000));
	expect(canUndo.value).toBe(false);
	// Refuses what this tool has, not the earlier result, which has been waiting for the photo to
	// be free.
	toolbox.drop();
	await expect.poll(() => canUndo.value).toBe(true);
	await close();
});

test("of several pictures the one that was seen last comes into the photo, and all stay within reach", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	const blue = await (await openLocalFile(await paint(8, 0))).bytes();
	const red = await photo.bytes();
	const files = { "1.png": red, "2.png": blue, "config.json": strToU8("{}") };
	await writeLocalFile("tests/several.zip", new Blob([zipSync(files).slice()]));
	const placeSeen = (jobId: string, seen: string) =>
		placeResult(session, jobId, "tests/several.zip", { seen });
	// An empty `seen` means that the user wanted none of them: no step is made, and the pictures
	// aren't unpacked either.
	await placeSeen("none", "");
	expect(session.canUndo.value).toBe(false);
	// Without a part the picture replaces the whole photo, which therefore shrinks from 80×40 to
	// 8×8.
	await placeSeen("second", "0_2");
	expect(await pixelsIn(session, [4, 4])).toEqual({
		size: "8×8",
		colors: ["0 0 255"],
	});
	const catalog = await openLocalFile(
		(await variationsOf(session.projectFolder)) ?? "",
	);
	// The pictures are listed but config.json isn't. The entry "none" doesn't come from the job of
	// that name above, as `keepVariations` isn't given a job's id.
	const { variations } = JSON.parse(await catalog.text());
	expect(Object.keys(variations.data)).toEqual(["none", "0_1.png", "0_2.png"]);
	await close();
});
