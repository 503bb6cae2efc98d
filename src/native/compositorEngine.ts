import { startGates } from "../platform/startGates.ts";
import { setProcessingPixelBudget } from "../project/clips/videoInfo.ts";
import { UserMessageError } from "../ui/process/uiErrors.ts";
import { appFiles } from "./appFiles.ts";
import { CompositorController } from "./compositorController.ts";
import { fallbackFonts } from "./fallbackFonts.ts";
import { canEditFilms, howToEditFilms } from "./filmSupport.ts";
import { thumbnails } from "./thumbnailWorkerPlayer.ts";

/** The largest canvas, and so the largest film: a little more than 2560 × 1440. */
const pixelBudget = 2560 * 1440 + 1;

let active: CompositorController | undefined;

/** The app's engine; undefined before the start and in browsers that cannot run it. */
export function activeCompositorEngine(): CompositorController | undefined {
	return active;
}

/** The app's engine, as soon as it can work; fails with a sentence for whose browser can't run it. */
export async function readyCompositorEngine(): Promise<CompositorController> {
	await startGates.engine.whenInitGateDone();
	if (!active) throw new UserMessageError(howToEditFilms());
	await active.initialize();
	return active;
}

/** Gives the app its engine, once. */
export function setActiveCompositorEngine(): void {
	setProcessingPixelBudget(pixelBudget);
	if (!canEditFilms() || active) return;
	active = new CompositorController(appFiles, fallbackFonts);
	// Another canvas takes the place of one whose graphics side has failed.
	let { value: canvas } = active.canvas;
	active.canvas.listen(() => {
		if (canvas) thumbnails.readAgain();
		canvas = active?.canvas.value;
	});
}
