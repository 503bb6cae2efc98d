import { pictureFile } from "../../../../../engine/media/pictures/pictureFile.ts";
import { readUpright } from "../../../../../engine/photo/file/readPhoto.ts";
import { startVersionMaker } from "../../../../native/versionMaker.ts";
import {
	openLocalFile,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { loadSteadying } from "../../../../project/clips/steadyingFile.ts";
import type { Feature } from "../../../../project/feature.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import {
	isPicture,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import type { JobControl } from "../../../jobs/editorJobs.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { sourceSecAt } from "../../timeline/times/filmPart.ts";
import {
	makeVersion,
	type VersionJob,
	type VersionMedia,
} from "./makeVersion.ts";

interface PictureChange extends Pick<VersionJob, "alongWith"> {
	clipId: string;
	tool: Feature;
	/** What the user reads while it runs. */
	title: string;
	/** From and to, in seconds from the clip's start as it plays; absent: all of the clip. */
	range?: Range;
	/** Looks at what will be changed before the first picture comes. */
	prepare?: (
		media: VersionMedia,
		sourceRange: Range,
		control: JobControl,
	) => Promise<void>;
	/**
	 * Gets the clip's pictures one after the other, upright and at their full size, and
	 * gives back what is shown in their place. `timeSec` is the picture's in the clip's file.
	 * Once `signal` is aborted, nobody wants the answer any more.
	 */
	change: (
		picture: ImageBitmap,
		timeSec: number,
		signal: AbortSignal,
	) => Promise<ImageBitmap>;
	/** After the last picture; when it fails, the clip stays as it is. */
	check?: () => Promise<void>;
}

/** Preparing takes about so much of the time. */
const preparingShare = 0.3;

/**
 * Changes the pictures of a clip, or of a part of it, beside the editing. The clip then
 * shows them as one undo step. Photos have one picture. Tells whether there are new ones.
 */
export async function changePictures(
	session: EditorSession,
	{ clipId, tool, title, range, alongWith, ...work }: PictureChange,
): Promise<boolean> {
	const { prepare, change, check } = work;
	const clip = findItem(session.project.value, clipId)?.item;
	if (!clip) return false;
	// The clip may be cut before its turn comes.
	const sourceRange: Range = range
		? [sourceSecAt(clip, range[0]), sourceSecAt(clip, range[1])]
		: [0, Number.POSITIVE_INFINITY];
	return makeVersion(session, {
		clipIds: [clipId],
		tool,
		title,
		alongWith,
		make: async (media, control) => {
			const { signal, onProgress } = control;
			const begun = prepare ? preparingShare : 0;
			await prepare?.(media, sourceRange, {
				signal,
				onProgress: (share) => onProgress(share * begun),
			});
			if (isPicture(media.item)) {
				await changePhoto(media, (picture) => change(picture, 0, signal));
				await check?.();
				return;
			}
			const maker = startVersionMaker({
				change: (picture, timeSec) => change(picture, timeSec, signal),
			});
			signal.addEventListener("abort", () => maker.end());
			try {
				await maker.calls.changePictures(
					media.from,
					media.to,
					sourceRange,
					await loadSteadying(media.from),
					(share) => onProgress(begun + share * (1 - begun)),
				);
				await check?.();
			} finally {
				maker.end();
			}
		},
	});
}

/** One picture of a clip, upright, some seconds from its start as it plays. */
export async function clipPictureAt(
	{ engine, projectFolder }: EditorSession,
	clip: TimelineItem,
	playedSec: number,
	mostPixels?: number,
): Promise<ImageBitmap> {
	const path = new ItemFiles(projectFolder).mediaPath(clip);
	const sourceSec = isPicture(clip) ? 0 : sourceSecAt(clip, playedSec);
	return engine.pictureAt(path, sourceSec, mostPixels);
}

async function changePhoto(
	{ from, to }: VersionMedia,
	change: (picture: ImageBitmap) => Promise<ImageBitmap>,
): Promise<void> {
	const changed = await change(await readUpright(await openLocalFile(from)));
	await writeLocalFile(to, await pictureFile(changed, "image/png"));
}
