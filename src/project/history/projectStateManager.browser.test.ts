/*
 * Drives the manager of a project's undo steps against real files and the browser's database. An
 * edit goes into memory first, is noted after the next frame and reaches the file after a pause;
 * opening reads the file and then repeats the noted changes. The tests therefore open one manager
 * after another on the same folder and compare what each one finds. As they share that folder, its
 * files and notes are cleared after each test.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { cdp } from "vitest/browser";
import { DiskFullError } from "../../platform/files/fileErrors.ts";
import {
	loadLocalFiles,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import {
	deleteLocalFolder,
	listLocalFiles,
} from "../../platform/files/localFolders.ts";
import { emptyProject, snapshotProjectDocument } from "../projectDocument.ts";
import {
	forgetNotedChanges,
	noteChange,
	readNotedChanges,
} from "./notedChanges.ts";
import {
	ProjectStateManager,
	projectStateFilePath,
} from "./projectStateManager.ts";

const folder = "projects/1/";
const path = projectStateFilePath(folder);
const step = (nextClipId: number) =>
	snapshotProjectDocument({ ...emptyProject, nextClipId });
const opened = async () => {
	const manager = new ProjectStateManager(folder);
	const isLoaded = await manager.loadProjectState();
	return { manager, isLoaded };
};
const current = (manager: ProjectStateManager) =>
	manager.currentProjectSnapshot?.nextClipId;

beforeAll(loadLocalFiles);
afterEach(async () => {
	await deleteLocalFolder("projects");
	await forgetNotedChanges(folder);
});

test("a project opens at the step where it was left", async () => {
	const { manager, isLoaded } = await opened();
	expect(isLoaded).toBe(false);
	for (const number of [1, 2, 3]) manager.pushProjectSnapshot(step(number));
	const restored = vi.fn();
	manager.listen(restored);
	// Pushing an edit tells no listener, so the single call comes from this undo.
	expect(manager.undoProjectState()?.nextClipId).toBe(2);
	expect(restored).toHaveBeenCalledOnce();
	await manager.close();

	const again = await opened();
	expect(again.isLoaded).toBe(true);
	// The file keeps the index along with the steps: it is 1 of three here, so step 3 can still be
	// redone.
	expect(current(again.manager)).toBe(2);
	expect(again.manager.canRedoProject.value).toBe(true);
	expect(again.manager.stepForwardInEdits()?.nextClipId).toBe(3);
	expect(again.manager.stepForwardInEdits()).toBeUndefined();
	await again.manager.close();
});

test("quick edits are written together, and at once when the user looks away", async () => {
	const { manager } = await opened();
	const saved = vi.fn();
	manager.saves.listen(saved);
	for (const number of [1, 2, 3]) manager.pushProjectSnapshot(step(number));
	// Nothing was awaited since the first edit, so no timer can have run yet.
	expect(localFileExists(path)).toBe(false);
	// The manager saves on this event without asking whether the page is really hidden, so a bare
	// event is enough.
	document.dispatchEvent(new Event("visibilitychange"));
	await expect.poll(() => localFileExists(path)).toBe(true);
	// Notes are forgotten only after the file was written, so this comes later than the file
	// itself.
	await expect.poll(() => readNotedChanges(folder, 0)).toEqual([]);
	expect(saved).toHaveBeenCalledOnce();
	await manager.close();
});

test("a closed project takes no late edit", async () => {
	const { manager } = await opened();
	manager.pushProjectSnapshot(step(1));
	const closing = manager.close();
	// `close` refuses edits from its first line on, even while its last write is still under way.
	manager.pushProjectSnapshot(step(2));
	expect(manager.undoProjectState()).toBeUndefined();
	await closing;
	const again = await opened();
	expect(current(again.manager)).toBe(1);
	await again.manager.close();
});

test("a damaged history is kept aside before anything is saved", async () => {
	// The text breaks off inside its first step, so not even reading step by step finds anything.
	const damaged = '{"version": 1, "snapshots": [{"videoCl';
	await writeLocalFile(path, damaged);
	const { manager, isLoaded } = await opened();
	expect(isLoaded).toBe(false);
	manager.pushProjectSnapshot(step(1));
	await manager.close();
	expect(listLocalFiles(folder)).toHaveLength(2);
	const copy = await openLocalFile(manager.unreadableCopy ?? "");
	expect(await copy.text()).toBe(damaged);
	const again = await opened();
	expect(again.isLoaded).toBe(true);
	await again.manager.close();
});

test("one damaged step costs itself, and whoever left the project there is told", async () => {
	const { manager } = await opened();
	for (const number of [1, 2, 3, 4]) manager.pushProjectSnapshot(step(number));
	manager.undoProjectState();
	await manager.close();
	const text = await (await openLocalFile(path)).text();
	// The added quote is never closed, so the whole text stops being JSON and its steps have to be
	// read one by one.
	const damaged = (number: number) =>
		writeLocalFile(
			path,
			text.replace(`"nextClipId": ${number}`, '"nextClipId": "?'),
		);
	const found = async () => {
		const { manager } = await opened();
		const { snapshots } = manager.history;
		const steps = snapshots.map(({ nextClipId }) => nextClipId);
		await manager.close();
		return { steps, at: current(manager), isTold: !!manager.unreadableCopy };
	};
	await damaged(2);
	// Step 3 was shown and is still there. It moves from index 2 to 1, as one before it is
	// missing.
	expect(await found()).toEqual({ steps: [1, 3, 4], at: 3, isTold: false });
	await damaged(3);
	// Now the shown step itself is damaged, so the one before it is shown and the copy is made
	// known.
	const told = { steps: [1, 2, 4], at: 2, isTold: true };
	// Opening without an edit writes nothing, so the second time meets the same damage.
	expect([await found(), await found()]).toEqual([told, told]);
	// Both files may be rescued one day.
	expect(listLocalFiles(folder)).toHaveLength(3);
});

test("edits that no file holds yet come back as undo steps, in their order", async () => {
	const { manager } = await opened();
	manager.pushProjectSnapshot(step(1));
	await manager.saveProjectState();
	// However slow the phone is, no file is written yet.
	const wait = window.setTimeout;
	const timers = vi.spyOn(window, "setTimeout");
	// Timers of 100 ms or more never fire here, which holds back the save after its pause of 1000
	// ms; shorter ones still run.
	timers.mockImplementation(((run: () => void, ms = 0) =>
		ms < 100 ? wait(run, ms) : 0) as typeof setTimeout);
	for (const number of [2, 3, 4]) manager.pushProjectSnapshot(step(number));
	manager.undoProjectState();
	manager.setMutedInAllSteps(true);
	timers.mockRestore();

	// As another page finds it when this one ended without a farewell.
	await expect
		.poll(async () => (await readNotedChanges(folder, 0)).at(-1)?.version)
		.toBe(manager.history.version);
	const next = await opened();
	// Repeating the notes pushes 2, 3 and 4 and then goes one step back, which leads to 3.
	expect(current(next.manager)).toBe(3);
	expect(next.manager.history.snapshots.map((it) => it.nextClipId)).toEqual([
		1, 2, 3, 4,
	]);
	expect(next.manager.currentProjectSnapshot?.isMuted).toBe(true);

	// What the file has by now is not made again, even when it is still noted.
	const noted = await readNotedChanges(folder, 0);
	// Pushed while 3 is shown, this drops step 4.
	next.manager.pushProjectSnapshot(step(5));
	await next.manager.close();
	// The old notes have versions 3 to 7 and the file has 8 by now, so none of them may be
	// repeated.
	for (const { version, change } of noted)
		await noteChange(folder, version, change);
	const last = await opened();
	expect(current(last.manager)).toBe(5);
	// Had the old notes been repeated, step 5 would not follow 3 as the last one.
	expect(last.manager.undoProjectState()?.nextClipId).toBe(3);
	for (const { manager } of [next, last]) await manager.close();
});

test("without room, edits wait for it and are then stored by themselves", async () => {
	const { manager } = await opened();
	const quota = (quotaSize?: number) =>
		cdp().send("Storage.overrideQuotaForOrigin", {
			origin: location.origin,
			quotaSize,
		});
	await quota(1);
	try {
		manager.pushProjectSnapshot(step(1));
		await expect
			.poll(() => manager.saveError.value)
			.toBeInstanceOf(DiskFullError);
	} finally {
		// Without a size the override ends; it must not outlive this test, even when the check
		// above fails.
		await quota();
	}
	// No further edit is made: the failed write has set its own timer to try again.
	await expect.poll(() => manager.saveError.value).toBeUndefined();
	expect(localFileExists(path)).toBe(true);
	await manager.close();
});
