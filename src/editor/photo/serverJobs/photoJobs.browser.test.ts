import { strToU8, zipSync } from "fflate";
import { beforeAll, expect, test } from "vitest";
import { readableCanvas } from "../../../../engine/media/readableCanvas.ts";
import {
	type PhotoEdit,
	wholePhoto,
} from "../../../../engine/photo/photoEdit.ts";
import type { JobRoute } from "../../../../protocol/jobs.ts";
import type { JobOwner } from "../../../jobs/appJob.ts";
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
import { askForPhoto } from "./askForPhoto.ts";
import { placeInClosedPhoto } from "./closedPhoto.ts";
import { followPhotoJobs } from "./followPhotoJobs.ts";
import { keepResult } from "./keepResult.ts";
import { variationsOf } from "./keptVariations.ts";
import { placePhotoResult } from "./placePhotoResult.ts";

let photo: File;

beforeAll(async () => {
	await Promise.all([loadPreferences(), loadLocalFiles()]);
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
	context?.drawImage(picture, 0, 0, 1, 1);
	const [red = 0, , blue = 0] = context?.getImageData(0, 0, 1, 1).data ?? [];
	return `${picture.width}×${picture.height} ${red > blue ? "red" : "cyan"}`;
}

const negative = {
	feature: "colorize",
	route: "/test/negative" as JobRoute,
	options: {},
} as const;

test("the open tool shows what the server has made, and the user keeps it or not", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	for (const end of ["drop", "leave", "keep"] as const) {
		session.toolbox.toggle(filters);
		const edit = await askForPhoto(session, negative);
		session.tryEdit(edit);
		await session.whenShown();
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
	for (const end of ["drop", "leave"] as const) {
		session.toolbox.toggle(filters);
		const asked = askForPhoto(session, negative);
		await expect.poll(() => storedJobs.value).toHaveLength(1);
		session.toolbox[end]();
		expect(await asked).toBeUndefined();
		await expect.poll(() => storedJobs.value).toEqual([]);
		expect(session.canUndo.value).toBe(end === "leave");
	}
	await close();
});

test("what a tool was left with becomes a step of its own, once", async () => {
	const folder = await createPhotoProject(photo);
	let { session, close } = await openPhoto(folder);
	session.toolbox.toggle(filters);
	const left = askForPhoto(session, negative);
	await expect.poll(() => storedJobs.value).toHaveLength(1);
	await close();
	expect(await left).toBeUndefined();
	await expect.poll(() => storedJobs.value).toEqual([]);
	expect(jobEnds.value).toHaveLength(1);

	({ session, close } = await openPhoto(folder));
	expect(await lookOf(session)).toBe("160×80 cyan");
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
	const { session, close } = await openPhoto(folder);
	expect(await left).toBeUndefined();
	await expect.poll(() => storedJobs.value).toEqual([]);
	expect(await lookOf(session)).toBe("160×80 cyan");
	await close();
});

/** The pixels of the picture that a step has, at these places. */
async function pixelsIn({ history }: PhotoSession, ...places: Place[]) {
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

/** A square picture that is blue from a column on, and see-through before it. */
async function paint(size: number, from: number): Promise<string> {
	const { canvas, context } = readableCanvas({ width: size, height: size });
	context.fillStyle = "#00f";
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
) => {
	const { projectFolder, history, size } = session;
	return placePhotoResult(
		{
			projectFolder,
			history,
			size: () => size.value,
			addStep: (...step) => session.addStep(...step),
		},
		{
			jobId,
			featureName: "editPaint",
			outputPath,
			route: "/image/editPaint",
			options: {},
			files: {},
			owner: { kind: "photo", projectFolder, ...place },
			startedAt: 0,
			state: "stored",
		},
	);
};

test("a part lies over the photo that it was taken from, also when that has got other steps or lost some", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	const stand = () => ({ made: session.step.made, ...session.size.value });
	const whole = stand();
	const shape = { ...wholePhoto, cropLeft: 0.5 };
	await session.addStep("cropRotate", { looks: [], shape });
	const half = stand();
	expect(half).toMatchObject({ width: 40, height: 40 });
	const blue = await paint(8, 0);
	const place = (jobId: string, from: typeof whole) =>
		placeResult(session, jobId, blue, {
			part: { left: 0, top: 0, width: 0.1, height: 0.2 },
			from,
		});
	await place("late", whole);
	expect(await pixelsIn(session, [4, 4], [12, 4], [70, 30])).toEqual({
		size: "80×40",
		colors: ["0 0 255", "255 0 0", "255 0 0"],
	});
	await session.undo();
	await session.undo();
	await place("later", half);
	expect(await pixelsIn(session, [2, 4], [12, 4])).toEqual({
		size: "40×40",
		colors: ["0 0 255", "255 0 0"],
	});
	await close();
});

test("what was painted beyond a photo's sides comes beside it, also when it has got other steps since", async () => {
	const { session, close } = await openPhoto(await createPhotoProject(photo));
	const from = { made: session.step.made, ...session.size.value };
	const part = { left: 0, top: 0, width: 2, height: 1 };
	const right = await paint(16, 8);
	const wider = { size: "160×40", colors: ["255 0 0", "0 0 255"] };
	await placeResult(session, "beside", right, { part, from });
	expect(await pixelsIn(session, [70, 20], [90, 20])).toEqual(wider);
	await session.undo();
	const shape = { ...wholePhoto, cropLeft: 0.5 };
	await session.addStep("cropRotate", { looks: [], shape });
	await placeResult(session, "later", right, { part, from });
	expect(await pixelsIn(session, [70, 20], [90, 20])).toEqual(wider);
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
	await placeSeen("none", "");
	expect(session.canUndo.value).toBe(false);
	await placeSeen("second", "0_2");
	expect(await pixelsIn(session, [4, 4])).toEqual({
		size: "8×8",
		colors: ["0 0 255"],
	});
	const catalog = await openLocalFile(
		(await variationsOf(session.projectFolder)) ?? "",
	);
	const { variations } = JSON.parse(await catalog.text());
	expect(Object.keys(variations.data)).toEqual(["none", "0_1.png", "0_2.png"]);
	await close();
});
