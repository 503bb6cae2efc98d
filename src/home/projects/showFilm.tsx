import { processUi } from "../../app/processUi.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { deleteLocalFile } from "../../platform/files/localFiles.ts";
import { ListRow } from "../../ui/components/ListRow.tsx";
import { useMediaUrl } from "../../ui/media/useMediaUrl.ts";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import { saveResultToDevice } from "../save/saveResultToDevice.ts";
import { canShareMedia, shareMediaFile } from "../save/shareMediaFile.ts";
import styles from "./showFilm.module.css";

/** Plays a saved film, and lets the user save it again, share or delete it. */
export async function showFilm(path: string): Promise<void> {
	const wantsToDelete = await showSheet<boolean>(
		(close) => <Film path={path} onDelete={() => close(true)} />,
		{ label: appStrings.savedVideos },
	);
	if (!wantsToDelete) return;
	const agrees = await showTwoActionDialog({
		title: appStrings.deleteItemQuestion,
		confirmLabel: appStrings.deleteLabel,
		danger: true,
	});
	if (agrees) await processUi(() => deleteLocalFile(path));
}

function Film({ path, onDelete }: { path: string; onDelete: () => void }) {
	const url = useMediaUrl(path);
	return (
		<div className={styles.film}>
			{/* Its words, if any, are part of the picture. */}
			{/* biome-ignore lint/a11y/useMediaCaption: see above */}
			<video src={url ?? undefined} controls autoPlay playsInline />
			<ListRow
				icon="save"
				title={appStrings.save}
				onClick={() => saveResultToDevice("videoEdit", path)}
			/>
			{canShareMedia() && (
				<ListRow
					icon="share"
					title={appStrings.share}
					onClick={() => shareMediaFile(path)}
				/>
			)}
			<ListRow
				icon="deleteItem"
				title={appStrings.deleteLabel}
				danger
				onClick={onDelete}
			/>
		</div>
	);
}
