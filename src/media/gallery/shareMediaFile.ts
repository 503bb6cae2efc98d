import { contentTypeOf } from "../../../protocol/contentTypes.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { succeeds } from "../../ui/process/processUi.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { OutgoingFile } from "../outgoing/outgoingFile.ts";
import { hasFreshTap } from "./freshTap.ts";
import { resultsGiven } from "./resultsGiven.ts";

/** Whether this device has a share sheet that takes such a file; without one, show no share button. */
export function canShareMedia(path: string): boolean {
	const sample = new File(["-"], path.slice(path.lastIndexOf("/") + 1), {
		type: contentTypeOf(path),
	});
	return navigator.canShare?.({ files: [sample] }) ?? false;
}

/**
 * Opens the device's share sheet with a finished photo or video. Call it straight from
 * a tap. True when it was handed over.
 */
export function shareMediaFile(path: string): Promise<boolean> {
	return succeeds(async () => {
		const file = await OutgoingFile.open(path);
		if (!(await hasFreshTap(file, appStrings.share)))
			throw new DOMException("Not any more", "AbortError");
		await shareSingleFile(file);
		logAnalyticsEvent("media_file_share");
		resultsGiven.notify();
	});
}

/** Resolves when the share sheet has closed; closing it without a choice is an AbortError. */
async function shareSingleFile(file: OutgoingFile): Promise<void> {
	try {
		await navigator.share({ files: [file] });
	} catch (error) {
		if (error instanceof DOMException && error.name === "AbortError")
			throw error;
		// Chromium, for one, hands over 50 MB at most.
		logWarning(`Share of ${file.size} bytes failed`, error);
		throw new UserMessageError(appStrings.shareFailed);
	}
}
