import type { ReactNode } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { useLayer } from "../ui/overlay/useLayer.ts";
import styles from "./EditorHeader.module.css";

/** The way out of the editor, and at the other end what saves the film. */
export function EditorHeader({ children }: { children?: ReactNode }) {
	const layer = useLayer();
	return (
		<header className={styles.header}>
			<IconButton
				icon="back_arrow"
				label={appStrings.back}
				onClick={() => layer.close()}
			/>
			{children}
		</header>
	);
}
