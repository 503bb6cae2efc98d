/*
 * Makes a film of a template inside the page, along the same path as the editor: pick photos,
 * apply the template, open the project and export it. Each step is awaited because the next one
 * reads what it left in the local files. The project is temporary and is deleted once the film has
 * been read.
 */
import type { TemplateModel } from "../../protocol/templates/templates.ts";
import { EditorSession } from "../../src/editor/video/session/editorSession.ts";
import type { CompositorController } from "../../src/native/compositorController.ts";
import {
	activeCompositorEngine,
	setActiveCompositorEngine,
} from "../../src/native/compositorEngine.ts";
import {
	loadLocalFiles,
	localBase,
	openLocalFile,
} from "../../src/platform/files/localFiles.ts";
import { deleteProjectFolder } from "../../src/project/folders/projectFolders.ts";
import { applyFolder } from "../../src/templates/apply/applyRecord.ts";
import { beginTemplateApply } from "../../src/templates/apply/beginTemplateApply.ts";
import { storePick } from "../../src/templates/apply/filledFilm.ts";
import { listTemplateSlots } from "../../src/templates/snapshot/slotFill.ts";
import { waitForLooks } from "../home/waitForLooks.ts";

/** Fills a template with photos as anybody would, and gives its film. */
export async function filmTemplate(
	template: TemplateModel,
	photos: readonly string[],
	picture: { width: number; height: number; fps: number },
): Promise<Uint8Array> {
	await loadLocalFiles();
	// The engine may be set already, and is then used as it is.
	if (!activeCompositorEngine()) setActiveCompositorEngine();
	const engine = activeCompositorEngine() as CompositorController;
	await engine.initialize();
	// Photos go to the slots by position and start again when they run out: with three photos, the
	// fourth slot gets the first.
	const picks = await Promise.all(
		listTemplateSlots(template.snapshot).map(async ({ slotClipId }, at) => {
			const url = photos[at % photos.length] as string;
			const photo = await (await fetch(url)).blob();
			const file = new File([photo], `${at}.jpg`);
			const pick = await storePick(`cache/picked/${at}/`, file, engine);
			return [slotClipId, pick] as const;
		}),
	);
	// The id is there at once, but the folder may be opened only after `made` has resolved.
	const { applyId, made } = beginTemplateApply(
		template,
		new Map(picks),
		engine,
	);
	await made;
	const folder = applyFolder(applyId);
	const session = await EditorSession.open(folder, engine);
	await waitForLooks(session);
	const outputPath = `${folder}proc/film.mp4`;
	await engine.startCompositorExport({
		...{ outputPath: localBase + outputPath, ...picture },
		...{ bitrate: 8_000_000, audioBitrate: 192_000, muted: false },
	});
	// The bytes are copied into memory first, since the film lies in the folder that is deleted
	// below.
	const file = await openLocalFile(outputPath);
	const bytes = new Uint8Array(await file.arrayBuffer());
	await session.close();
	await deleteProjectFolder(folder);
	return bytes;
}
