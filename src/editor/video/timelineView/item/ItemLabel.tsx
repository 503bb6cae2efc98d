import { useEffect } from "react";
import { registerTextOverlayFont } from "../../../../content/fonts/registerTextOverlayFont.ts";
import { MediaView } from "../../../../media/view/MediaView.tsx";
import { areCaptions } from "../../../../project/captions.ts";
import type { TrackName } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { Icon } from "../../../../ui/icons/Icon.tsx";
import { captionPlace } from "./captionPlace.ts";
import styles from "./ItemBlock.module.css";

/** What stands on the block of a text, sticker, effect or filter. */
export function ItemLabel({
	item,
	name,
	track,
}: {
	item: TimelineItem;
	name: string;
	track: TrackName;
}) {
	const { fontFamily } = item;
	useEffect(() => {
		if (fontFamily) void registerTextOverlayFont(fontFamily);
	}, [fontFamily]);
	if (item.stickerAssetPath)
		return (
			<span className={styles.label}>
				<Icon name="sticker" size={14} />
				<MediaView className={styles.sticker} path={item.stickerAssetPath} />
			</span>
		);
	if (areCaptions(item))
		return item.captionCues.map((caption) => (
			<span
				key={caption.overlayId}
				className={styles.caption}
				dir="auto"
				style={captionPlace(item, caption)}
				data-caption={caption.overlayId}
				data-movable
			>
				{caption.text}
			</span>
		));
	return (
		<span className={styles.label}>
			{track === "textClips" && <Icon name="text" size={14} />}
			<span
				className={styles.words}
				dir="auto"
				style={{ fontFamily: fontFamily && `${fontFamily}, var(--font)` }}
			>
				{name}
			</span>
		</span>
	);
}
