import type { ExportError } from "../../../../engine/export/exportError.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { isDiskFull } from "../../../platform/files/fileErrors.ts";
import {
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { formatMinutesSeconds } from "../../../ui/formatMinutesSeconds.ts";
import { plainName } from "../tools/plainName.ts";

/** What the film could not be saved for, where a single item is to blame. */
export function itemToBlame(
	error: unknown,
	film: ProjectState,
): TimelineItem | undefined {
	const { itemId = "" } = error as Partial<ExportError>;
	return findItem(film, itemId)?.item;
}

/** Why there is no film, and what to do about it. */
export function exportFailureText(error: unknown, film: ProjectState): string {
	// There may not even be room to begin its file.
	if (isDiskFull(error)) return appStrings.exportStorageFull;
	const item = itemToBlame(error, film);
	const name =
		item &&
		`“${plainName(item) ?? item.label}” (${formatMinutesSeconds(item.startSec)})`;
	switch ((error as Partial<ExportError>).problem) {
		case "storageFull":
			return appStrings.exportStorageFull;
		case "unsupported":
			return appStrings.exportUnsupported;
		case "unreadableLook":
			return appStrings.exportUnreadableLook;
		case "unknownFaces":
			return appStrings.exportUnknownFaces;
		case "plainVoice":
			return name
				? appStrings.exportPlainVoice({ name })
				: appStrings.exportFailed;
		case "unreadableMedia":
			return name
				? appStrings.exportUnreadableItem({ name })
				: appStrings.exportUnreadableMedia;
		default:
			return appStrings.exportFailed;
	}
}
