import { firstSights } from "../../editor/firstSights.ts";
import { FirstLook } from "../../editor/video/firstLook.ts";
import type { PickedMedia } from "../../editor/video/media/clipMedia.ts";
import { beginVideoProject } from "../../editor/video/session/createVideoProject.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { readyCompositorEngine } from "../../native/compositorEngine.ts";
import type { Feature } from "../../project/feature.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { showErrorToast, showSuccessToast } from "../../ui/overlay/toasts.ts";
import { navigateToRoute, prepareRoute } from "../../ui/routes/routes.tsx";

export { processPicked } from "../../editor/jobs/processPicked.tsx";

/**
 * Opens the editor on a new project of videos and photos, in their order; ends when the
 * editor closes. Who has opened another screen meanwhile finds it among the projects. When
 * none of them can be used, it stays closed and this fails with a sentence for the user.
 */
export async function openEditorWith(
	picked: PickedMedia | readonly PickedMedia[],
	firstTool?: Feature,
): Promise<void> {
	const openAtFirst = layers.open;
	const look = await firstLookAt(picked);
	let leftOut = 0;
	const { folder, begun, made } = beginVideoProject(
		picked,
		// The picture first: the engine's look into the file would hold it up.
		look ? look.isShown.then(readyCompositorEngine) : readyCompositorEngine(),
		() => leftOut++,
	);
	if (look) firstSights.set(folder, look);
	else await begun;
	const told = made.then(() => {
		if (leftOut)
			void showErrorToast(appStrings.pickedFilesLeftOut({ count: leftOut }));
	});
	const isElsewhere = layers.open.some(
		(layer) => layer.options.kind === "screen" && !openAtFirst.includes(layer),
	);
	if (isElsewhere) {
		await told;
		void showSuccessToast(appStrings.convertedInProjects);
		return;
	}
	await Promise.all([
		told,
		navigateToRoute("page_editor_init", {
			projectFolder: folder,
			appState: firstTool,
		}),
	]);
}

/** What a player shows is a film, so the editor may open before the engine says so, too. */
async function firstLookAt(
	picked: PickedMedia | readonly PickedMedia[],
): Promise<FirstLook | undefined> {
	const [first] = [picked].flat() as PickedMedia[];
	if (!(first instanceof File) || !first.type.startsWith("video/")) return;
	const look = new FirstLook(first);
	if (await look.hasPicture) return look;
	look.end();
}

/** Starts what the editor needs, while the user is still choosing. */
export function prepareEditor(): void {
	readyCompositorEngine().catch(() => {});
	prepareRoute("page_editor_init");
}
