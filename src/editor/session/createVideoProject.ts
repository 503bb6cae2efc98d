import { deleteLocalFile } from "../../platform/files/localFiles.ts";
import { clipVersionFolder } from "../../project/clips/clipFiles.ts";
import {
	createProjectFolder,
	deleteProjectFolder,
	extensionOf,
} from "../../project/folders/projectFolders.ts";
import { ProjectStateManager } from "../../project/history/projectStateManager.ts";
import { snapshotProjectDocument } from "../../project/projectDocument.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { withMainTrack } from "../timeline/mainTrack.ts";
import { withNewClipFolder } from "./clipFolders.ts";
import {
	type MediaProbe,
	nameOf,
	type PickedMedia,
	prepareClipMedia,
	storePicked,
} from "./clipMedia.ts";
import { firstProjectState } from "./firstProjectState.ts";
import { mainClipLabel, newMainClip } from "./mainClip.ts";
import { PickedClipError } from "./pickedClipError.ts";

/** Large photos take much memory while they are read. */
const atOnce = 4;

interface Listeners {
	/** How much of the media is ready, from 0 to 1. */
	onProgress?: (fraction: number) => void;
	/** A file that can't be used was left out. When none can be, the whole fails. */
	onLeftOut?: (error: PickedClipError) => void;
}

/** Makes a new project from picked videos and photos, in their order, and gives its folder. */
export async function createVideoProject(
	picked: PickedMedia | readonly PickedMedia[],
	engine: MediaProbe,
	{ onProgress, onLeftOut }: Listeners = {},
): Promise<string> {
	const all: readonly PickedMedia[] = Array.isArray(picked) ? picked : [picked];
	const folder = await createProjectFolder({ feature: "videoEdit" });
	let ready = 0;
	const store = async (clipId: string, media: PickedMedia) => {
		const stored = await withNewClipFolder(folder, clipId, () =>
			prepareClipMedia(clipVersionFolder(clipId, 0, folder), media, engine),
		);
		onProgress?.(++ready / all.length);
		return newMainClip(clipId, mainClipLabel(clipId), stored);
	};
	const leaveOut = (error: unknown) => {
		if (!(error instanceof PickedClipError)) throw error;
		onLeftOut?.(error);
	};

	try {
		const rest = await storeFirst(folder, all, store, leaveOut);
		const further: TimelineItem[] = [];
		for (let at = 0; at < rest.length; at += atOnce) {
			const stored = rest
				.slice(at, at + atOnce)
				.map((media, index) =>
					store(`clip_${1 + at + index}`, media).catch(leaveOut),
				);
			further.push(...(await Promise.all(stored)).filter((clip) => !!clip));
		}
		if (further.length) await placeAfterFirst(folder, further, engine);
		return folder;
	} catch (error) {
		await deleteProjectFolder(folder);
		throw error;
	}
}

/** Without a history, a project opens with its first clip alone. */
async function placeAfterFirst(
	folder: string,
	clips: readonly TimelineItem[],
	engine: MediaProbe,
): Promise<void> {
	const first = await firstProjectState(folder, engine);
	const project = withMainTrack(first, [...first.videoClips, ...clips]);
	const history = new ProjectStateManager(folder);
	history.pushProjectSnapshot(snapshotProjectDocument(project));
	await history.close();
}

/**
 * The first file that can be used is the project's source and its first clip, which
 * share the bytes. Gives the files after it.
 */
async function storeFirst(
	folder: string,
	[media, ...rest]: readonly PickedMedia[],
	store: (clipId: string, media: PickedMedia) => Promise<unknown>,
	leaveOut: (error: unknown) => void,
): Promise<readonly PickedMedia[]> {
	if (media === undefined) throw new Error("A project needs media");
	const source = `${folder}source${extensionOf(nameOf(media))}`;
	await storePicked(media, source);
	try {
		await store("clip_0", source);
		return rest;
	} catch (error) {
		if (!rest.length) throw error;
		leaveOut(error);
		await deleteLocalFile(source);
		return storeFirst(folder, rest, store, leaveOut);
	}
}
