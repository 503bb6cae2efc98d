import { afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import {
	deleteLocalFolder,
	listLocalFiles,
} from "../../platform/files/localFolders.ts";
import { emptyProject } from "../projectDocument.ts";
import { ProjectIds } from "../projectIds.ts";
import { newTimelineItem } from "../timelineItem.ts";
import {
	clipMediaPath,
	clipVersionFolder,
	clipVideoPath,
	deleteUnusedClipVersions,
} from "./clipFiles.ts";

const folder = "projects/7/";
const write = (clipId: string, version: number, name = "video.mp4") =>
	writeLocalFile(clipVersionFolder(clipId, version, folder) + name, name);

beforeAll(loadLocalFiles);
beforeEach(async () => {
	await write("clip_0", 0);
	await write("clip_0", 2);
	await write("clip_5", 0);
	await write("clip_5", 0, "info.json");
	await write("overlay_1", 0, "image.png");
});
afterEach(() => deleteLocalFolder("projects"));

test("ids and versions lie above everything on the device and in the history", () => {
	const undone = { ...emptyProject, nextClipId: 2 };
	const ids = new ProjectIds(folder, [{ ...undone, nextFilterId: 4 }]);
	const [clip, taken] = ids.take(undone, "clip");
	expect([clip, taken.nextClipId]).toEqual(["clip_6", 7]);
	expect(ids.take(undone, "clip")[0]).toBe("clip_7");
	expect(ids.take(undone, "overlay")[0]).toBe("overlay_2");
	expect(ids.take(undone, "filter")[0]).toBe("filter_4");
	expect([ids.takeVersion("clip_0"), ids.takeVersion("clip_0")]).toEqual([
		3, 4,
	]);
	expect(ids.takeVersion(clip)).toBe(1);
});

test("a version's media is its video or its picture", () => {
	expect(clipMediaPath("clip_5", 0, folder)).toBe(
		clipVideoPath("clip_5", 0, folder),
	);
	expect(clipMediaPath("overlay_1", 0, folder)).toMatch(/image\.png$/);
	expect(clipMediaPath("clip_0", 1, folder)).toBeUndefined();
});

test("only versions that no undo step shows are deleted", async () => {
	const clip = (clipId: string, more: object) =>
		newTimelineItem({
			clipId,
			label: "",
			startSec: 0,
			durationSec: 1,
			fps: 0,
			...more,
		});
	const picture = `${clipVersionFolder("overlay_1", 0, folder)}image.png`;
	const steps = [
		{ ...emptyProject, videoClips: [clip("clip_0", { activeVersion: 2 })] },
		{
			...emptyProject,
			videoOverlayClips: [clip("overlay_9", { mediaOverlayPath: picture })],
		},
	];
	await deleteUnusedClipVersions(folder, steps);
	expect(listLocalFiles(folder)).toEqual([
		clipVideoPath("clip_0", 0, folder),
		clipVideoPath("clip_0", 2, folder),
		picture,
	]);

	await writeLocalFile(`${folder}proc/project_state.unreadable-1.json`, "");
	await deleteUnusedClipVersions(folder, []);
	expect(listLocalFiles(folder)).toHaveLength(4);
});
