import type { ReactNode } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { layers } from "../ui/overlay/layerStack.ts";
import styles from "./EditorHeader.module.css";

/** The way out of the editor, and at the other end what saves the film. */
export function EditorHeader({ children }: { children?: ReactNode }) {
	return (
		<header className={styles.header}>
			<IconButton
				icon="back_arrow"
				label={appStrings.back}
				onClick={() => layers.back()}
			/>
			{children}
		</header>
	);
}
