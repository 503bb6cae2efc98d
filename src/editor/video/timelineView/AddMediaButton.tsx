import { appStrings } from "../../../l10n/appStrings.ts";
import { pickMedia } from "../../../media/gallery/pickMedia.ts";
import { itemEndSec } from "../../../project/timelineItem.ts";
import { IconButton } from "../../../ui/components/IconButton.tsx";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
import { useValue, useValueOf } from "../../../ui/useNotifier.ts";
import { processPicked } from "../../jobs/processPicked.tsx";
import type { TimelineStage } from "./stage/timelineStage.ts";
import styles from "./Timeline.module.css";

const handleWidth = 16;
/** The button and the space around it, from the timeline's right end. */
const reachPixels = 68;

/**
 * Adds videos and photos at the end; out of the way while the project plays, and where
 * the selected clip ends under it. It stands beside the first cut: a film begins with that
 * in sight.
 */
export function AddMediaButton({ stage }: { stage: TimelineStage }) {
	const { session } = stage;
	const isPlaying = useValue(session.playback.isPlaying);
	const { videoClips } = useValue(stage.shown);
	const selectedId = useValue(session.selectedId);
	const clip = videoClips.find(({ clipId }) => clipId === selectedId);
	const isOverEdge = useValueOf(session.playback.playhead, (playheadSec) => {
		if (!clip) return false;
		const beside = (itemEndSec(clip) - playheadSec) * stage.pixelsPerSecond;
		const fromEnd = stage.width / 2 - beside;
		return fromEnd < reachPixels && fromEnd > -handleWidth;
	});
	const isAside = useValue(stage.isCutBelowAdd);
	return (
		<span
			className={styles.add}
			data-hidden={isPlaying || isOverEdge}
			data-aside={isAside}
		>
			<IconButton
				icon="add"
				label={appStrings.add}
				onClick={async () => {
					const picked = await pickMedia("video/*,image/*", { several: true });
					if (!picked.length) return;
					await processPicked(async (report) => {
						let count = 0;
						await session.addMainClips(
							picked,
							() => count++,
							(stored) => report(stored / picked.length),
						);
						if (count)
							void showErrorToast(appStrings.pickedFilesLeftOut({ count }));
					});
				}}
			/>
		</span>
	);
}
