import { navigateToRoute } from "../../app/routes.tsx";
import { startGates } from "../../app/start/startGates.ts";
import { UserMessageError } from "../../app/uiErrors.ts";
import type { PickedMedia } from "../../editor/session/clipMedia.ts";
import { createVideoProject } from "../../editor/session/createVideoProject.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import type { CompositorController } from "../../native/compositorController.ts";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";

/**
 * Opens the editor on a new project of videos and photos, in their order; ends when the
 * editor closes. Fails with a sentence for the user when none of them can be used.
 */
export async function openEditorWith(
	picked: PickedMedia | readonly PickedMedia[],
	onProgress?: (fraction: number) => void,
): Promise<void> {
	const engine = await readyEngine();
	let leftOut = 0;
	const projectFolder = await createVideoProject(picked, engine, {
		onProgress,
		onLeftOut: () => leftOut++,
	});
	if (leftOut)
		void showErrorToast(appStrings.pickedFilesLeftOut({ count: leftOut }));
	await navigateToRoute("page_editor_init", { projectFolder });
}

/** Starts what the editor needs, while the user is still choosing. */
export function prepareEditor(): void {
	readyEngine().catch(() => {});
	import("../../editor/EditorScreen.tsx").catch(() => {});
}

let starting: Promise<void> | undefined;

async function readyEngine(): Promise<CompositorController> {
	await startGates.engine.whenInitGateDone();
	const engine = activeCompositorEngine();
	if (!engine) throw new UserMessageError(appStrings.browserCannotEdit);
	starting ??= engine.initialize();
	await starting;
	return engine;
}
