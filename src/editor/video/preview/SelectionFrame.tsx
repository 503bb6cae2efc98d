import type { KeyboardEvent, Ref } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { Icon } from "../../../ui/icons/Icon.tsx";
import { degreesOf, turnByKey } from "./placeByKey.ts";
import type { PreviewStage } from "./previewStage.ts";
import styles from "./SelectionFrame.module.css";

/** Surrounds what is selected; an overlay can be deleted, sized and turned by it. */
export function SelectionFrame({
	ref,
	stage,
}: {
	ref: Ref<HTMLDivElement>;
	stage: PreviewStage;
}) {
	/** Nothing renders this again while fingers turn what is selected. */
	const tellAngle = (handle: HTMLElement) => {
		const item = stage.selection?.item;
		if (!item) return;
		const degrees = degreesOf(stage, item);
		handle.ariaValueNow = `${degrees}`;
		handle.ariaValueText = `${degrees}°`;
	};
	const turn = (event: KeyboardEvent<HTMLElement>) => {
		const item = stage.selection?.item;
		if (item) turnByKey(stage, item, event);
		tellAngle(event.currentTarget);
	};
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
			<span
				className={styles.handle}
				data-handle="turn"
				role="slider"
				tabIndex={0}
				aria-label={appStrings.rotate}
				aria-valuemin={-360}
				aria-valuemax={360}
				aria-valuenow={0}
				onFocus={({ currentTarget }) => tellAngle(currentTarget)}
				onKeyDown={turn}
			>
				<Icon name="overlay_box_rotate" size={14} />
			</span>
		</div>
	);
}
