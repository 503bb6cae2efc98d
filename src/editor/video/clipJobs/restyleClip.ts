/*
 * Redraws a clip's media in the style that a pending job carries, as a new version that
 * makeVersion puts in place. The styled media is written first; then both paths go to
 * keepPlainMedia under the style's catalog id.
 */
import { catalogId } from "../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { restyleMedia } from "../../../media/style/restyleMedia.ts";
import { loadSteadying } from "../../../project/clips/steadyingFile.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { makeVersion } from "./makeVersion.ts";
import type { PendingJob } from "./pendingJobs.ts";
import { keepPlainMedia } from "./plainMedia.ts";

/** Draws a clip in a style, beside the editing. */
export async function restyleClip(
	session: EditorSession,
	{ clipIds, again }: Omit<PendingJob, "tool">,
): Promise<void> {
	const style = again?.style;
	// A job that carries no style ends here quietly, before makeVersion is called.
	if (!style) return;
	const lastAiEditPrompt = style.prompt;
	await makeVersion(session, {
		clipIds,
		again,
		tool: "aiEditCommon",
		title: appStrings.styles,
		isPart: true,
		// The item gets the style's prompt, and a lastAiEditModel it had is cleared.
		alongWith: (item) => ({
			...item,
			lastAiEditPrompt,
			lastAiEditModel: undefined,
		}),
		make: async ({ from, to, part }, { signal, onProgress }) => {
			await restyleMedia({
				from,
				to,
				style: style.path,
				part,
				steadying: await loadSteadying(from),
				signal,
				onProgress,
			});
			await keepPlainMedia(from, to, catalogId(style.path), part);
		},
	});
}
