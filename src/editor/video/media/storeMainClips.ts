import { clipVersionFolder } from "../../../project/clips/clipFiles.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { withNewClipFolder } from "./clipFolders.ts";
import {
	type MediaProbe,
	type PickedMedia,
	prepareClipMedia,
} from "./clipMedia.ts";
import { mainClipLabel, newMainClip } from "./mainClip.ts";
import { PickedClipError } from "./pickedClipError.ts";

/** Large photos take much memory while they are read. */
const clipsAtOnce = 4;

/** Hears of each file that can't be used; without it, the first one ends the work. */
export type LeftOut = (error: PickedClipError) => void;

interface NewClip {
	clipId: string;
	media: PickedMedia;
}

/** Stores picked media and gives the clips of the main track that show them, in order. */
export async function storeMainClips(
	projectFolder: string,
	engine: MediaProbe,
	picked: readonly NewClip[],
	onLeftOut?: LeftOut,
	onStored?: (count: number) => void,
): Promise<TimelineItem[]> {
	const store = async ({ clipId, media }: NewClip) => {
		const folder = clipVersionFolder(clipId, 0, projectFolder);
		const stored = await withNewClipFolder(projectFolder, clipId, () =>
			prepareClipMedia(folder, media, engine),
		);
		return newMainClip(clipId, mainClipLabel(clipId), stored);
	};
	const leaveOut = (error: unknown) => {
		if (!onLeftOut || !(error instanceof PickedClipError)) throw error;
		onLeftOut(error);
	};
	const clips: TimelineItem[] = [];
	for (let at = 0; at < picked.length; at += clipsAtOnce) {
		const few = picked.slice(at, at + clipsAtOnce);
		const stored = await Promise.all(
			few.map((clip) => store(clip).catch(leaveOut)),
		);
		clips.push(...stored.filter((clip) => !!clip));
		onStored?.(at + few.length);
	}
	return clips;
}
