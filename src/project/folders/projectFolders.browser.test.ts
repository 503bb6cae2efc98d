/*
 * Follows project folders through making, renaming and clearing away, and checks what opening new
 * media does to the work folders. The tests share one storage and one current project, so the
 * projects are deleted before the first test and after each one. The last two tests need no files:
 * they check how a path leads to its project and how stored feature names are read.
 */
import { afterEach, beforeAll, expect, test } from "vitest";
import {
	loadLocalFiles,
	localFileExists,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { startWriter } from "../../platform/files/startWriter.testing.ts";
import {
	currentProjectFolder,
	setCurrentProjectFolder,
} from "./currentProjectFolder.ts";
import { projectFeatureFromName } from "./projectFeatureKind.ts";
import {
	createProjectFolder,
	deleteUnfinishedProjects,
	readProjectConfig,
	renameProject,
} from "./projectFolders.ts";
import { createWorkFolders } from "./workFolders.ts";

beforeAll(async () => {
	await loadLocalFiles();
	// Other tests in the same browser leave theirs.
	await deleteLocalFolder("projects");
});
afterEach(async () => {
	await deleteLocalFolder("projects");
	await deleteLocalFolder("in");
});

// The folders are named by newTime, which counts on from its last value when the clock has not
// moved, so three calls within one millisecond still differ. The new name goes into the config
// alone, so even "../Holiday" moves nothing, and the older feature name "editor" stays as stored.
test("projects made at once have folders of their own, and keep what they are when renamed", async () => {
	const [photo, ...others] = await Promise.all([
		createProjectFolder({ feature: "editor" }),
		createProjectFolder({ feature: "videoEdit" }),
		createProjectFolder({ feature: "videoEdit", templateApply: true }),
	]);
	expect(new Set([photo, ...others]).size).toBe(3);

	await renameProject(photo, "../Holiday");
	expect(await readProjectConfig(photo)).toEqual({
		feature: "editor",
		name: "../Holiday",
	});
});

// Folder 1000 is old but has a config, 2000 is old without one, and the third has none either but
// is named by the present time, less than a day ago. Only 2000 meets both conditions for deletion.
test("only what was never whole is cleared away, and not while it may be in the making", async () => {
	await createProjectFolder({ feature: "videoEdit" }, "projects/1000/");
	const media = (folder: string | number) =>
		`projects/${folder}/proc/clips/clip_0/0/video.mp4`;
	const making = Date.now();
	for (const folder of [1000, 2000, making])
		await writeLocalFile(media(folder), "bytes");
	await deleteUnfinishedProjects();
	expect([1000, 2000, making].map(media).map(localFileExists)).toEqual([
		true,
		false,
		true,
	]);
});

test("opening media empties the work folders but for the picked file", async () => {
	await writeLocalFile("in/picked.mp4", "");
	await writeLocalFile("in/older.mp4", "");
	await createWorkFolders(["in/picked.mp4"]);
	expect(localFileExists("in/older.mp4")).toBe(false);
	expect(localFileExists("in/picked.mp4")).toBe(true);
});

test("what another tab works with stays until that is closed", async () => {
	const tab = startWriter("page", { folder: "tmp", add: "1" });
	// Waits for the first message from the other page, so that it has begun its work before the
	// folders are emptied.
	await new Promise((written) => tab.listen(written));
	await expect.poll(() => localFileExists("tmp/sum")).toBe(true);
	await createWorkFolders([]);
	expect(localFileExists("tmp/sum")).toBe(true);
	tab.end();
	// Each poll empties the folders again, because the file can go only once the other page has
	// let go of it, which may take a moment after its end.
	await expect
		.poll(() => createWorkFolders([]).then(() => localFileExists("tmp/sum")))
		.toBe(false);
});

// The path is cut after the folder that follows "projects/", and the storage's base in front is
// dropped, so full and relative paths give the same folder. A path outside any project closes the
// open one.
test("the open project is named by any path in it", () => {
	setCurrentProjectFolder("/data/projects/12/proc/clips/clip_0/0/video.mp4");
	expect(currentProjectFolder.value).toBe("projects/12/");
	setCurrentProjectFolder("tmp/1.png");
	expect(currentProjectFolder.value).toBeUndefined();
});

test("features have older names", () => {
	expect(
		["videoEdit", "face swap", "toString", ""].map(projectFeatureFromName),
	).toEqual(["videoEdit", "faceSwap", undefined, undefined]);
});
