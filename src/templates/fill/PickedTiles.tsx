/*
 * Shows the picked clips as tiles behind a button that adds more, and keeps no state of its own.
 * The filling passed in decides what each tile says: the places it is used in, its length, and
 * whether it is too short for the current place. A tap either hands the clip to the caller, who
 * updates the filling, or explains the refusal in a toast.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { ClipPicture } from "../ClipPicture.tsx";
import { type Filling, fits, type PickedClip } from "./filling.ts";
import styles from "./PickedTiles.module.css";

interface PickedTilesProps {
	filling: Filling;
	onAdd: () => void;
	/** For the current place, which it fits. */
	onChoose: (clip: PickedClip) => void;
}

/** All that was picked: a tap puts it into the current place. What is too short there says so. */
export function PickedTiles({ filling, onAdd, onChoose }: PickedTilesProps) {
	// Without a current place the index -1 finds none: no tile is short then, and taps do nothing.
	const { places, fills, picked, current = -1 } = filling;
	const place = places[current];
	return (
		<div className={styles.tiles}>
			<button
				type="button"
				className={styles.add}
				aria-label={appStrings.add}
				onClick={onAdd}
			>
				<Icon name="add" size={28} />
			</button>
			{picked.map((clip, at) => {
				const { path, durationSec } = clip;
				const isShort = place !== undefined && !fits(clip, place);
				// Compared by identity and counted from 1: a clip in the first and third place
				// shows "1, 3". The inner "at" is the place, the outer one the tile.
				const numbers = fills.flatMap((fill, at) =>
					fill === clip ? at + 1 : [],
				);
				const length =
					durationSec === undefined
						? undefined
						: formatMinutesSeconds(Math.round(durationSec));
				// What has its place already is no mistake.
				const refusal =
					isShort && !numbers.length ? appStrings.tooShort : undefined;
				// What is missing drops out; a tile with nothing to tell is named by its own
				// number.
				const texts = [refusal, numbers.join(", "), length].filter(Boolean);
				return (
					<button
						key={path}
						type="button"
						className={styles.tile}
						aria-label={texts.join(" ") || `${at + 1}`}
						aria-disabled={isShort || !place}
						onClick={() => {
							// aria-disabled, unlike disabled, lets taps through, so both cases are
							// handled here.
							if (!place) return;
							if (!isShort) return onChoose(clip);
							// To one decimal: 1.26 seconds are told as 1.3.
							const seconds = Math.round(place.neededSec * 10) / 10;
							void showErrorToast(appStrings.clipTooShort({ seconds }));
						}}
					>
						<ClipPicture path={path} />
						{isShort && <span className={styles.short}>{refusal}</span>}
						{numbers.length > 0 && (
							<span className={styles.number}>{numbers.join(", ")}</span>
						)}{" "}
						{length && <span className={styles.length}>{length}</span>}
					</button>
				);
			})}
		</div>
	);
}
