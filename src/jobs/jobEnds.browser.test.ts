import { beforeAll, expect, test } from "vitest";
import { loadPreferences } from "../platform/preferences/preferenceTable.ts";
import { jobEnds, noteEnd, noteTold } from "./jobEnds.ts";

beforeAll(loadPreferences);

/** Other tests have jobs of their own on the same device. */
const ours = ({ value }: typeof jobEnds) =>
	value.filter(({ jobId }) => jobId === "a");

test("a result is told of once, also when the app was closed before it could tell", async () => {
	const end = { jobId: "a", featureName: "enhance", path: "a.png" } as const;
	await noteEnd(end);
	// As the app has it when it starts anew.
	const address = "./jobEnds.ts?again";
	const again: typeof import("./jobEnds.ts") = await import(
		/* @vite-ignore */ address
	);
	expect(ours(again.jobEnds)).toEqual([end]);
	again.noteTold(end);
	expect(ours(again.jobEnds)).toEqual([]);
	await expect.poll(() => ours(jobEnds)).toEqual([]);
	noteTold(end);
	expect(ours(jobEnds)).toEqual([]);
});
