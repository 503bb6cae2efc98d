import { findItem } from "../../../project/projectDocument.ts";
import type { OpenProject } from "../film/openProject.ts";
import { standingOf } from "../timeline/canvas/clipStanding.ts";

/**
 * Shows one clip or overlay alone, as large as it fits, while a tool works on it; resolves
 * with what ends that.
 */
export async function isolateItem(
	session: OpenProject,
	clipId: string,
): Promise<() => Promise<void>> {
	const { engine, playback, sync } = session;
	const find = () => findItem(session.project.value, clipId);
	const found = find();
	if (!found) return async () => {};
	const isClip = found.track === "videoClips";
	await playback.pause();
	if (!isClip) sync.options = { ...sync.options, isolatedId: clipId };
	await sync.scheduleTimelineSync();
	// The engine gets an overlay behind all clips.
	const { length } = session.project.value.videoClips;
	await engine.compositorIsolateClip(
		isClip ? found.index : length,
		standingOf(found.item),
	);
	session.clipAlone.value = found.item;
	await playback.showAlone(() => find()?.item ?? found.item);
	return async () => {
		await playback.pause();
		await engine.compositorRestoreComposite();
		sync.options = { ...sync.options, isolatedId: undefined };
		if (!isClip) await sync.scheduleTimelineSync();
		session.clipAlone.value = undefined;
		await playback.showAlone(undefined);
	};
}
