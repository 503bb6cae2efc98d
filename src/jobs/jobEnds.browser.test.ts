import { beforeAll, expect, test } from "vitest";
import { loadPreferences } from "../platform/preferences/preferenceTable.ts";
import { jobEnds, noteEnd, noteTold } from "./jobEnds.ts";

beforeAll(loadPreferences);

test("a result is told of once, also when the app was closed before it could tell", async () => {
	const end = { jobId: "a", featureName: "enhance", path: "a.png" } as const;
	await noteEnd(end);
	// As the app has it when it starts anew.
	const address = "./jobEnds.ts?again";
	const again: typeof import("./jobEnds.ts") = await import(
		/* @vite-ignore */ address
	);
	expect(again.jobEnds.value).toEqual([end]);
	again.noteTold(end);
	expect(again.jobEnds.value).toEqual([]);
	await expect.poll(() => jobEnds.value).toEqual([]);
	noteTold(end);
	expect(jobEnds.value).toEqual([]);
});
