import { useState } from "react";
import { useMediaUrl } from "../../ui/media/useMediaUrl.ts";
import styles from "./FilmPreview.module.css";

/** Unfolds to play a film with its sound, and folds again without one. */
export function FilmPreview({ path }: { path: string | undefined }) {
	// The last one stays in sight while it folds.
	const [shown, setShown] = useState(path);
	if (path && path !== shown) setShown(path);
	return (
		<div
			className={styles.preview}
			data-open={path !== undefined || undefined}
			onTransitionEnd={({ currentTarget }) => {
				if (path)
					currentTarget.scrollIntoView({
						block: "nearest",
						behavior: "smooth",
					});
				else setShown(undefined);
			}}
		>
			<div className={styles.frame}>
				{shown && <Film key={shown} path={shown} isOpen={!!path} />}
			</div>
		</div>
	);
}

function Film({ path, isOpen }: { path: string; isOpen: boolean }) {
	const url = useMediaUrl(path);
	return (
		<video
			src={url ?? undefined}
			controls
			autoPlay
			loop
			playsInline
			muted={!isOpen}
		/>
	);
}
