import { deleteLocalFile } from "../../../platform/files/localFiles.ts";
import { logWarning } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import {
	changeProjectConfig,
	createProjectFolder,
	deleteProjectFolder,
	extensionOf,
	newProjectFolder,
} from "../../../project/folders/projectFolders.ts";
import { createWorkFolders } from "../../../project/folders/workFolders.ts";
import { ProjectStateManager } from "../../../project/history/projectStateManager.ts";
import { snapshotProjectDocument } from "../../../project/projectDocument.ts";
import {
	type MediaProbe,
	nameOf,
	type PickedMedia,
	storePicked,
} from "../media/clipMedia.ts";
import { PickedClipError } from "../media/pickedClipError.ts";
import { type LeftOut, storeMainClips } from "../media/storeMainClips.ts";
import { firstProjectState } from "./firstProjectState.ts";

interface Making {
	made: Promise<void>;
	/** How many of the picked files it has taken in. */
	stored: ValueNotifier<number>;
	picked: number;
}

const inMaking = new Map<string, Making>();

/** How far a project is that is still being made. */
export const projectInMaking = (
	projectFolder: string,
): Omit<Making, "made"> | undefined => inMaking.get(projectFolder);

/** Whoever opens a project waits until its media are there; fails when they can't be used. */
export async function whenProjectIsMade(projectFolder: string): Promise<void> {
	await inMaking.get(projectFolder)?.made;
}

/**
 * Makes a new project from picked videos and photos, in their order, and gives its folder.
 * Files that can't be used are left out; when none can be, this fails.
 */
export async function createVideoProject(
	picked: PickedMedia | readonly PickedMedia[],
	engine: MediaProbe,
	onLeftOut?: LeftOut,
): Promise<string> {
	const { folder, made } = beginVideoProject(picked, engine, onLeftOut);
	await made;
	return folder;
}

interface ProjectInMaking {
	folder: string;
	/** Resolves when it holds a first clip, while the others are still being stored. */
	begun: Promise<void>;
	/** Fails when no file can be used; then no folder is left. */
	made: Promise<void>;
}

/** Gives the folder at once, before anything is in it. */
export function beginVideoProject(
	picked: PickedMedia | readonly PickedMedia[],
	startingEngine: MediaProbe | Promise<MediaProbe>,
	onLeftOut?: LeftOut,
): ProjectInMaking {
	const rest = (
		Array.isArray(picked) ? [...picked] : [picked]
	) as PickedMedia[];
	if (!rest.length) throw new Error("A project needs media");
	const folder = newProjectFolder();
	const all = rest.length;
	const stored = new ValueNotifier(0);
	const onStored = (further: number) => {
		stored.value = all - rest.length + further;
	};
	const storeFirst = async () => {
		await createWorkFolders(rest);
		const picked = all > 1 ? all : undefined;
		await createProjectFolder({ feature: "videoEdit", picked }, folder);
		const engine = await startingEngine;
		await storeFirstClip(folder, rest, engine, onLeftOut);
		onStored(0);
		return engine;
	};
	const first = storeFirst();
	const made = first
		.then(async (engine) => {
			await storeFurtherClips(folder, rest, engine, onLeftOut, onStored);
			// All files are there: the film doesn't go for want of room to say so.
			if (all > 1)
				await changeProjectConfig(folder, { picked: undefined }).catch(
					(error) => logWarning("Files may be said to be missing", error),
				);
		})
		.catch(async (error) => {
			await deleteProjectFolder(folder);
			throw error;
		})
		.finally(() => inMaking.delete(folder));
	inMaking.set(folder, { made, stored, picked: all });
	made.catch(() => {});
	const begun = first.then(
		() => {},
		() => made,
	);
	begun.catch(() => {});
	return { folder, begun, made };
}

/** Takes files out of the list up to the first one that can be used. */
async function storeFirstClip(
	folder: string,
	rest: PickedMedia[],
	engine: MediaProbe,
	onLeftOut?: LeftOut,
): Promise<void> {
	for (let media = rest.shift(); media; media = rest.shift()) {
		// The project's source and its first clip share the bytes.
		const source = await storeSource(folder, media);
		try {
			await storeMainClips(folder, engine, [
				{ clipId: "clip_0", media: source },
			]);
			return;
		} catch (error) {
			if (!rest.length || !(error instanceof PickedClipError)) throw error;
			onLeftOut?.(error);
			await deleteLocalFile(source);
		}
	}
}

async function storeFurtherClips(
	folder: string,
	rest: readonly PickedMedia[],
	engine: MediaProbe,
	onLeftOut: LeftOut = () => {},
	onStored?: (count: number) => void,
): Promise<void> {
	const further = await storeMainClips(
		folder,
		engine,
		rest.map((media, at) => ({ clipId: `clip_${at + 1}`, media })),
		onLeftOut,
		onStored,
	);
	if (further.length) await beginHistory(folder, engine);
}

async function storeSource(
	folder: string,
	media: PickedMedia,
): Promise<string> {
	const source = `${folder}source${extensionOf(nameOf(media))}`;
	await storePicked(media, source);
	return source;
}

/** The clips that were picked together are where the project's undo steps begin. */
async function beginHistory(folder: string, engine: MediaProbe): Promise<void> {
	const project = await firstProjectState(folder, engine);
	const history = new ProjectStateManager(folder);
	history.pushProjectSnapshot(snapshotProjectDocument(project));
	await history.close();
}
