import { useState } from "react";
import { Icon } from "../../ui/icons/Icon.tsx";
import styles from "./TemplatePicture.module.css";
import { useTemplateFile } from "./useTemplateFile.ts";

interface TemplatePictureProps {
	path: string | null;
	fit?: "cover" | "contain";
}

/** The picture that stands for a template; fills its parent. */
export function TemplatePicture({ path, fit = "cover" }: TemplatePictureProps) {
	const url = useTemplateFile(path);
	const [failures, setFailures] = useState(0);
	if (url === null || failures > 1)
		return (
			<span className={styles.none}>
				<Icon name="templatesAppBar" size={32} />
			</span>
		);
	if (!url) return <span className={styles.none} />;
	return (
		<img
			// Another one asks the network again.
			key={failures}
			onError={() =>
				setTimeout(() => setFailures(failures + 1), failures ? 0 : 2000)
			}
			className={styles.picture}
			style={{ objectFit: fit }}
			src={url}
			alt=""
			decoding="async"
			draggable={false}
		/>
	);
}
