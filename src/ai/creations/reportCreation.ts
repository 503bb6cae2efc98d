import { version } from "../../../package.json";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { CloudOfflineError } from "../../backend/storage/cloudStorage.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logInfo } from "../../platform/log/appLog.ts";

/** Tells the operator that something is wrong with what a tool has made. */
export async function reportCreation(path: string): Promise<void> {
	if (!navigator.onLine) throw new CloudOfflineError();
	await callCloudFunction("report_create", {
		image_path: path,
		app_version: version,
	});
	logInfo("Image reported");
	logAnalyticsEvent("report_bug_submit");
}
