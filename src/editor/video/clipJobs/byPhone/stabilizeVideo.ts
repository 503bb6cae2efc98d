import type { Steadying } from "../../../../../engine/steady/steadyViews.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import {
	copyLocalFile,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";
import {
	loadSteadying,
	steadyingPathOf,
} from "../../../../project/clips/steadyingFile.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import type { PendingJob } from "../pendingJobs.ts";
import { findCameraPath } from "./cameraPath.ts";
import { makeVersion } from "./makeVersion.ts";

export const usualStrength = 50;

/**
 * Lets a shaky clip move calmly. Its pictures stay as they were filmed: beside them lies
 * what is to be shown of each.
 */
export const stabilizeVideo = (
	session: EditorSession,
	{ clipIds, again }: Omit<PendingJob, "tool">,
): Promise<unknown> =>
	makeVersion(session, {
		clipIds,
		again,
		tool: "stabilize",
		title: appStrings.stabilize,
		keepsPictures: true,
		make: async ({ from, to, item }, control) => {
			// One that is steady already only moves with another strength.
			const path =
				(await loadSteadying(from)) ??
				(await findCameraPath(from, item.contentDurationSec, control));
			const strength = again?.strength ?? usualStrength;
			const steadying: Steadying = { ...path, strength };
			const text = JSON.stringify(steadying, shorter);
			await writeLocalFile(steadyingPathOf(to), text);
			await copyLocalFile(from, to);
		},
	});

/** Nobody sees a thousandth of a pixel. */
const shorter = (_: string, value: unknown) =>
	typeof value === "number" ? Number(value.toFixed(6)) : value;
