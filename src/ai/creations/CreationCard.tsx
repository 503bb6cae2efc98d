/*
 * Opens a dialog with one saved item, its picture above and CreationActions below. The card is
 * given only a path and looks the item up in savedMedia, so a deletion reaches it as a missing
 * item and closes it. Expanding goes to another route, whose answer decides whether the card stays
 * open.
 */
import { useEffect, useRef } from "react";
import { savedMedia } from "../../home/projects/savedMedia.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { Button } from "../../ui/components/Button.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { showAppDialog } from "../../ui/overlay/dialogs.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { CreationActions } from "./CreationActions.tsx";
import styles from "./CreationCard.module.css";

/** Shows one film or photo up close, with what can be done with it. */
export function showCreation(path: string, folderPath: string): void {
	void showAppDialog(<CreationCard path={path} folderPath={folderPath} />, {
		label: appStrings.creations,
	});
}

interface CreationCardProps {
	path: string;
	folderPath: string;
}

function CreationCard({ path, folderPath }: CreationCardProps) {
	const { close } = useLayer();
	// Undefined while the list doesn't hold the path. The picture is shown by its path all the
	// same, but the actions need the item and are left out.
	const item = useValue(savedMedia()).find((item) => item.path === path);
	// Tells an item that has gone from one that isn't listed yet; without it a card opened before
	// the list holds its file would close at once.
	const wasThere = useRef(false);
	useEffect(() => {
		// Deleted, here or elsewhere.
		if (wasThere.current && !item) close();
		wasThere.current ||= item !== undefined;
	}, [item, close]);
	return (
		<div className={styles.card}>
			<div className={styles.picture}>
				<MediaView path={path} fit="contain" />
				<div className={styles.top}>
					<Button
						size="small"
						kind="tonal"
						tone="neutral"
						icon="fullScreen"
						onClick={async () => {
							const wantsFolder = await navigateToRoute<boolean>(
								"page_folder_displayer_2",
								{ folderPath, selectedImagePath: path, isFromFolder: true },
							);
							// True comes from the folder button of the viewer: the folder lies
							// under this card, so the card has to go too. A plain way back leaves
							// it open.
							if (wantsFolder) close();
						}}
					>
						{appStrings.expand}
					</Button>
					<IconButton
						icon="close"
						kind="tonal"
						label={appStrings.close}
						onClick={() => close()}
					/>
				</div>
			</div>
			{item && <CreationActions item={item} />}
		</div>
	);
}
