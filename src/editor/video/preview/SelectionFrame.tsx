import type { Ref } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { Icon } from "../../../ui/icons/Icon.tsx";
import styles from "./SelectionFrame.module.css";

/** Surrounds what is selected; an overlay can be deleted, sized and turned by it. */
export function SelectionFrame({ ref }: { ref: Ref<HTMLDivElement> }) {
	return (
		<div ref={ref} className={styles.selection} data-kind="none">
			<div className={styles.outline} />
			<button
				type="button"
				className={styles.handle}
				aria-label={appStrings.deleteLabel}
				data-handle="delete"
			>
				<Icon name="cancel" size={14} />
			</button>
			<span className={styles.handle} data-handle="turn">
				<Icon name="overlay_box_rotate" size={14} />
			</span>
		</div>
	);
}
