import { appStrings } from "../../../l10n/appStrings.ts";
import { whenFfmpegIsThere } from "../../../media/ffmpeg/whenFfmpegIsThere.ts";
import { DiskFullError } from "../../../platform/files/fileErrors.ts";
import {
	copyLocalFile,
	deleteLocalFile,
} from "../../../platform/files/localFiles.ts";
import { logWarning } from "../../../platform/log/appLog.ts";
import { JobCancelledError } from "../../../ui/process/uiErrors.ts";
import { conversions } from "../../jobs/conversions.ts";

const otherVideos =
	/\.(avi|wmv|asf|flv|f4v|mpe?g|m2v|vob|(m2?)?ts|mxf|rm|rmvb|ogv|divx|dv|mov|qt|mkv|mp4|m4v|3gp|3g2|webm)$/i;

/** Whether a file promises a video, so that it is worth fetching FFmpeg to look into it. */
export function mayBeVideo(picked: File | string): boolean {
	if (typeof picked === "string") return otherVideos.test(picked);
	const isNamedSo =
		picked.type.startsWith("video/") || otherVideos.test(picked.name);
	return isNamedSo && picked.size > 0;
}

/** Puts a video that plays here in the place of a stored one that doesn't. */
export async function convertPicked(
	path: string,
	/** Why it can't be used as it is, for when FFmpeg can't read it either. */
	reason: unknown,
): Promise<void> {
	const isDone = await convert(path, false);
	if (isDone === undefined) throw new JobCancelledError();
	if (!isDone) throw reason;
}

/**
 * The same for a stored video of which only the sound doesn't play. False when it stays as it
 * is, also because the user didn't want to wait.
 */
export const convertSound = async (path: string): Promise<boolean> =>
	(await convert(path, true)) === true;

/** Undefined when the user has cancelled it. */
async function convert(
	path: string,
	keepsPictures: boolean,
): Promise<boolean | undefined> {
	const converted = `${path}.converted.mp4`;
	const isDone = await conversions
		.run({
			title: appStrings.converting,
			purpose: path,
			work: async (control) => {
				await whenFfmpegIsThere(control.signal);
				const { convertVideo } = await import(
					"../../../media/ffmpeg/convertVideo.ts"
				);
				return convertVideo(path, converted, { ...control, keepsPictures });
			},
		})
		.catch((error) => {
			if (error instanceof DiskFullError) throw error;
			// The device lacks the memory for it.
			logWarning("A picked video could not be converted", error);
			return false;
		});
	if (!isDone) return isDone;
	await copyLocalFile(converted, path);
	await deleteLocalFile(converted);
	return true;
}
