/*
 * Turns a film into a template: the film is stored as JSON once, and each clip is then rebuilt
 * from its stored map and its live item. Looks are renamed to what the app ships, a slotInfo says
 * whether others replace the clip or where its media lie, and a fixed list of keys decides what is
 * kept. Captions, their boxes and sounds without a path for everybody are left out. The film
 * itself is only read.
 */
import { pictureValues, soundValues } from "../../../protocol/itemValues.ts";
import type {
	TemplateClip,
	TemplateProject,
	TemplateSlotInfo,
} from "../../../protocol/templates/templateProject.ts";
import { templateVersion } from "../../../protocol/templates/templateProject.ts";
import {
	animationAsset,
	effectAsset,
	filterAsset,
} from "../../editor/looks/effectAssets.ts";
import { animationSpan } from "../../editor/video/timeline/times/clipAnimations.ts";
import { usedSourceSeconds } from "../../editor/video/timeline/times/clipSpeed.ts";
import type { ProjectDocument } from "../../project/projectDocument.ts";
import { projectDocumentToJson } from "../../project/projectDocumentJson.ts";
import {
	maps,
	type StoredMap,
	withoutAbsent,
} from "../../project/storedFields.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";

/** What of a film becomes whose. */
interface Publishing {
	/** Where the media lie now that stay in the template, by clip. */
	uploaded: ReadonlyMap<string, string>;
	/** The clips that others replace. */
	replaceableClips: ReadonlySet<string>;
	/** The texts that others may change, by overlay. */
	replaceableTexts: ReadonlySet<string>;
}

/** What a template keeps of a clip, in the order in which it is stored. */
const kept = [
	"clipId",
	"durationSec",
	"startSec",
	"slotInfo",
	...Object.keys(pictureValues),
	"filterIntensity",
	"effectFilePath",
	"overlayId",
	"stickerAssetPath",
	"lottieAssetPath",
	"isVideoOverlay",
	"chromaKeyTransparent",
	"tuneValues",
	"canvasTransformDx",
	"canvasTransformDy",
	"canvasTransformScale",
	"canvasTransformRotation",
	"canvasTransformMirrored",
	"cropLeft",
	"cropTop",
	"cropRight",
	"cropBottom",
	"speedFactor",
	"speedSegments",
	...Object.keys(soundValues),
	"audioFilter",
	"animationStartFilePath",
	"animationEndFilePath",
	"animationComboFilePath",
	"animationStartDurationSec",
	"animationEndDurationSec",
	"animationComboStartSec",
	"animationComboEndSec",
	"keyframeTimes",
	"keyframes",
	"transitionShaderPath",
	"transitionDurationSec",
	"transitionUniforms",
	"lastAiEditPrompt",
	"lastAiEditModel",
];

