import { findItem } from "../../../project/projectDocument.ts";
import type { OpenProject } from "./openProject.ts";

/**
 * Shows one item alone while a tool works on it; resolves with what ends that. A clip
 * of the main track fills the preview; an overlay leaves it, for the tool shows it.
 */
export async function isolateItem(
	session: OpenProject,
	clipId: string,
): Promise<() => Promise<void>> {
	const { engine, playback, sync } = session;
	const found = findItem(session.project.value, clipId);
	if (found?.track !== "videoClips") {
		sync.options = { ...sync.options, isolatedId: clipId };
		sync.syncCompositorStack();
		return async () => {
			sync.options = { ...sync.options, isolatedId: undefined };
			sync.syncCompositorStack();
		};
	}
	await playback.pause();
	await sync.scheduleTimelineSync();
	await engine.compositorIsolateClip(found.index);
	session.clipAlone.value = found.item;
	await playback.showAlone(
		() => findItem(session.project.value, clipId)?.item ?? found.item,
	);
	return async () => {
		await playback.pause();
		await engine.compositorRestoreComposite();
		session.clipAlone.value = undefined;
		await playback.showAlone(undefined);
	};
}
