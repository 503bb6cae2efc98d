import { type ReactNode, useEffect, useRef, useState } from "react";
import { isManifestAsset } from "../../backend/storage/assetIndex.ts";
import { isMoving, whenStill } from "../../ui/whenStill.ts";
import styles from "./CatalogTile.module.css";
import { watchSight } from "./watchSight.ts";

/** The build makes one of each moving picture that the app ships. */
export function stillOf(path: string): string | undefined {
	const still = path.replace(/webp$/, "still.webp");
	return still !== path && isManifestAsset(still) ? still : undefined;
}

/**
 * Shows one picture in place of a moving one while its list is scrolled: browsers draw all
 * around it anew for each of its pictures, and scrolling would wait for that. What comes into
 * sight meanwhile begins to load and to move once the list rests.
 */
export function StillWhileScrolled({
	path,
	isInSight,
	children,
}: {
	path: string;
	isInSight: boolean;
	children: ReactNode;
}) {
	const picture = useRef<HTMLSpanElement>(null);
	const still = stillOf(path);
	const [moves, setMoves] = useState(
		() => !still || (isInSight && !isMoving()),
	);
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
			style={still ? { backgroundImage: `url("/${still}")` } : undefined}
			data-has-still={still !== undefined}
		>
			{moves && children}
		</span>
	);
}
