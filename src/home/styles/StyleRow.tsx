import type { MediaItem } from "../../content/catalog/contentData.ts";
import styles from "../pictureRow.module.css";
import { StyleTile } from "./StyleTile.tsx";
import { WishTile } from "./WishTile.tsx";

interface StyleRowProps {
	items: readonly MediaItem[];
	/** Ends with the way to anything else that a model may be asked for. */
	canWish?: boolean;
	/** See `MediaView`. */
	eager?: boolean;
}

/** Styles side by side, as many as there are. */
export const StyleRow = ({ items, canWish, eager }: StyleRowProps) => (
	<div className={styles.pictureRow}>
		{items.map((item) => (
			<StyleTile key={item.filePath} item={item} eager={eager} />
		))}
		{canWish && <WishTile />}
	</div>
);
