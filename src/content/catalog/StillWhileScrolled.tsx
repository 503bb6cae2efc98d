import { type ReactNode, useEffect, useState } from "react";
import { isAssetPath } from "../../backend/storage/assetIndex.ts";
import { stillOfWebp } from "../../media/view/stillOfWebp.ts";
import styles from "./CatalogTile.module.css";

/**
 * Shows one picture in place of a moving one while its list is scrolled: browsers draw all
 * around it anew for each of its pictures, and scrolling would wait for that.
 */
export function StillWhileScrolled({
	path,
	children,
}: {
	path: string;
	children: ReactNode;
}) {
	const [still, setStill] = useState<string>();
	useEffect(() => {
		if (!isAssetPath(path) || !path.endsWith(".webp")) return;
		const left = new AbortController();
		let url: string | undefined;
		const find = async () => {
			// The browser has it, or is just fetching it for the moving one.
			const answer = await fetch(`/${path}`, { signal: left.signal });
			const picture = stillOfWebp(await answer.arrayBuffer());
			if (!picture || left.signal.aborted) return;
			url = URL.createObjectURL(picture);
			setStill(url);
		};
		// Without it, the moving one goes on.
		find().catch(() => {});
		return () => {
			left.abort();
			if (url) URL.revokeObjectURL(url);
		};
	}, [path]);
	return (
		<span
			className={styles.still}
			style={still ? { backgroundImage: `url(${still})` } : undefined}
			data-has-still={still !== undefined}
		>
			{children}
		</span>
	);
}
