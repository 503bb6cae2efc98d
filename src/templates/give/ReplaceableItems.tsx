/*
 * Draws two cards of toggle buttons, one for clips and one for texts, where the user picks what
 * others may replace. Neither card keeps a state of its own: a tap hands the item's id to
 * onToggle, and the look changes only when the caller passes another set. That set holds what
 * stays, so a button counts as pressed while its id is absent from it.
 */
import { ItemFiles } from "../../editor/video/sync/itemFiles.ts";
import { useEditorSession } from "../../editor/video/useEditorSession.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { localBase } from "../../platform/files/localFiles.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { formatDecimal } from "../../ui/formatDecimal.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { ClipPicture } from "../ClipPicture.tsx";
import styles from "./ReplaceableItems.module.css";

interface ReplaceableItemsProps {
	items: readonly TimelineItem[];
	/** Those that stay as they are. */
	fixed: ReadonlySet<string>;
	/**
	 * Gets the same id for either direction; the caller has to tell from its own set which one is
	 * meant.
	 */
	onToggle: (clipId: string) => void;
}

/** The film's pictures; a tap tells whether others put their own there. */
export function ReplaceableClips({
	items,
	fixed,
	onToggle,
}: ReplaceableItemsProps) {
	const { projectFolder } = useEditorSession();
	const files = new ItemFiles(projectFolder);
	// ClipPicture gets the media path without its localBase prefix, and the moment at which the
	// clip begins: an offset of 2 and a trim of 5 ask for second 7.
	return (
		<section className={styles.card}>
			<h2>{appStrings.selectReplaceableClips}</h2>
			<div className={styles.clips}>
				{items.map((item, at) => (
					<button
						key={item.clipId}
						type="button"
						className={styles.clip}
						aria-label={`${at + 1}, ${formatDecimal(item.durationSec, 1)}s`}
						aria-pressed={!fixed.has(item.clipId)}
						onClick={() => onToggle(item.clipId)}
					>
						<ClipPicture
							path={files.mediaPath(item).slice(localBase.length)}
							timeSec={item.contentOffsetSec + item.trimStartSec}
						/>
						<SlotIcon isFixed={fixed.has(item.clipId)} />
						<span className={styles.length}>
							{formatDecimal(item.durationSec, 1)}s
						</span>
					</button>
				))}
			</div>
		</section>
	);
}

/** The same for its words; nothing where there are none. */
export function ReplaceableTexts({
	items,
	fixed,
	onToggle,
}: ReplaceableItemsProps) {
	if (!items.length) return null;
	// A text that is empty is named by its overlayId, so that its button is not blank.
	return (
		<section className={styles.card}>
			<h2>{appStrings.selectReplaceableTexts}</h2>
			{items.map(({ clipId, customText, overlayId }) => (
				<button
					key={clipId}
					type="button"
					className={styles.text}
					aria-pressed={!fixed.has(clipId)}
					onClick={() => onToggle(clipId)}
				>
					<SlotIcon isFixed={fixed.has(clipId)} />
					<span dir="auto">{customText || overlayId}</span>
				</button>
			))}
		</section>
	);
}

function SlotIcon({ isFixed }: { isFixed: boolean }) {
	// React leaves out an attribute that is undefined but writes false as "false", which a
	// selector for the bare attribute would still match.
	return (
		<span className={styles.slot} data-fixed={isFixed || undefined}>
			<Icon name={isFixed ? "slotLocked" : "slotReplaceable"} size={16} />
		</span>
	);
}
