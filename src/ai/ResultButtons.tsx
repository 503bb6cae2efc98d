import { openSaved } from "../home/projects/projectActions.tsx";
import { appStrings } from "../l10n/appStrings.ts";
import { saveResultToDevice } from "../media/gallery/saveResultToDevice.ts";
import {
	canShareMedia,
	shareMediaFile,
} from "../media/gallery/shareMediaFile.ts";
import { mediaKindOfPath } from "../media/view/mediaKind.ts";
import type { ProjectFeatureKind } from "../project/folders/projectFeatureKind.ts";
import { Button } from "../ui/components/Button.tsx";
import styles from "./ResultButtons.module.css";

interface ResultButtonsProps {
	kind: ProjectFeatureKind;
	path: string;
	/** Where it goes on; else in a new project of what was made. */
	onEdit?: () => void;
	onSave?: () => void;
}

/** What people do with a finished film or photo: keep it, show it to others, go on with it. */
export function ResultButtons({
	kind,
	path,
	onEdit,
	onSave,
}: ResultButtonsProps) {
	const isVideo = mediaKindOfPath(path) === "video";
	const save = () => {
		onSave?.();
		void saveResultToDevice(kind, path);
	};
	return (
		<div className={styles.buttons}>
			<Button icon="download" onClick={save}>
				{appStrings.save}
			</Button>
			{canShareMedia(path) && (
				<Button
					kind="tonal"
					tone="neutral"
					icon="share"
					onClick={() => shareMediaFile(path)}
				>
					{appStrings.share}
				</Button>
			)}
			<Button
				kind="tonal"
				tone="neutral"
				icon="edit"
				onClick={onEdit ?? (() => openSaved({ path, isVideo }))}
			>
				{appStrings.edit}
			</Button>
		</div>
	);
}
