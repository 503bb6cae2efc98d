import { usePriceOfKeeping } from "../../../tools/usePriceOfKeeping.ts";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import { clipPrice } from "../../clipJobs/sentPart.ts";
import { startClipJob } from "../../clipJobs/startClipJob.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useClipRange } from "../controls/useClipRange.tsx";
import type { PanelTool } from "../tool.ts";
import styles from "./aiEdits.module.css";
import { longestAskedSec } from "./longestAskedSec.ts";

const route = "/video/colorize";

/** Gives a black-and-white film its colours. */
export const colorize: PanelTool = {
	name: "colorize",
	icon: "colorize",
	remoteFlag: "is_colorize",
	route,
	worksOn: ["video", "videoOverlay"],
	makesVersion: true,
	Panel: ColorizePanel,
};

function ColorizePanel() {
	const session = useEditorSession();
	const { clip, range, slider } = useClipRange(undefined, longestAskedSec);
	const seenPrice = clip ? clipPrice(clip, route, range) : 0;
	usePriceOfKeeping(session.toolbox, seenPrice);
	useWhenKept(session.toolbox, () =>
		startClipJob(session, {
			feature: "colorize",
			route,
			options: {},
			range,
			seenPrice,
		}),
	);
	return <div className={styles.panel}>{slider}</div>;
}
