import { useEffect, useEffectEvent, useMemo, useRef, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { useMediaUrl } from "../../media/view/useMediaUrl.ts";
import { newTimelineItem } from "../../project/timelineItem.ts";
import { Button } from "../../ui/components/Button.tsx";
import { showScreen } from "../../ui/overlay/dialogs.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { SidePanelScreenScaffold } from "../../ui/screen/SidePanelScreenScaffold.tsx";
import { ToolPanel } from "../../ui/screen/ToolPanel.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import styles from "./ChoosePart.module.css";
import { PartStrip } from "./tools/PartStrip.tsx";

interface ChoosePartProps {
	/** Of a film. */
	path: string;
	durationSec: number;
	/** So long is the part that is needed. */
	partSec: number;
	/** Where it begins at first. */
	startSec: number;
}

/**
 * Asks which part of a film shall be seen, before that can't be changed any more; nothing for
 * who goes back.
 */
export const choosePart = (props: ChoosePartProps) =>
	showScreen<number>(<ChoosePart {...props} />);

function ChoosePart({ path, durationSec, partSec, startSec }: ChoosePartProps) {
	const { close } = useLayer<number>();
	const url = useMediaUrl(path) ?? undefined;
	const film = useRef<HTMLVideoElement>(null);
	const [start, setStart] = useState(startSec);
	const item = useMemo(
		() =>
			newTimelineItem({
				clipId: path,
				label: "",
				startSec: 0,
				durationSec: partSec,
				fps: 30,
				contentDurationSec: durationSec,
				trimStartSec: startSec,
			}),
		[path, durationSec, partSec, startSec],
	);
	useLogScreen("tpl_trim");
	const keepToPart = useEffectEvent(() => {
		const { current } = film;
		if (!current || current.seeking) return;
		const at = current.currentTime;
		if (at >= start + partSec || at < start - 0.1) current.currentTime = start;
	});
	// Its end may come between two of the film's own reports.
	useEffect(() => {
		const look = setInterval(keepToPart, 50);
		return () => clearInterval(look);
	}, []);
	return (
		<SidePanelScreenScaffold
			bar={<TopBar title={appStrings.trim} />}
			panel={
				<ToolPanel>
					<div className={styles.panel}>
						<PartStrip
							item={item}
							path={path}
							partSec={partSec}
							onMove={(seconds) => {
								setStart(seconds);
								const { current } = film;
								if (current && !current.seeking) current.currentTime = seconds;
							}}
							onRest={setStart}
						/>
						<Button size="large" wide onClick={() => close(start)}>
							{appStrings.continueLabel}
						</Button>
					</div>
				</ToolPanel>
			}
		>
			<video
				ref={film}
				src={url}
				className={styles.film}
				muted
				autoPlay
				loop
				playsInline
			/>
		</SidePanelScreenScaffold>
	);
}
