/*
 * Draws the buttons for one saved item and carries out what they ask. Opening, saving and sharing
 * go straight to their helpers, and sharing is offered only where canShareMedia allows it for the
 * path. Deleting and reporting go through a question, and a toast follows only when the work was
 * done. Nothing here closes the view around the buttons: that view has to notice by itself that
 * the item is gone.
 */
import {
	askToDeleteSaved,
	openSaved,
} from "../../home/projects/projectActions.tsx";
import type { SavedItem } from "../../home/projects/savedMedia.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { deleteSaved } from "../../media/gallery/savedCard.ts";
import { saveResultToDevice } from "../../media/gallery/saveResultToDevice.ts";
import {
	canShareMedia,
	shareMediaFile,
} from "../../media/gallery/shareMediaFile.ts";
import type { IconName } from "../../ui/icons/drawings.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import { showSuccessToast } from "../../ui/overlay/toasts.ts";
import { succeeds } from "../../ui/process/processUi.ts";
import styles from "./CreationActions.module.css";
import { reportCreation } from "./reportCreation.ts";

/** What can be done with a finished film or photo. */
export function CreationActions({ item }: { item: SavedItem }) {
	const { kind, path } = item;
	return (
		<div className={styles.actions}>
			<Action
				icon="retouch"
				label={appStrings.retouch}
				onClick={() => openSaved(item)}
			/>
			<Action
				icon="download"
				label={appStrings.save}
				onClick={() => saveResultToDevice(kind, path)}
			/>
			{canShareMedia(path) && (
				<Action
					icon="share"
					label={appStrings.share}
					onClick={() => shareMediaFile(path)}
				/>
			)}
			<Action
				icon="report"
				label={appStrings.report}
				onClick={() => askToReport(path)}
			/>
			<Action
				icon="deleteItem"
				label={appStrings.deleteLabel}
				onClick={() => askToDelete(path)}
			/>
		</div>
	);
}

interface ActionProps {
	icon: IconName;
	label: string;
	onClick: () => void;
}

/**
 * The label is visible text, which also names the button for screen readers.
 */
const Action = ({ icon, label, onClick }: ActionProps) => (
	<button type="button" className={styles.action} onClick={onClick}>
		<Icon name={icon} size={24} />
		{label}
	</button>
);

async function askToDelete(path: string): Promise<void> {
	if (await askToDeleteSaved(path))
		void showSuccessToast(appStrings.itemDeleted);
}

async function askToReport(path: string): Promise<void> {
	const agrees = await showTwoActionDialog({
		title: appStrings.report,
		message: `${appStrings.reportImageQuestion}\n\n${appStrings.reportSendsCopy}`,
		confirmLabel: appStrings.report,
		danger: true,
	});
	// Without a yes nothing is sent and the file stays.
	if (!agrees) return;
	const isReported = await succeeds(async () => {
		// What could not be reported stays, so that it can be tried again.
		await reportCreation(path);
		// Reached only if reportCreation hasn't thrown, as it does with CloudOfflineError when
		// offline. A report that went out without a picture still counts as sent, so the file is
		// deleted then too.
		await deleteSaved(path);
	});
	// The thanks wait for both steps, the report and the deletion.
	if (isReported) void showSuccessToast(appStrings.reportThanks);
}
