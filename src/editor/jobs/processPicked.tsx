import { RunningJobs } from "../../jobs/RunningJobs.tsx";
import {
	dismissOverlayPanel,
	overlayPanel,
	showOverlayPanel,
} from "../../ui/overlay/overlayPanel.ts";
import { neverCovers, processUi } from "../../ui/process/processUi.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { conversions, whenConverting } from "./conversions.ts";

/** The user has pushed it away: it stays there until there is another one. */
let isRefused = false;

/** Below the screens' own buttons. */
const panel = {
	id: "conversions",
	offset: 56,
	onRefuse: () => {
		isRefused = true;
	},
};

function Conversions() {
	return <RunningJobs jobs={useValue(conversions.running)} />;
}

/** Whatever else was told in between, it comes back as long as there is something to cancel. */
function follow(): void {
	const isRunning = conversions.running.value.length > 0;
	const shown = overlayPanel.value;
	if (isRunning && !shown && !isRefused)
		showOverlayPanel(<Conversions />, panel);
	if (!isRunning && shown?.id === panel.id) dismissOverlayPanel();
}

conversions.running.listen(() => {
	isRefused = false;
	if (conversions.running.value.length)
		showOverlayPanel(<Conversions />, panel);
	follow();
});
overlayPanel.listen(follow);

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
