import { filmAsEdited } from "../../../../engine/media/edits/filmAsEdited.ts";
import { askBeforeUnload } from "../../../platform/askBeforeUnload.ts";
import { importLocalFile } from "../../../platform/files/localFiles.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";

/**
 * Whether picked media finds no room on the device: tell the user, for it is gone when the
 * page is closed. Its copy goes on when there is room.
 */
export const mediaNeedsRoom = new ValueNotifier(false);

const running = new Set<symbol>();
const withoutRoom = new Set<symbol>();
let stopAsking = () => {};

/**
 * Puts what the user picked under a path, without what they had cut away. It can be edited
 * while it is being copied.
 */
export async function importMedia(path: string, file: File): Promise<void> {
	const copy = Symbol(path);
	const onNoRoom = () => {
		withoutRoom.add(copy);
		mediaNeedsRoom.value = true;
	};
	const { stored } = await importLocalFile(path, await asEdited(file), {
		onNoRoom,
	});
	if (!running.size) stopAsking = askBeforeUnload();
	running.add(copy);
	stored
		// The editor shows which files are missing.
		.catch((error) => logError("Picked media could not be read", error))
		.finally(() => {
			running.delete(copy);
			withoutRoom.delete(copy);
			mediaNeedsRoom.value = withoutRoom.size > 0;
			if (!running.size) stopAsking();
		});
}

async function asEdited(file: File): Promise<File> {
	// What can't be read is told once it has its place.
	const film = await filmAsEdited(file).catch(() => file);
	if (film === file) return file;
	const { name, type, lastModified } = file;
	return new File([film], name, { type, lastModified });
}
