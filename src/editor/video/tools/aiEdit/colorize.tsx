import { usePriceOfKeeping } from "../../../tools/usePriceOfKeeping.ts";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import { longestAskedSec } from "../../clipJobs/longestAskedSec.ts";
import { clipPrice } from "../../clipJobs/sentPart.ts";
import { startClipJob } from "../../clipJobs/startClipJob.ts";
import { isPicture } from "../../timeline/edits/adoptVersion.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useClipRange } from "../controls/useClipRange.tsx";
import type { PanelTool } from "../tool.ts";
import styles from "./aiEdits.module.css";

const route = "/video/colorize";

/** Gives a black-and-white film or photo its colours. */
export const colorize: PanelTool = {
	name: "colorize",
	icon: "colorize",
	remoteFlag: "is_colorize",
	route,
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	makesVersion: true,
	Panel: ColorizePanel,
};

function ColorizePanel() {
	const session = useEditorSession();
	const { clip, range, slider } = useClipRange(undefined, longestAskedSec);
	const work = clip && isPicture(clip) ? "/image/colorize" : route;
	const seenPrice = clip ? clipPrice(clip, work, range) : 0;
	usePriceOfKeeping(session.toolbox, seenPrice);
	useWhenKept(session.toolbox, () =>
		startClipJob(session, {
			feature: "colorize",
			route: work,
			options: {},
			range,
			seenPrice,
		}),
	);
	return <div className={styles.panel}>{slider}</div>;
}
