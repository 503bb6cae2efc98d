import type { Steadying } from "../../../engine/steady/steadyViews.ts";
import {
	localFileExists,
	openLocalFile,
} from "../../platform/files/localFiles.ts";

/** What is shown of a shaky video so that it stands still lies beside it. */
export function steadyingPathOf(videoPath: string): string {
	return videoPath.replace(/[^/]*$/, "steady.json");
}

/** None for videos that are shown as they were filmed. */
export async function loadSteadying(
	videoPath: string,
): Promise<Steadying | undefined> {
	const path = steadyingPathOf(videoPath);
	if (!localFileExists(path)) return undefined;
	return JSON.parse(await (await openLocalFile(path)).text());
}
