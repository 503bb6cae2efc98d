import type { MediaItem } from "../../content/catalog/contentData.ts";
import styles from "../pictureRow.module.css";
import { StyleTile } from "./StyleTile.tsx";

/** Styles side by side, as many as there are. */
export const StyleRow = ({ items }: { items: readonly MediaItem[] }) => (
	<div className={styles.pictureRow}>
		{items.map((item) => (
			<StyleTile key={item.filePath} item={item} />
		))}
	</div>
);