/** The film as others can fill it: nothing in it leads to its author's phone. */
export function templateOf(
	film: ProjectDocument,
	{ uploaded, replaceableClips, replaceableTexts }: Publishing,
): TemplateProject {
	const stored = projectDocumentToJson(film);
	const clips = (
		track: string,
		slotOf: (item: TimelineItem) => TemplateSlotInfo | undefined = () =>
			undefined,
	): TemplateClip[] => {
		// The cast only lets a track's name be used as a key. Stored maps and live items are
		// paired by their index, so both must be in the same order, and nothing may be filtered
		// out before this point.
		const items = film[track as "videoClips"];
		return maps(stored, track).map((clip, at) => {
			const item = items[at] as TimelineItem;
			// The span is worked out from the live item and replaces what the stored clip has
			// under these two keys; an end at 0 becomes undefined.
			const [fromSec, toSec] = animationSpan(item, "combo");
			const moving = {
				...withShippedLooks(clip, track),
				// Nobody draws out what others have cut.
				animationComboStartSec: fromSec || undefined,
				animationComboEndSec: toSec || undefined,
			};
			return keptOf(moving, slotOf(item));
		});
	};
	const slotOf =
		(needsLength: (item: TimelineItem) => boolean) => (item: TimelineItem) => {
			// A replaceable clip asks for as much source as it plays: 4 s at speed 2 need 8 s.
			// Overlays that are no videos ask for no length. A clip that stays gets the path of
			// its upload, if there is one.
			const { clipId } = item;
			return replaceableClips.has(clipId)
				? withoutAbsent({
						isReplaceable: true,
						slotMinSourceDurationSec: needsLength(item)
							? usedSourceSeconds(item)
							: undefined,
					})
				: withoutAbsent({
						isReplaceable: false,
						assetUrl: uploaded.get(clipId),
					});
		};
	const soundOf = (item: TimelineItem): TemplateSlotInfo => ({
		isReplaceable: false,
		assetUrl: soundPath(item, uploaded),
	});
	// A text with captionCues is a caption and stays out. Its clip is dropped by clipId only after
	// clips() has run, as the pairing there needs the full track.
	const words = film.textClips.filter(({ captionCues }) => !captionCues);
	const isSaid = new Set(words.map(({ clipId }) => clipId));
	return withoutAbsent({
		schemaVersion: templateVersion,
		videoClips: clips(
			"videoClips",
			slotOf(() => true),
		),
		textClips: clips("textClips").filter(({ clipId }) => isSaid.has(clipId)),
		effectClips: clips("effectClips"),
		filterClips: clips("filterClips"),
		// Sound that only the author's phone has would be silence.
		audioClips: clips("audioClips", soundOf)
			.map((clip, at) => {
				// The index still fits film.audioClips because sounds without a path are filtered
				// out only after this step. A start of 0 is not written.
				const { trimStartSec } = film.audioClips[at] as TimelineItem;
				return trimStartSec ? { ...clip, trimStartSec } : clip;
			})
			.filter(({ slotInfo }) => slotInfo?.assetUrl),
		videoOverlayClips: clips(
			"videoOverlayClips",
			slotOf(({ isVideoOverlay }) => isVideoOverlay === true),
		),
		overlays: boxesOf(film, stored),
		lottieConfigs: maps(stored, "lottieConfigs")
			.filter(({ id }) => words.some(({ overlayId }) => overlayId === id))
			.map((text) =>
				withoutAbsent({
					overlayId: text.id as string,
					lottieAssetPath: text.assetPath as string,
					text: text.customText as string,
					isReplaceable: replaceableTexts.has(text.id as string),
					fontFamily: text.fontFamily as string | undefined,
				}),
			),
		canvasWidth: film.canvasWidth,
		canvasHeight: film.canvasHeight,
		isMuted: film.isMuted || undefined,
		linkMode: film.linkMode || undefined,
	});
}

/** Films name looks by where a phone once copied them; everybody has what the app ships. */
function withShippedLooks(stored: StoredMap, track: string): StoredMap {
	// Effects and filters share the key effectFilePath, so the track decides which of the two
	// lookups is right.
	const assetOf = {
		effectFilePath: track === "effectClips" ? effectAsset : filterAsset,
		animationStartFilePath: animationAsset,
		animationEndFilePath: animationAsset,
		animationComboFilePath: animationAsset,
	};
	const clip = { ...stored };
	for (const [key, asset] of Object.entries(assetOf))
		if (clip[key]) clip[key] = asset(clip[key] as string);
	return clip;
}

/**
 * Only keys listed in kept get through: a new field of a clip stays out of templates until its key
 * is there. The slotInfo given here replaces a stored one, and a start of 0 becomes undefined, to
 * be read as the beginning.
 */
function keptOf(stored: StoredMap, slotInfo?: TemplateSlotInfo): TemplateClip {
	const clip = {
		...stored,
		slotInfo,
		startSec: stored.startSec || undefined,
	} as StoredMap;
	return withoutAbsent(
		Object.fromEntries(kept.map((key) => [key, clip[key]])),
	) as TemplateClip;
}

/** Captions stay with their author, and so do their boxes. */
function boxesOf(
	{ textClips, videoOverlayClips }: ProjectDocument,
	stored: StoredMap,
): TemplateProject["overlays"] {
	// Only the overlayId of the clips themselves is gathered. Ids inside captionCues are not, so a
	// box that only a cue names finds no owner and is dropped.
	const owners = new Set(
		[...textClips, ...videoOverlayClips].map(({ overlayId }) => overlayId),
	);
	return (maps(stored, "overlays") as TemplateProject["overlays"]).filter(
		({ id }) => owners.has(id),
	);
}

/** Shipped sounds are everywhere; all others must have been uploaded. */
function soundPath(
	{ clipId, audioFilePath }: TimelineItem,
	uploaded: ReadonlyMap<string, string>,
): string | undefined {
	// An upload goes before the shipped path. A path on the phone gives undefined, and templateOf
	// then drops the sound.
	const isShipped = audioFilePath?.startsWith("assets/");
	return uploaded.get(clipId) ?? (isShipped ? audioFilePath : undefined);
}
