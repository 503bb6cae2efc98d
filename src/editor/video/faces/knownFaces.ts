import type {
	FollowedFaces,
	Span,
} from "../../../../engine/models/filmFaces/faceTrails.ts";
import type { FaceBlur } from "../../../../engine/protocol/faceBlur.ts";
import {
	deleteLocalFile,
	localContentOf,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { listLocalFiles } from "../../../platform/files/localFolders.ts";
import { readStored } from "../../../platform/files/readStored.ts";
import { clipsFolder } from "../../../project/clips/clipFiles.ts";
import {
	type FaceBlurConfig,
	faceBlurConfigOf,
} from "../../../project/clips/faceBlurConfig.ts";
import { isPicture, type TimelineItem } from "../../../project/timelineItem.ts";
import type { Reframing } from "../timeline/canvas/reframed.ts";
import { turnsForFaces } from "../timeline/goesAlong/hiddenFaces.ts";
import { faceBlurOf, pointingWithin } from "./faceChoice.ts";
import { facesFolder } from "./facesFolder.ts";
import { followedFacesOf } from "./followedFacesOf.ts";
import { reframedFaces } from "./movedFaces.ts";

const nothing: FollowedFaces = { spans: [], trails: [] };

/** What is known of the faces of films, by `facesKey`. */
const known = new Map<string, FollowedFaces>();

/** Names the bytes of a film; nothing when there is none. */
export const contentOf = (path: string) => localContentOf(path) ?? "";

/**
 * Names what is known of a clip's faces: by the bytes of its film, which copies and pieces share,
 * and by how it was turned for whoever looked for them.
 */
export const facesKey = (item: TimelineItem, path: string): string =>
	turnedKey(contentOf(path), turnsForFaces(item));

const turnedKey = (content: string, turns: number) =>
	content && turns ? `${content}_${turns}` : content;

/** All that may be known of a film. */
const keysOf = (path: string) =>
	[0, 1, 2, 3].map((turns) => turnedKey(contentOf(path), turns));

export const followedFaces = (content: string): FollowedFaces =>
	known.get(content) ?? nothing;

export function noteFaces(content: string, faces: FollowedFaces): void {
	known.set(content, faces);
}

/** What was worked out last for each choice: the engine is told of news only. */
const blurs = new WeakMap<
	FaceBlurConfig,
	{ faces: FollowedFaces; blur: FaceBlur }
>();

/** What the engine blurs in a clip, on the main track or over it. */
export function faceBlurIn(
	item: TimelineItem,
	path: string,
): FaceBlur | undefined {
	const config = faceBlurConfigOf(item);
	if (!config || isPicture(item)) return config;
	const faces = followedFaces(facesKey(item, path));
	const last = blurs.get(config);
	if (last?.faces === faces) return last.blur;
	const blur = faceBlurOf(config, faces);
	blurs.set(config, { faces, blur });
	return blur;
}

const facesPath = (projectFolder: string, content: string) =>
	`${facesFolder(projectFolder)}${content}.json`;

/** Reads what was found out about a clip's faces when its project was open before. */
export async function loadFaces(
	item: TimelineItem,
	path: string,
	projectFolder: string,
): Promise<void> {
	if (item.faceBlurConfig) await readFaces(facesKey(item, path), projectFolder);
}

async function readFaces(content: string, folder: string): Promise<void> {
	if (known.has(content)) return;
	const faces = await readStored(facesPath(folder, content), followedFacesOf);
	if (faces) known.set(content, faces);
}

/**
 * Points at the people who are known in a film where a part of it shows them, also while its
 * project is closed.
 */
export async function pointingInPart(
	projectFolder: string,
	path: string,
	item: TimelineItem,
	part: Span | undefined,
): Promise<ReturnType<typeof pointingWithin> | undefined> {
	const key = facesKey(item, path);
	await readFaces(key, projectFolder);
	return part && pointingWithin(followedFaces(key), part);
}

/**
 * Whoever is known in a film is known in another version of it, at the same places: drawn in a
 * style, nobody might find them any more.
 */
export async function inheritFaces(
	projectFolder: string,
	from: string,
	{ path, part, ...reframing }: Reframing & { path: string; part?: Span },
): Promise<void> {
	if (contentOf(from) === contentOf(path)) return;
	const keys = keysOf(path);
	for (const [turns, key] of keysOf(from).entries()) {
		const now = keys[turns] as string;
		await readFaces(key, projectFolder);
		const faces = followedFaces(key);
		if (!faces.spans.length) continue;
		noteFaces(now, reframedFaces(faces, reframing, part));
		await storeFaces(now, projectFolder);
	}
}

export async function storeFaces(
	content: string,
	projectFolder: string,
): Promise<void> {
	await writeLocalFile(
		facesPath(projectFolder, content),
		JSON.stringify(followedFaces(content)),
	);
}

/** Deletes what is known of films that the project has no more. */
export async function deleteUnusedFaces(projectFolder: string): Promise<void> {
	const films = new Set(
		listLocalFiles(clipsFolder(projectFolder)).flatMap((path) =>
			keysOf(path).map((key) => facesPath(projectFolder, key)),
		),
	);
	for (const path of listLocalFiles(facesFolder(projectFolder)))
		if (!films.has(path)) await deleteLocalFile(path);
}
