import type { ExportProblem } from "../../../../engine/export/exportError.ts";
import { appStrings } from "../../../l10n/appStrings.ts";

/** Why there is no film, and what to do about it. */
export function exportFailureText(error: unknown): string {
	const problem = (error as { problem?: ExportProblem }).problem;
	switch (problem) {
		case "storageFull":
			return appStrings.exportStorageFull;
		case "unsupported":
			return appStrings.exportUnsupported;
		case "unreadableLook":
			return appStrings.exportUnreadableLook;
		case "unknownFaces":
			return appStrings.exportUnknownFaces;
		case "unreadableMedia":
			return appStrings.exportUnreadableMedia;
		default:
			return appStrings.exportFailed;
	}
}
