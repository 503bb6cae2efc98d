import { expect, test } from "vitest";
import { EditorJobs, type JobControl } from "./editorJobs.ts";

test("a job's result counts only while nobody ended it", async () => {
	const jobs = new EditorJobs();
	const controls: JobControl[] = [];
	const ends: ((result: string) => void)[] = [];
	const start = (purpose: string) =>
		jobs.run({
			title: "Stabilize",
			purpose,
			work: (control) => {
				controls.push(control);
				return new Promise<string>((done) => ends.push(done));
			},
		});
	const first = start("stabilize clip_1");
	const other = start("stabilize clip_2");
	const newer = start("stabilize clip_1");
	expect(controls.map(({ signal }) => signal.aborted)).toEqual([
		true,
		false,
		false,
	]);
	controls[1]?.onProgress(0.5);
	const shown = () =>
		jobs.running.value.map(({ purpose, progress }) => [
			purpose,
			progress.value,
		]);
	expect(shown()).toEqual([
		["stabilize clip_2", 0.5],
		["stabilize clip_1", 0],
	]);
	for (const [index, end] of ends.entries()) end(`${index}`);
	expect(await Promise.all([first, other, newer])).toEqual([
		undefined,
		"1",
		"2",
	]);
	expect(shown()).toEqual([]);

	const broken = jobs.run({
		title: "",
		purpose: "",
		work: () => Promise.reject(new Error("no room")),
	});
	await expect(broken).rejects.toThrow("no room");
	expect(shown()).toEqual([]);
});

test("whoever waits for a tool's work goes on as soon as it is cancelled", async () => {
	const jobs = new EditorJobs();
	const neverEnds = () =>
		jobs.workForTool("Looking for text", () => new Promise<string>(() => {}));
	const other = jobs.run({
		title: "",
		purpose: "stabilize clip_1",
		work: () => Promise.resolve("steady"),
	});
	const cancelled = neverEnds();
	jobs.running.value.at(-1)?.cancel();
	expect(await cancelled).toBeUndefined();
	const closed = neverEnds();
	jobs.endToolWork();
	expect(await closed).toBeUndefined();
	expect(await other).toBe("steady");
});
