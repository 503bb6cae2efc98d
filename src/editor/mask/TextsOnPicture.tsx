/*
 * Draws a polygon for each found text over the picture. The view box of one unit by one stretches
 * with the picture, so corners given as fractions of its width and height serve as they are.
 */
import type { FoundText } from "../../../engine/models/letters/findTexts.ts";
import { OnPicture } from "../tools/OnPicture.tsx";
import type { Toolbox } from "../tools/toolbox.ts";
import styles from "./TextsOnPicture.module.css";

interface TextsOnPictureProps<E> {
	toolbox: Pick<Toolbox<E>, "picture">;
	texts: readonly FoundText[];
}

/** Frames around lines of text. */
export function TextsOnPicture<E>({ toolbox, texts }: TextsOnPictureProps<E>) {
	return (
		<OnPicture toolbox={toolbox}>
			<svg
				className={styles.texts}
				viewBox="0 0 1 1"
				preserveAspectRatio="none"
				aria-hidden="true"
			>
				{texts.map(({ corners }) => {
					const points = corners.map(({ x, y }) => `${x},${y}`).join(" ");
					// The points double as the key, so frames with equal corners would clash.
					return <polygon key={points} points={points} />;
				})}
			</svg>
		</OnPicture>
	);
}
