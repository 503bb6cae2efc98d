import {
	catalogId,
	itemId,
	itemName,
} from "../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../content/catalog/contentData.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { PictureShow } from "../../media/view/PictureShow.tsx";
import { useReducedMotion } from "../../ui/motion/useReducedMotion.ts";
import styles from "./StyleTile.module.css";
import { startStyle } from "./startStyle.ts";

interface StyleTileProps {
	item: MediaItem;
	eager?: boolean;
}

/** A style as it moves: one scene shows them all. A tap shows a film or photo of the user's in it. */
export function StyleTile({ item, eager }: StyleTileProps) {
	const isStill = useReducedMotion();
	const pictures = picturesOf(item);
	return (
		<button
			type="button"
			className={styles.tile}
			onClick={() => startStyle(itemId(item))}
		>
			{pictures.length > 1 ? (
				<PictureShow paths={pictures} className={styles.picture} />
			) : isSign(item) ? (
				<span className={styles.sign}>
					<MediaView path={item.filePath} fit="contain" />
				</span>
			) : (
				<MediaView
					path={loopOf(item)}
					video={{ paused: isStill }}
					eager={eager}
					className={styles.picture}
				/>
			)}
			<span className={styles.name} dir="auto">
				{itemName(item)}
			</span>
		</button>
	);
}

/** Several pictures of what a style makes, where its catalog has them. */
const picturesOf = ({ filePath, thumbnails }: MediaItem) =>
	(thumbnails?.names ?? []).map((name) =>
		filePath.replace(/[^/]+$/, name.slice(name.lastIndexOf("/") + 1)),
	);

/** What a model makes has no film: nobody knows what it will look like. */
const isSign = ({ filePath }: MediaItem) => filePath.endsWith(".svg");

/** Lies beside the still picture of its tile in the editor. */
const loopOf = ({ filePath }: MediaItem) =>
	filePath.replace(/previews\/[^/]+$/, `videos/${catalogId(filePath)}.mp4`);
