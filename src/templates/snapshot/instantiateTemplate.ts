import {
	type TemplateClip,
	type TemplateProject,
	templateVersion,
} from "../../../protocol/templates/templateProject.ts";
import { firstFreeTrackRow } from "../../editor/video/timeline/tracks/lanes.ts";
import { withMainTrack } from "../../editor/video/timeline/tracks/mainTrack.ts";
import {
	type ProjectDocument,
	trackNames,
} from "../../project/projectDocument.ts";
import {
	localIsoText,
	projectDocumentFromJson,
} from "../../project/projectDocumentJson.ts";
import type { StoredMap } from "../../project/storedFields.ts";
import { itemEndSec, type TimelineItem } from "../../project/timelineItem.ts";
import { mediaInPlace, soundInPlace } from "./mediaInPlace.ts";
import { aspectOf, defaultCanvas, type TemplateSlotFill } from "./slotFill.ts";
import { TemplateApplyException } from "./templateApplyException.ts";

/** What a film names the clips of its template, and their boxes: alike however it is filled. */
interface FilmIds {
	clips: ReadonlyMap<string, string>;
	overlays: ReadonlyMap<string, string>;
}

/** What the user has put into a template, and what of it they don't want. */
interface TemplateContents {
	fills: readonly TemplateSlotFill[];
	/** What texts say instead, by their overlays. */
	texts: ReadonlyMap<string, string>;
	/** Texts that are left out, by their overlays. */
	hiddenTexts?: ReadonlySet<string>;
	/** Other sounds, by their clips. */
	sounds?: ReadonlyMap<string, string>;
}

export function filmIdsOf(template: TemplateProject): FilmIds {
	const clips = new Numbered("clip");
	const overlays = new Numbered("overlay");
	for (const track of trackNames)
		for (const { clipId } of template[track]) clips.of(clipId);
	for (const { overlayId } of [
		...template.textClips,
		...template.videoOverlayClips,
		...template.lottieConfigs,
	])
		if (overlayId) overlays.of(overlayId);
	return { clips: clips.known, overlays: overlays.known };
}

/**
 * The template as a film with the user's own media and words in its places. Whatever was
 * designed for a place stays: how long it is, how it moves, looks and passes into the next.
 */
