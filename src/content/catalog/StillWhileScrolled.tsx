import { type ReactNode, useEffect, useRef, useState } from "react";
import { isManifestAsset } from "../../backend/storage/assetIndex.ts";
import { isMoving, whenStill } from "../../ui/whenStill.ts";
import styles from "./CatalogTile.module.css";
import { watchSight } from "./watchSight.ts";

/**
 * Shows one picture in place of a moving one while its list is scrolled: browsers draw all
 * around it anew for each of its pictures, and scrolling would wait for that. What comes into
 * sight meanwhile begins to load and to move once the list rests.
 */
export function StillWhileScrolled({
	path,
	children,
}: {
	path: string;
	children: ReactNode;
}) {
	const picture = useRef<HTMLSpanElement>(null);
	const still = path.replace(/webp$/, "still.webp");
	const hasStill = still !== path && isManifestAsset(still);
	const [moves, setMoves] = useState(() => !hasStill || !isMoving());
	useEffect(() => {
		if (moves || !picture.current) return;
		let callOff = () => {};
		const stop = watchSight(picture.current, (isInSight) => {
			callOff();
			if (isInSight) callOff = whenStill(() => setMoves(true), 0);
		});
		return () => {
			callOff();
			stop();
		};
	}, [moves]);
	return (
		<span
			ref={picture}
			className={styles.still}
			style={hasStill ? { backgroundImage: `url("/${still}")` } : undefined}
			data-has-still={hasStill}
		>
			{moves && children}
		</span>
	);
}
