import { formatDecimal } from "../ui/formatDecimal.ts";
import { ClipPicture, type ClipPictureProps } from "./ClipPicture.tsx";
import styles from "./PlaceTile.module.css";

interface PlaceTileProps {
	number: number;
	/** How much it shows of a video. */
	seconds: number;
	/** What is in it. */
	path?: string;
	timeSec?: number;
	crop?: ClipPictureProps["crop"];
	/** What is put there is made anew, by a model or in a style. */
	isAiEdit?: boolean;
	selected: boolean;
	onClick: () => void;
}

/** A place of a template, with its number and what fills it. */
export function PlaceTile({
	number,
	seconds,
	path,
	timeSec,
	crop,
	isAiEdit,
	selected,
	onClick,
}: PlaceTileProps) {
	const length = `${formatDecimal(seconds, 1)}s`;
	return (
		<button
			type="button"
			className={styles.tile}
			aria-label={`${number}, ${length}${isAiEdit ? ", AI" : ""}`}
			aria-pressed={selected}
			onClick={onClick}
		>
			{path && <ClipPicture path={path} timeSec={timeSec} crop={crop} />}
			<span className={styles.number}>{number}</span>{" "}
			<span className={styles.length}>{length}</span>{" "}
			{isAiEdit && <span className={styles.ai}>AI</span>}
		</button>
	);
}