export function instantiateTemplate(
	template: TemplateProject,
	{
		fills,
		texts,
		hiddenTexts = new Set(),
		sounds = new Map(),
	}: TemplateContents,
): ProjectDocument {
	const { schemaVersion } = template;
	if (schemaVersion > templateVersion)
		throw new TemplateApplyException(
			"invalidTemplate",
			`Template schemaVersion ${schemaVersion} is newer than supported ${templateVersion}.`,
		);
	const ids = filmIdsOf(template);
	const fillOf = new Map(fills.map((fill) => [fill.slotClipId, fill]));
	const boxes = new Map(template.overlays.map((box) => [box.id, box]));
	const width = template.canvasWidth ?? defaultCanvas.width;
	const height = template.canvasHeight ?? defaultCanvas.height;

	const copy = (clip: TemplateClip, changes: StoredMap = {}): StoredMap => {
		const { slotInfo: _, ...designed } = clip;
		const { overlayId } = clip;
		return {
			label: "",
			startSec: 0,
			trimStartSec: 0,
			contentDurationSec: clip.durationSec,
			contentOffsetSec: 0,
			fps: 0,
			...designed,
			...changes,
			clipId: ids.clips.get(clip.clipId),
			overlayId: overlayId && ids.overlays.get(overlayId),
		};
	};

	const filled = (clip: TemplateClip): StoredMap => {
		const { pickedAsset, aiApplied } = fillOf.get(clip.clipId) ?? {};
		return {
			...mediaInPlace(clip, pickedAsset, aspectOf(template, clip.clipId)),
			// Until a model has filmed it, too, it shows what was picked.
			...(aiApplied
				? undefined
				: { lastAiEditPrompt: undefined, lastAiEditModel: undefined }),
		};
	};

	const videoClips = template.videoClips.map((clip) => {
		if (isOpen(clip)) return copy(clip, filled(clip));
		return copy(clip, template.isMuted ? { audioVolume: 0 } : {});
	});
	const isShown = ({ overlayId = "" }) => !hiddenTexts.has(overlayId);
	const startOf = ({ overlayId = "", startSec }: TemplateClip) => ({
		startSec: boxes.get(overlayId)?.startSec ?? startSec ?? 0,
	});
	const wordsOf = ({ overlayId, isReplaceable, text }: TemplateText) =>
		(isReplaceable ? texts.get(overlayId) : undefined) ?? text;
	const labels = new Map(
		template.lottieConfigs.map((text) => [text.overlayId, wordsOf(text)]),
	);
	const textClips = template.textClips.filter(isShown).map((clip) => {
		const label = labels.get(clip.overlayId ?? "")?.trim() ?? "";
		return copy(clip, { ...startOf(clip), label });
	});
	const plain = (clips: TemplateClip[]) => clips.map((clip) => copy(clip));
	const effectClips = plain(template.effectClips);
	const filterClips = plain(template.filterClips);
	const audioClips = template.audioClips.map((clip) =>
		copy(clip, soundInPlace(clip, sounds.get(clip.clipId))),
	);
	// Places over the film may stay empty.
	const overlaid = template.videoOverlayClips.filter(
		(clip) => !isOpen(clip) || fillOf.get(clip.clipId)?.pickedAsset,
	);
	const videoOverlayClips = overlaid.map((clip) => {
		const isVideoOverlay = isOpen(clip)
			? fillOf.get(clip.clipId)?.pickedAsset?.type === "video"
			: clip.isVideoOverlay;
		const { isImage: _, ...media }: StoredMap = isOpen(clip)
			? filled(clip)
			: {};
		return copy(clip, { ...startOf(clip), ...media, isVideoOverlay });
	});
	const lottieConfigs = template.lottieConfigs.filter(isShown).map((text) => ({
		id: ids.overlays.get(text.overlayId),
		assetPath: text.lottieAssetPath,
		customText: wordsOf(text),
		fontFamily: text.fontFamily,
	}));
	const film = projectDocumentFromJson({
		videoClips,
		textClips,
		effectClips,
		filterClips,
		audioClips,
		videoOverlayClips,
		lottieConfigs,
		overlays: template.overlays.map((box) => ({
			...box,
			id: ids.overlays.get(box.id) ?? box.id,
		})),
		nextClipId: ids.clips.size,
		nextOverlayId: ids.overlays.size,
		// The one that the pictures were cut for.
		canvasWidth: width,
		canvasHeight: height,
		createdAt: localIsoText(new Date()),
		linkMode: template.linkMode,
	});
	return {
		...withMainTrack(film, film.videoClips),
		textClips: inLanes(film.textClips),
		effectClips: inLanes(film.effectClips),
		filterClips: inLanes(film.filterClips),
		audioClips: inLanes(film.audioClips),
		videoOverlayClips: inLanes(film.videoOverlayClips),
	};
}

type TemplateText = TemplateProject["lottieConfigs"][number];

const isOpen = ({ slotInfo }: TemplateClip) => slotInfo?.isReplaceable === true;

/** What was over something else stays there, and nothing lies on another item in the timeline. */
function inLanes(items: readonly TimelineItem[]): TimelineItem[] {
	const placed: TimelineItem[] = [];
	for (const item of items) {
		const rowIndex = firstFreeTrackRow(placed, item.startSec, itemEndSec(item));
		placed.push({ ...item, rowIndex });
	}
	return placed;
}

/** New ids for old ones: "clip_0", "clip_1", ... */
class Numbered {
	readonly known = new Map<string, string>();

	constructor(private readonly series: string) {}

	of(id: string): string {
		const found = this.known.get(id) ?? `${this.series}_${this.known.size}`;
		this.known.set(id, found);
		return found;
	}
}
