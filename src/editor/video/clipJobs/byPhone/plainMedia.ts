import type { FilmPart } from "../../../../jobs/appJob.ts";
import { writeLocalFile } from "../../../../platform/files/localFiles.ts";
import { readStored } from "../../../../platform/files/readStored.ts";
import { clipVersionFolder } from "../../../../project/clips/clipFiles.ts";
import {
	changeItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { asMap, required } from "../../../../project/storedFields.ts";
import {
	isPicture,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import {
	copyMedia,
	plainFolderIn,
	stylePathIn,
} from "../../media/clipFolders.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { adoptVersion } from "../../timeline/edits/adoptVersion.ts";
import { measureMade } from "../measureMade.ts";

interface DrawnMedia {
	/** The id of its style in the catalog. */
	style: string;
	/** Where in the plain film it begins. */
	fromSec: number;
	/** What it was drawn from: its file beside it. */
	plain: string;
}

const folderOf = (path: string) => path.slice(0, path.lastIndexOf("/") + 1);

/** Keeps beside a drawn film or photo what it was drawn from; both share the bytes. */
export async function keepPlainMedia(
	from: string,
	to: string,
	style: string,
	part?: FilmPart,
): Promise<void> {
	const folder = folderOf(to);
	const name = from.slice(folderOf(from).length);
	await copyMedia(from, plainFolderIn(folder) + name);
	const drawn: DrawnMedia = { style, fromSec: part?.[0] ?? 0, plain: name };
	await writeLocalFile(stylePathIn(folder), JSON.stringify(drawn));
}

/** How a clip is drawn; nothing for those that are as they were filmed, or of which nobody knows. */
export async function drawnMediaOf(
	{ projectFolder }: EditorSession,
	clip: TimelineItem,
): Promise<DrawnMedia | undefined> {
	const path = new ItemFiles(projectFolder).mediaPath(clip);
	return readStored(stylePathIn(folderOf(path)), (stored) => ({
		style: required(asMap(stored), "style", "text"),
		fromSec: required(asMap(stored), "fromSec", "number"),
		plain: required(asMap(stored), "plain", "text"),
	}));
}

/** What a drawn clip was drawn from, and what it shows of that; nothing for all others. */
export async function plainMediaOf(
	session: EditorSession,
	clip: TimelineItem,
	shown: FilmPart = [0, clip.contentDurationSec],
): Promise<{ path: string; part?: FilmPart } | undefined> {
	const drawn = await drawnMediaOf(session, clip);
	if (!drawn) return undefined;
	const { plain, fromSec } = drawn;
	const path = new ItemFiles(session.projectFolder).mediaPath(clip);
	return {
		path: plainFolderIn(folderOf(path)) + plain,
		part: isPicture(clip)
			? undefined
			: [fromSec + shown[0], fromSec + shown[1]],
	};
}

/** Gives what shows a drawn clip as it was before, at the same moments. */
export async function plainAgain(
	session: EditorSession,
	clip: TimelineItem,
	{ plain, fromSec }: DrawnMedia,
): Promise<(project: ProjectState) => ProjectState> {
	const { projectFolder, engine } = session;
	const { clipId } = clip;
	const drawn = folderOf(new ItemFiles(projectFolder).mediaPath(clip));
	const version = session.takeVersion(clipId);
	const folder = clipVersionFolder(clipId, version, projectFolder);
	const path = folder + plain;
	await copyMedia(plainFolderIn(drawn) + plain, path);
	const info = await measureMade(folder, path, engine);
	// It may begin before the drawn one, and end after it.
	const part: FilmPart = [-fromSec, info.durationSec - fromSec];
	return (project) =>
		changeItem(
			adoptVersion(project, { clipId, version, path, info, part }),
			clipId,
			(item) => ({ ...item, lastAiEditPrompt: undefined }),
		);
}
