/*
 * Sends a report on one made file to a cloud function, with a small JPEG where one can be had. If
 * making the picture fails or gives nothing, the report goes without it; if the call itself fails,
 * the error reaches the caller and nothing is logged as reported.
 */
import { version } from "../../../package.json";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { CloudOfflineError } from "../../backend/storage/cloudStorage.ts";
import { lookIntoFilm } from "../../media/lookIntoFilm.ts";
import { scaledPicture } from "../../media/scaledPicture.ts";
import { mediaKindOfPath } from "../../media/view/mediaKind.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { openLocalFile } from "../../platform/files/localFiles.ts";
import { logInfo, logWarning } from "../../platform/log/appLog.ts";

const widestPixels = 320;
const mostBytes = 65_000;

/** Tells the operator that something is wrong with what a tool has made, and shows it. */
export async function reportCreation(path: string): Promise<void> {
	// Checked first, so that no picture is made in vain and the caller doesn't go on to delete the
	// file.
	if (!navigator.onLine) throw new CloudOfflineError();
	await callCloudFunction("report_create", {
		image_path: path,
		picture: await smallPicture(path).catch((error) => {
			logWarning("The report goes without a picture", error);
			return undefined;
		}),
		app_version: version,
	});
	logInfo("Image reported");
	logAnalyticsEvent("report_bug_submit");
}

/** A JPEG as base64, of a photo or of a moment in a film. */
async function smallPicture(path: string): Promise<string | undefined> {
	const picture =
		mediaKindOfPath(path) === "video"
			? (await lookIntoFilm(path))?.picture
			: await createImageBitmap(await openLocalFile(path));
	if (!picture) return undefined;
	const file = await scaledPicture(picture, widestPixels, "image/jpeg");
	// Measured before base64, which adds a third: 65,000 bytes become 86,668 characters.
	if (file.size > mostBytes) return undefined;
	const bytes = new Uint8Array(await file.arrayBuffer());
	// btoa takes only characters up to 255, hence one for each byte. Converting them singly avoids
	// a call with tens of thousands of arguments.
	return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(""));
}
