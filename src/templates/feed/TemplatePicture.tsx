/*
 * Shows the picture of a template, or an icon when there is none, and tries once more when the
 * browser can't load it.
 */
import { useEffect, useState } from "react";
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
	// What the browser fetches itself gets a second chance, too.
	const [attempt, setAttempt] = useState<
		"first" | "resting" | "second" | "failed"
	>("first");
	useEffect(() => {
		if (attempt !== "resting") return;
		// While resting, the img is gone; after two seconds it is mounted anew, which makes the
		// browser ask for the same url again.
		const timer = setTimeout(setAttempt, 2000, "second");
		return () => clearTimeout(timer);
	}, [attempt]);
	// A url of null means that there is no picture. One that is merely undefined leaves the place
	// empty below, without the icon.
	if (url === null || attempt === "failed")
		return (
			<span className={styles.none}>
				<Icon name="templatesAppBar" size={32} />
			</span>
		);
	if (!url || attempt === "resting") return <span className={styles.none} />;
	return (
		<img
			className={styles.picture}
			style={{ objectFit: fit }}
			src={url}
			alt=""
			decoding="async"
			draggable={false}
			onError={() => setAttempt(attempt === "first" ? "resting" : "failed")}
		/>
	);
}
