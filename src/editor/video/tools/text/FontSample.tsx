import type { MediaItem } from "../../../../content/catalog/contentData.ts";
import { useMediaUrl } from "../../../../media/view/useMediaUrl.ts";
import styles from "./TextPanel.module.css";

/** Letters of a font in the colour of the text around them. */
export function FontSample({ item }: { item: MediaItem }) {
	const url = useMediaUrl(item.filePath);
	return (
		<span
			className={styles.sample}
			style={{ maskImage: url ? `url("${url}")` : undefined }}
		/>
	);
}
