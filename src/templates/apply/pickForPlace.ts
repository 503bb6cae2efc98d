import { processPicked } from "../../editor/jobs/processPicked.tsx";
import { usedSourceSeconds } from "../../editor/video/timeline/times/clipSpeed.ts";
import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { changeItem } from "../../project/projectDocument.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { neverCovers, processUi } from "../../ui/process/processUi.ts";
import { aiPlacesOf, isForModel, toBeDrawn } from "./aiPlaces.ts";
import { choosePart, withCrop } from "./ChoosePart.tsx";
import { drawStyles } from "./drawStyles.ts";
import { frameOf } from "./movedCrop.ts";
import { orderAiEdit } from "./orderAiEdit.ts";
import type { TemplateApply } from "./templateApply.ts";

/** Lets the user choose something else for a place; call it straight from a tap. */
export async function pickForPlace(
	apply: TemplateApply,
	slotClipId: string,
): Promise<void> {
	const screen = layers.top;
	const [picked] = await pickMedia();
	if (!picked) return;
	let isPhoto = false;
	let isFilled = false;
	await processPicked(async () => {
		isPhoto = await apply.fill(slotClipId, picked);
		isFilled = true;
	});
	if (!isFilled) return;
	await processUi(() => makeAnew(apply, slotClipId, isPhoto), {
		delay: neverCovers,
	});
	if (layers.top === screen) await playPlace(apply, slotClipId);
}

/** Shows what is new in the film, unless the user has gone on meanwhile. */
async function playPlace(
	apply: TemplateApply,
	slotClipId: string,
): Promise<void> {
	const { session } = apply;
	const { playback, toolbox, selectedId } = session;
	const clip = apply.clipOf(slotClipId);
	const isElsewhere =
		playback.isPlaying.value ||
		toolbox.open.value !== undefined ||
		![undefined, clip?.clipId].includes(selectedId.value);
	if (!clip || isElsewhere) return;
	// It may have been empty before.
	session.selectTimelineItem(clip.clipId);
	await session.sync.scheduleTimelineSync();
	await playback.playPreviewRange(clip.startSec, clip.durationSec, {
		loops: true,
	});
}

/** As the template's author had theirs made anew; what costs something is asked for first. */
async function makeAnew(
	apply: TemplateApply,
	slotClipId: string,
	isPhoto: boolean,
): Promise<void> {
	const places = await aiPlacesOf(apply.template);
	const place = places.find((place) => place.slotClipId === slotClipId);
	if (place?.style) {
		await apply.noteAiJob(slotClipId, toBeDrawn);
		return drawStyles(apply);
	}
	const clip = apply.clipOf(slotClipId);
	const { slots } = apply.record.value;
	const slot = slots.find((slot) => slot.slotClipId === slotClipId);
	if (!place || !clip || slot?.pickedAsset?.type !== "video") return;
	if (!isForModel(place)) return;
	if (!(await choosesPart(apply, clip, isPhoto))) return;
	const { projectFolder } = apply.session;
	const job = await orderAiEdit(
		projectFolder,
		apply.clipOf(slotClipId) ?? clip,
		place,
	);
	if (job) await apply.noteAiJob(slotClipId, job);
}

/** What is made anew can't be changed once it is paid; false for who goes back. */
async function choosesPart(
	apply: TemplateApply,
	clip: TimelineItem,
	isPhoto: boolean,
): Promise<boolean> {
	const { session } = apply;
	const path = apply.mediaOf(clip);
	if (!path) return true;
	const { clipId, contentOffsetSec } = clip;
	const partSec = usedSourceSeconds(clip);
	const seen = await choosePart({
		path,
		width: clip.sourceWidth,
		height: clip.sourceHeight,
		aspect: frameOf(clip, session.project.value).aspect,
		// A photo has become a film by now, which is the same from end to end.
		durationSec: isPhoto ? partSec : clip.contentDurationSec,
		partSec,
		first: { startSec: contentOffsetSec + clip.trimStartSec },
	});
	if (!seen) return false;
	const { startSec, crop } = seen;
	await session.edit("trim", (project) =>
		changeItem(project, clipId, (item) => ({
			...withCrop(item, crop),
			trimStartSec: isPhoto
				? item.trimStartSec
				: startSec - item.contentOffsetSec,
		})),
	);
	return true;
}
