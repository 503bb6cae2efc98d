import type { MediaItem } from "../../content/catalog/contentData.ts";
import styles from "../pictureRow.module.css";
import { StyleTile } from "./StyleTile.tsx";

interface StyleRowProps {
	items: readonly MediaItem[];
	/** See `MediaView`. */
	eager?: boolean;
}

/** Styles side by side, as many as there are. */
export const StyleRow = ({ items, eager }: StyleRowProps) => (
	<div className={styles.pictureRow}>
		{items.map((item) => (
			<StyleTile key={item.filePath} item={item} eager={eager} />
		))}
	</div>
);
