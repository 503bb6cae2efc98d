/*
 * Draws clips in a chosen style as a new version, and keeps beside it what it was drawn from, so
 * that a later style starts from the plain film and not from a drawing.
 */
import { catalogId } from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { restyleMedia } from "../../../../media/style/restyleMedia.ts";
import { loadSteadying } from "../../../../project/clips/steadyingFile.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { turnsToUpright } from "../../timeline/canvas/clipStanding.ts";
import type { PendingJob } from "../pendingJobs.ts";
import { makeVersion } from "./makeVersion.ts";
import { keepPlainMedia, plainMediaOf } from "./plainMedia.ts";

/** Draws a clip in a style, beside the editing; one that is drawn already, from what it was before. */
export async function restyleClip(
	session: EditorSession,
	{ clipIds, again }: Omit<PendingJob, "tool">,
): Promise<void> {
	const style = again?.style;
	if (!style) return;
	const lastAiEditPrompt = style.prompt;
	await makeVersion(session, {
		clipIds,
		again,
		tool: "aiEditCommon",
		title: appStrings.styles,
		isPart: true,
		alongWith: (item) => ({
			...item,
			lastAiEditPrompt,
			lastAiEditModel: undefined,
		}),
		make: async ({ from, to, item, part }, { signal, onProgress }) => {
			const plain = await plainMediaOf(session, item, part);
			const source = plain?.path ?? from;
			// A drawn photo has a plain file but no part, so this asks for `plain` itself: falling
			// back to `part` would be wrong there.
			const shown = plain ? plain.part : part;
			await restyleMedia({
				from: source,
				to,
				style: style.path,
				part: shown,
				steadying: await loadSteadying(source),
				turns: turnsToUpright(item),
				signal,
				onProgress,
			});
			// The part is counted in the plain film, so its start stays right however often the
			// clip is restyled.
			await keepPlainMedia(source, to, catalogId(style.path), shown);
		},
	});
}
