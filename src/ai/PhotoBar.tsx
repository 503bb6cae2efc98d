import type { ReactNode } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import type { ProjectFeatureKind } from "../project/folders/projectFeatureKind.ts";
import { Button } from "../ui/components/Button.tsx";
import styles from "./PhotoBar.module.css";
import { PhotoTile } from "./PhotoTile.tsx";
import { ResultButtons } from "./ResultButtons.tsx";

interface PhotoBarProps {
	photo: File | undefined;
	isWorking: boolean;
	onChoose: () => void;
	/** What was made of the photo: its kind, and its path once it is there. */
	kind: ProjectFeatureKind;
	result: string | undefined;
	onSave?: () => void;
	/** The button that makes it; nothing as long as a photo has to be chosen first. */
	children: ReactNode;
}

/** Below a tool's picture: the photo that it works on, and what comes next. */
export function PhotoBar({
	photo,
	isWorking,
	onChoose,
	kind,
	result,
	onSave,
	children,
}: PhotoBarProps) {
	return (
		<div className={styles.bar}>
			<PhotoTile photo={photo} disabled={isWorking} onClick={onChoose} />
			{result ? (
				<ResultButtons kind={kind} path={result} onSave={onSave} />
			) : (
				children || (
					<Button size="large" wide icon="gallery" onClick={onChoose}>
						{appStrings.selectImage}
					</Button>
				)
			)}
		</div>
	);
}
