/*
 * Runs the project lock against the browser's own lock manager, in real time: `longMs` (3500) is
 * more than the 3000 ms after which a request gives up on a holder that is not leaving.
 */
import { expect, test } from "vitest";
import { leaveProject, lockProject, ProjectInUseError } from "./projectLock.ts";

/** Longer than an editor waits for another one. */
const longMs = 3500;

const pause = (ms: number) => new Promise((done) => setTimeout(done, ms));

test("an editor waits for home, which looks into a project, but not for another editor", async () => {
	const folder = "projects/1/";
	const endLook = await lockProject(folder, { briefly: true });
	const opened = lockProject(folder);
	// A brief hold marks itself as leaving, so `opened` waits without a time limit and outlasts
	// this pause.
	await pause(longMs);
	endLook();
	const close = await opened;
	await expect(lockProject(folder)).rejects.toThrow(ProjectInUseError);
	close();
	(await lockProject(folder))();
});

test("who comes back waits for the editor that was left, however slow the phone is", async () => {
	const folder = "projects/2/";
	const close = await lockProject(folder);
	leaveProject(folder);
	setTimeout(close, longMs);
	// Takes the lock and lets go at once.
	(await lockProject(folder))();
	// That was the other editor's: this one is at work.
	const closeNext = await lockProject(folder);
	await expect(lockProject(folder)).rejects.toThrow(ProjectInUseError);
	closeNext();
});
