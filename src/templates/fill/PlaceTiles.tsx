/*
 * Shows a strip with one tile for each place of the template, filled or not, and marks the current
 * one. It only reports taps by the index of the place; the caller changes the filling and passes
 * it back in.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { Strip } from "../../ui/components/Strip.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { PlaceTile } from "../PlaceTile.tsx";
import type { Filling } from "./filling.ts";
import styles from "./PlaceTiles.module.css";

interface PlaceTilesProps {
	filling: Filling;
	/**
	 * Indexes count from 0, while the tiles and their labels count from 1.
	 */
	onChoose: (at: number) => void;
	onEmpty: (at: number) => void;
}

/** The places of the template in their order, with what is in them. */
export function PlaceTiles({ filling, onChoose, onEmpty }: PlaceTilesProps) {
	// fills runs parallel to places: the clip at an index belongs to the place there, and a gap
	// means an empty place, which gets no button for emptying it.
	const { places, fills, current } = filling;
	return (
		<Strip
			label={appStrings.clips}
			selected={current}
			className={styles.places}
		>
			{places.map(({ slotClipId, neededSec, isAiEdit }, at) => (
				<div key={slotClipId} className={styles.place}>
					<PlaceTile
						number={at + 1}
						seconds={neededSec}
						isAiEdit={isAiEdit}
						path={fills[at]?.path}
						selected={at === current}
						onClick={() => onChoose(at)}
					/>
					{fills[at] && (
						<button
							type="button"
							className={styles.empty}
							aria-label={`${appStrings.deleteLabel} ${at + 1}`}
							onClick={() => onEmpty(at)}
						>
							<Icon name="close" size={12} />
						</button>
					)}
				</div>
			))}
		</Strip>
	);
}
