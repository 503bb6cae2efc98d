import { storedJobs } from "../../../jobs/storedJobs.ts";

const isEnding = new Set(["failed", "unwanted"]);

/** Whether the server makes another version of a clip, or of what it was cut from; or its captions. */
export const isAtServer = (
	projectFolder: string,
	clipId: string | undefined,
	kind: "clip" | "captions" = "clip",
): boolean =>
	storedJobs.value.some(
		({ owner, state }) =>
			owner?.kind === kind &&
			owner.projectFolder === projectFolder &&
			!isEnding.has(state) &&
			owner.clipIds.some((id) => id === clipId),
	);
