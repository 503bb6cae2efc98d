import { beforeAll, expect, test } from "vitest";
import type { JobRoute } from "../../../../protocol/jobs.ts";
import { followJobs } from "../../../jobs/followJobs.ts";
import { jobEnds } from "../../../jobs/jobEnds.ts";
import { registerJobOwner } from "../../../jobs/jobOwners.ts";
import { storedJobs } from "../../../jobs/storedJobs.ts";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { loadPreferences } from "../../../platform/preferences/preferenceTable.ts";
import { createPhotoProject } from "../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../session/photoSession.ts";
import { filters } from "../tools/filters.tsx";
import { askForPhoto } from "./askForPhoto.ts";
import { placeInClosedPhoto } from "./closedPhoto.ts";
import { followPhotoJobs } from "./followPhotoJobs.ts";

let photo: File;

beforeAll(async () => {
	await Promise.all([loadPreferences(), loadLocalFiles()]);
	registerJobOwner("photo", async () => placeInClosedPhoto);
	followJobs();
	const canvas = new OffscreenCanvas(80, 40);
	const context = canvas.getContext("2d");
	if (context) context.fillStyle = "#f00";
	context?.fillRect(0, 0, 80, 40);
	photo = new File([await canvas.convertToBlob()], "red.png");
});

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
	for (const end of ["drop", "keep"] as const) {
		session.toolbox.toggle(filters);
		const edit = await askForPhoto(session, negative);
		session.tryEdit(edit);
		await session.whenShown();
		expect(session.size.value).toEqual({ width: 160, height: 80 });
		session.toolbox[end]();
		await expect.poll(() => storedJobs.value).toEqual([]);
		expect(session.canUndo.value).toBe(end === "keep");
	}
	expect(await lookOf(session)).toBe("160×80 cyan");
	expect(jobEnds.value).toEqual([]);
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
	await expect.poll(() => storedJobs.value, { timeout: 30_000 }).toEqual([]);
	expect(jobEnds.value).toHaveLength(1);

	({ session, close } = await openPhoto(folder));
	expect(await lookOf(session)).toBe("160×80 cyan");
	await session.undo();
	expect(session.canUndo.value).toBe(false);
	expect(await lookOf(session)).toBe("80×40 red");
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
	await expect.poll(() => storedJobs.value, { timeout: 30_000 }).toEqual([]);
	expect(await lookOf(session)).toBe("160×80 cyan");
	await close();
});
