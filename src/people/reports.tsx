import { useState } from "react";
import { version } from "../../package.json";
import { longestMessage } from "../../protocol/reports.ts";
import { callCloudFunction } from "../backend/callCloudFunction.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { TextField } from "../ui/components/TextField.tsx";
import { showAppDialog } from "../ui/overlay/dialogs.ts";
import { showSuccessToast } from "../ui/overlay/toasts.ts";
import { WriteDialog } from "./WriteDialog.tsx";

type Subject = { tid: string } | { uid: string };

/** Lets the user tell the operator that a template or a profile should not be there. */
export async function reportToOperator(subject: Subject): Promise<void> {
	const isSent = await showAppDialog<boolean>(<Report subject={subject} />);
	if (isSent) void showSuccessToast(appStrings.reportThanks);
}

function Report({ subject }: { subject: Subject }) {
	const [message, setMessage] = useState("");
	const send = async () => {
		const report = { message, app_version: version };
		if ("tid" in subject)
			await callCloudFunction("template_report", { ...report, ...subject });
		else await callCloudFunction("people_report", { ...report, ...subject });
		logAnalyticsEvent("report_bug_submit");
	};
	return (
		<WriteDialog
			title={appStrings.report}
			sendLabel={appStrings.report}
			send={send}
		>
			<TextField
				placeholder={appStrings.whatIsWrong}
				value={message}
				onChange={setMessage}
				maxLength={longestMessage}
				rows={4}
			/>
		</WriteDialog>
	);
}
