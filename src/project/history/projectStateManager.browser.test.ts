import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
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
import { projectDocumentEquals } from "../projectEquality.ts";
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
beforeEach(() => localStorage.clear());
afterEach(() => deleteLocalFolder("projects"));

test("a project opens at the step where it was left", async () => {
	const { manager, isLoaded } = await opened();
	expect(isLoaded).toBe(false);
	for (const number of [1, 2, 3]) manager.pushProjectSnapshot(step(number));
	const restored = vi.fn();
	manager.listen(restored);
	expect(manager.undoProjectState()?.nextClipId).toBe(2);
	expect(restored).toHaveBeenCalledOnce();
	await manager.close();

	const again = await opened();
	expect(again.isLoaded).toBe(true);
	expect(current(again.manager)).toBe(2);
	expect(again.manager.canRedoProject.value).toBe(true);
	expect(again.manager.stepForwardInEdits()?.nextClipId).toBe(3);
	expect(again.manager.stepForwardInEdits()).toBeUndefined();
	await again.manager.close();
});

test("quick edits are written together, and at once when the user looks away", async () => {
	const { manager } = await opened();
	for (const number of [1, 2, 3]) manager.pushProjectSnapshot(step(number));
	await new Promise((done) => setTimeout(done, 100));
	expect(localFileExists(path)).toBe(false);
	document.dispatchEvent(new Event("visibilitychange"));
	await expect.poll(() => localFileExists(path)).toBe(true);
	await expect.poll(() => localStorage).toHaveLength(0);
	manager.pushProjectSnapshot(step(4));
	await expect.poll(() => localStorage, { timeout: 3000 }).toHaveLength(0);
	await manager.close();
});

test("a closed project takes no late edit", async () => {
	const { manager } = await opened();
	manager.pushProjectSnapshot(step(1));
	const closing = manager.close();
	manager.pushProjectSnapshot(step(2));
	expect(manager.undoProjectState()).toBeUndefined();
	await closing;
	const again = await opened();
	expect(current(again.manager)).toBe(1);
	await again.manager.close();
});

test("a damaged history is kept aside before anything is saved", async () => {
	const damaged = '{"version": 1, "snapshots": [{"videoCl';
	await writeLocalFile(path, damaged);
	const { manager, isLoaded } = await opened();
	expect(isLoaded).toBe(false);
	manager.pushProjectSnapshot(step(1));
	await manager.close();
	expect(listLocalFiles(folder)).toHaveLength(2);
	const copy = await openLocalFile(manager.unreadableCopy ?? "");
	expect(await copy.text()).toBe(damaged);
	expect((await opened()).isLoaded).toBe(true);
});

test("an edit survives a page that is ended before it is written", async () => {
	const { manager } = await opened();
	manager.pushProjectSnapshot(step(1));
	await manager.saveProjectState();
	const written = await openLocalFile(path);
	const before = await written.text();

	const edit = step(2);
	manager.pushProjectSnapshot(edit);
	const note = { ...localStorage };
	await manager.close();
	expect(localStorage).toHaveLength(0);

	// As the device holds it when the page ended during the write.
	await writeLocalFile(path, before);
	Object.assign(localStorage, note);
	const again = await opened();
	expect(
		projectDocumentEquals(
			again.manager.currentProjectSnapshot ?? step(0),
			edit,
		),
	).toBe(true);
	expect(again.manager.undoProjectState()?.nextClipId).toBe(1);
	await again.manager.close();
});
