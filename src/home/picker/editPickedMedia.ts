import { navigateToRoute } from "../../app/routes.tsx";
import { startGates } from "../../app/start/startGates.ts";
import { pickMedia } from "./pickMedia.ts";

/** From a tap to the open editor: the user chooses a video or photo, and a project is made of it. */
export async function editPickedMedia(): Promise<void> {
	const [picked] = await pickMedia();
	if (!picked) return;
	await startGates.engine.whenInitGateDone();
	const { createVideoProject } = await import(
		"../../editor/session/createVideoProject.ts"
	);
	const { activeCompositorEngine } = await import(
		"../../native/compositorEngine.ts"
	);
	const engine = activeCompositorEngine();
	if (!engine) return;
	const projectFolder = await createVideoProject(picked, engine).catch((e) => {
		console.error(e?.stack);
		throw e;
	});
	void navigateToRoute("page_editor_init", { projectFolder });
}
