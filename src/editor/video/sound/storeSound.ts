import { appStrings } from "../../../l10n/appStrings.ts";
import { extractAudio } from "../../../media/ffmpeg/audioJobs.ts";
import { whenFfmpegIsThere } from "../../../media/ffmpeg/whenFfmpegIsThere.ts";
import {
	deleteLocalFile,
	localBase,
} from "../../../platform/files/localFiles.ts";
import { logWarning } from "../../../platform/log/appLog.ts";
import type { OpenProject } from "../film/openProject.ts";
import { nameOf, storePicked } from "../media/clipMedia.ts";
import { PickedClipError } from "../media/pickedClipError.ts";

/** Where a project keeps sounds of the user's own. */
export const soundFolder = (projectFolder: string) =>
	`${projectFolder}proc/audio/`;

/**
 * Keeps a picked sound in the project and gives its path. What this device can't play as
 * it is, such as WMA, is converted.
 */
export async function storeSound(
	{ engine, projectFolder }: OpenProject,
	picked: File,
	signal?: AbortSignal,
): Promise<string> {
	const name = nameOf(picked);
	const extension = name.slice(name.lastIndexOf(".") + 1).toLowerCase();
	const place = `${soundFolder(projectFolder)}upload_${Date.now()}`;
	const path = `${place}.${extension}`;
	await storePicked(picked, path);
	const problem = await engine.compositorProbe(localBase + path).then(
		({ hasAudio }) => (hasAudio ? undefined : "silent"),
		(error) => {
			logWarning(`${name} is not played as it is`, error);
			return "unplayable";
		},
	);
	if (!problem) return path;
	const converted = `${place}_converted.m4a`;
	const isConverted =
		problem === "unplayable" &&
		(await extractAudio({
			input: localBase + path,
			output: localBase + converted,
			signal,
		}));
	await deleteLocalFile(path);
	if (isConverted) return converted;
	throw new PickedClipError(
		problem === "silent"
			? appStrings.pickedFileNoSound
			: appStrings.pickedSoundUnreadable,
	);
}

/** Takes the sound out of a picked video and gives its path; none when it was cancelled. */
export async function extractSound(
	{ engine, projectFolder }: OpenProject,
	video: File,
	{
		signal,
		onProgress,
	}: { signal: AbortSignal; onProgress: (done: number) => void },
): Promise<string | undefined> {
	const place = `${soundFolder(projectFolder)}extracted_${Date.now()}`;
	const source = `${place}.source`;
	await storePicked(video, source);
	try {
		const { hasAudio } = await engine.compositorProbe(localBase + source);
		if (!hasAudio) throw new PickedClipError(appStrings.pickedFileNoSound);
		const path = `${place}.mp3`;
		const [input, output] = [source, path].map((file) => localBase + file) as [
			string,
			string,
		];
		await whenFfmpegIsThere(signal);
		if (await extractAudio({ input, output, signal, onProgress })) return path;
		if (signal.aborted) return undefined;
		throw new PickedClipError(appStrings.pickedSoundUnreadable);
	} finally {
		await deleteLocalFile(source);
	}
}
