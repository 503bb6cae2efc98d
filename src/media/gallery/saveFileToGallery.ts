import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { fillFile } from "../../platform/files/fillFile.ts";
import { isOnHomeScreen } from "../../platform/homeScreen.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { userPreferences } from "../../platform/preferences/stores.ts";
import type { OutgoingFile } from "../outgoing/outgoingFile.ts";
import { hasFreshTap } from "./freshTap.ts";

/**
 * "downloaded" when the browser saves it by itself and can't say how that ended, "shared" when
 * the user has seen where it went.
 */
type SaveOutcome = "saved" | "downloaded" | "shared" | "cancelled";

interface SavePicker {
	showSaveFilePicker?: (options: {
		suggestedName: string;
	}) => Promise<FileSystemFileHandle & { remove?: () => Promise<void> }>;
}

/** Nobody sees a window, and closes it, in less. */
const quickestAnswerMs = 250;

/** Gives the user a file of their own: where they choose, or in their downloads. */
export async function saveFileToGallery(
	file: OutgoingFile,
	onProgress: (fraction: number) => void,
): Promise<SaveOutcome> {
	const type = file.type.startsWith("video/") ? "video" : "image";
	logAnalyticsEvent("media_file_save", { type, source: "gallery" });
	const outcome = await save(file, onProgress);
	if (outcome !== "cancelled")
		// The user has their file, also where the app finds no room to count it.
		userPreferences
			.incrementCounter("saveCount")
			.catch((error) => logWarning("A saved file is not counted", error));
	return outcome;
}

async function save(
	file: OutgoingFile,
	onProgress: (fraction: number) => void,
): Promise<SaveOutcome> {
	// There, a download opens over the app with no way back.
	if (isOnHomeScreen()) return share(file);
	const picker = window as SavePicker;
	if (!picker.showSaveFilePicker) return download(file);
	const asked = performance.now();
	let target: Awaited<ReturnType<typeof picker.showSaveFilePicker>>;
	try {
		target = await picker.showSaveFilePicker({ suggestedName: file.name });
	} catch (error) {
		const isAnswer = performance.now() - asked > quickestAnswerMs;
		if ((error as Error).name === "AbortError" && isAnswer) return "cancelled";
		// Not allowed here, or not any more since the tap; or the browser has no window to ask in.
		return download(file);
	}
	try {
		await fillFile(await target.createWritable(), file, (written) =>
			onProgress(written / file.size),
		);
		return "saved";
	} catch (error) {
		// The picker has made an empty file, unless the user chose one to replace.
		const isEmpty = (await target.getFile().catch(() => undefined))?.size === 0;
		if (isEmpty) await target.remove?.().catch(() => {});
		throw error;
	}
}

/** The share sheet of iPhones offers "Save Video" and "Save Image". */
async function share(file: OutgoingFile): Promise<SaveOutcome> {
	if (!(await hasFreshTap(file, appStrings.save))) return "cancelled";
	try {
		await navigator.share({ files: [file] });
		return "shared";
	} catch (error) {
		if ((error as Error).name === "AbortError") return "cancelled";
		throw error;
	}
}

function download(file: OutgoingFile): SaveOutcome {
	const link = document.createElement("a");
	link.href = URL.createObjectURL(file);
	link.download = file.name;
	link.click();
	// Some browsers ask the user first, and read the file only then.
	setTimeout(() => URL.revokeObjectURL(link.href), 10 * 60_000);
	return "downloaded";
}
