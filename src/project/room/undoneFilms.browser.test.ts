/*
 * Checks, on stored files, that giving up undo steps frees the media that only those steps still
 * need. Two films are built alike, one left open and one closed, because an open history is worked
 * on directly while a closed one is locked, loaded and closed again. The test first compares what
 * is found and the room it promises, then gives the steps up, and at last loads both films again
 * to see what was stored.
 */
import { afterEach, beforeAll, expect, test } from "vitest";
import {
	copyLocalFile,
	loadLocalFiles,
	localFileExists,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { clipVideoPath } from "../clips/clipFiles.ts";
import { forgetNotedChanges } from "../history/notedChanges.ts";
import { ProjectStateManager } from "../history/projectStateManager.ts";
import { emptyProject, snapshotProjectDocument } from "../projectDocument.ts";
import { newTimelineItem } from "../timelineItem.ts";
import { roomWithout, sizeOfFolder } from "./fileSizes.ts";
import { findUndone, giveUpUndone } from "./undoneFilms.ts";

const projects = ["projects/11/", "projects/12/"];

beforeAll(loadLocalFiles);
// The tests use fixed folder names, so files and noted changes must both go, or a later run would
// find them.
afterEach(async () => {
	await deleteLocalFolder("projects");
	for (const project of projects) await forgetNotedChanges(project);
});

const stepWith = (...clipIds: string[]) =>
	snapshotProjectDocument({
		...emptyProject,
		videoClips: clipIds.map((clipId) =>
			newTimelineItem({
				clipId,
				label: "",
				startSec: 0,
				durationSec: 1,
				fps: 0,
			}),
		),
	});

/** A film of which one clip was deleted. */
async function film(project: string): Promise<ProjectStateManager> {
	for (const clip of ["clip_0", "clip_1", "clip_2"])
		await writeLocalFile(
			clipVideoPath(clip, 0, project),
			new Blob([new Uint8Array(1000)]),
		);
	// The copy shares its content with clip_0, so deleting only one of the two would free nothing.
	await copyLocalFile(
		clipVideoPath("clip_0", 0, project),
		`${project}source.mp4`,
	);
	const history = new ProjectStateManager(project);
	await history.loadProjectState();
	// The second step lacks clip_0, which leaves it reachable by undo alone.
	history.pushProjectSnapshot(stepWith("clip_0", "clip_1", "clip_2"));
	history.pushProjectSnapshot(stepWith("clip_1", "clip_2"));
	await history.saveProjectState();
	return history;
}

test("deleted clips make room in open and closed films, which stay as they are", async () => {
	const [open = "", closed = ""] = projects;
	const history = await film(open);
	await (await film(closed)).close();
	// Just chosen, and not yet in the film.
	await writeLocalFile(clipVideoPath("clip_9", 0, open), "new");
	// clip_9 is in no step at all, so it must not be listed.
	const undone = await findUndone();
	expect([...undone]).toEqual(
		projects.map((project) => [
			project,
			[clipVideoPath("clip_0", 0, project), `${project}source.mp4`],
		]),
	);
	const before = sizeOfFolder("projects/");
	const room = roomWithout([...undone.values()].flat());
	// Four files are listed, but each copy shares its content: 1000 bytes for each of two films.
	expect(room).toBe(2000);

	await giveUpUndone(undone.keys());
	// The folder's size counts all its files, not just media, so the difference need not be
	// exactly 2000.
	expect(before - sizeOfFolder("projects/")).toBeGreaterThan(1900);
	expect(history.canUndoProject.value).toBe(false);
	expect(localFileExists(clipVideoPath("clip_9", 0, open))).toBe(true);
	await history.close();
	for (const project of projects) {
		const again = new ProjectStateManager(project);
		await again.loadProjectState();
		expect(again.currentProjectSnapshot?.videoClips).toHaveLength(2);
		expect(again.canUndoProject.value).toBe(false);
		await again.close();
		expect(localFileExists(clipVideoPath("clip_1", 0, project))).toBe(true);
		expect(localFileExists(clipVideoPath("clip_0", 0, project))).toBe(false);
	}
	expect([...(await findUndone())]).toEqual([]);
});
