import { RunningJobs } from "../../jobs/RunningJobs.tsx";
import {
	dismissOverlayPanel,
	showOverlayPanel,
} from "../../ui/overlay/overlayPanel.ts";
import { neverCovers, processUi } from "../../ui/process/processUi.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { conversions, whenConverting } from "./conversions.ts";

/** Below the screens' own buttons. */
const panel = { id: "conversions", offset: 56 };

function Conversions() {
	return <RunningJobs jobs={useValue(conversions.running)} />;
}

conversions.running.listen(() => {
	if (conversions.running.value.length)
		showOverlayPanel(<Conversions />, panel);
	else dismissOverlayPanel();
});

/**
 * Does something with media that the user picked, as `processUi` does. Where a video must be
 * converted first, which may take minutes, they go on with other things.
 */
export async function processPicked(
	action: (report: (progress: number) => void) => Promise<unknown>,
): Promise<void> {
	let isOver = false;
	let show = (_: number) => {};
	const running = action((progress) => show(progress)).finally(() => {
		isOver = true;
	});
	await processUi((report) => {
		show = report;
		return Promise.race([running, whenConverting()]);
	});
	if (!isOver) await processUi(() => running, { delay: neverCovers });
}
