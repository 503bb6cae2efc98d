/*
 * Checks that a clip exists, is not already being captioned and has sound, then starts the job
 * with the part of its film that is in use.
 */
import { startJob } from "../../../../jobs/startJob.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { isAtServer } from "../isAtServer.ts";
import { sentPart } from "./sentPart.ts";

const route = "/video/captions";

/** Has the server write down what is said in a clip; its words come as captions of a style. */
export async function startCaptions(
	{ project, projectFolder, engine }: EditorSession,
	clipId: string,
	{
		style,
		font,
		seenPrice,
	}: { style: string; font?: string; seenPrice?: number },
): Promise<void> {
	const clip = findItem(project.value, clipId)?.item;
	if (!clip) return;
	if (isAtServer(projectFolder, clipId, "captions"))
		throw new UserMessageError(appStrings.clipIsWorkedOn);
	const path = new ItemFiles(projectFolder).mediaPath(clip);
	const { hasAudio } = await engine.compositorProbe(path);
	if (!hasAudio) throw new UserMessageError(appStrings.clipHasNoSound);
	// Without a range this is what the clip shows: one trimmed to seconds 2 to 7 of its film
	// counts as 5 seconds.
	const { part, seconds } = sentPart(clip, route);
	// Style and font travel with the owner, because `placeCaptions` reads them from there once the
	// words have come.
	await startJob({
		feature: "captions",
		route,
		files: { sound: { path, part } },
		options: {},
		seconds,
		seenPrice,
		owner: { kind: "captions", projectFolder, clipIds: [clipId], style, font },
	});
}
