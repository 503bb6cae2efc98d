import { useState } from "react";
import { version } from "../../package.json";
import { longestLog, longestMessage } from "../../protocol/reports.ts";
import { callCloudFunction } from "../backend/callCloudFunction.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { openLocalFile } from "../platform/files/localFiles.ts";
import { logInfo, logWarning } from "../platform/log/appLog.ts";
import { debugLogFilePath, flushLogFile } from "../platform/log/logFile.ts";
import { ListRow } from "../ui/components/ListRow.tsx";
import { Switch } from "../ui/components/Switch.tsx";
import { TextField } from "../ui/components/TextField.tsx";
import { showAppDialog } from "../ui/overlay/dialogs.ts";
import { showSuccessToast } from "../ui/overlay/toasts.ts";
import {
	type FeedbackDraft,
	forgetDraft,
	keepDraft,
	keptDraft,
} from "./feedbackDraft.ts";
import { WriteDialog } from "./WriteDialog.tsx";

interface FeedbackProps {
	title?: string;
	/** What the makers read above the user's words. */
	opening?: string;
}

/** Lets the user write to the makers of the app. */
export async function showFeedbackDialog(
	props: FeedbackProps = {},
): Promise<void> {
	const isSent = await showAppDialog<boolean>(<Feedback {...props} />);
	if (isSent) void showSuccessToast(appStrings.feedbackReceived);
}

function Feedback({
	title = appStrings.feedback,
	opening = "",
}: FeedbackProps) {
	const [draft, setDraft] = useState(keptDraft);
	const [withLog, setWithLog] = useState(false);
	const { id, message, email } = draft;
	const change = (changes: Partial<FeedbackDraft>) => {
		// Other words are another message, should these have arrived unnoticed.
		const changed = { ...draft, ...changes, id: crypto.randomUUID() };
		setDraft(changed);
		keepDraft(changed).catch((error) =>
			logWarning("Feedback can't be kept", error),
		);
	};
	const send = async () => {
		await callCloudFunction("feedback_create", {
			request_id: id,
			message: opening + message,
			email: email.trim() || null,
			log: withLog
				? await newestLog().catch((error) => {
						logWarning("Feedback goes without the log", error);
						return null;
					})
				: null,
			app_version: version,
		});
		await forgetDraft();
	};
	return (
		<WriteDialog
			title={title}
			sendLabel={appStrings.send}
			isEmpty={!message.trim()}
			send={send}
		>
			<TextField
				placeholder={appStrings.yourMessage}
				value={message}
				onChange={(message) => change({ message })}
				maxLength={longestMessage - opening.length}
				rows={4}
			/>
			<TextField
				type="email"
				label={appStrings.email}
				placeholder={appStrings.emailExample}
				value={email}
				onChange={(email) => change({ email })}
				maxLength={200}
				autoComplete="email"
			/>
			<ListRow
				title={appStrings.attachLog}
				trailing={
					<Switch
						label={appStrings.attachLog}
						on={withLog}
						onChange={setWithLog}
					/>
				}
			/>
		</WriteDialog>
	);
}

async function newestLog(): Promise<string> {
	// The start, which notes it, may be too long ago to go along.
	logInfo(`Device info: ${navigator.userAgent}`);
	await flushLogFile();
	const log = await (await openLocalFile(debugLogFilePath())).text();
	return log.slice(0, longestLog).replaceAll("\0", "");
}
