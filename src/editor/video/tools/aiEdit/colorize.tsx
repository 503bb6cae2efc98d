import { useEffect } from "react";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { startClipJob } from "../../clipJobs/startClipJob.ts";
import { useClipRange } from "../controls/useClipRange.tsx";
import type { PanelTool } from "../tool.ts";
import styles from "./aiEdits.module.css";
import { longestAskedSec } from "./longestAskedSec.ts";

const route = "/video/colorize";

/** Which part of the clip ✓ means: the open panel writes it down. */
let chosen: Range | undefined;

/** Gives a black-and-white film its colours. */
export const colorize: PanelTool = {
	name: "colorize",
	icon: "colorize",
	remoteFlag: "is_colorize",
	route,
	worksOn: ["video", "videoOverlay"],
	makesVersion: true,
	onKeep: (session) => {
		startClipJob(session, {
			feature: "colorize",
			route,
			options: {},
			range: chosen,
		}).catch(handleProcessUiError);
	},
	Panel: ColorizePanel,
};

function ColorizePanel() {
	const { range, slider } = useClipRange(undefined, longestAskedSec);
	useEffect(() => {
		chosen = range;
	}, [range]);
	return <div className={styles.panel}>{slider}</div>;
}
