/*
 * Turns a project document into the map that is stored, and back, older shapes included. Writing
 * puts the tracks first and the other fields after them, with canvas boxes and texts in lists of
 * their own beside the clips. Reading indexes these two lists by id before it reads a clip, joins
 * each clip with its box and text into one item, and then sorts the items into the present tracks.
 * Items pass through a map of known ones, which lets repeated reads share them.
 */
import { areCaptions } from "./captions.ts";
import { lottieTextAssetPath } from "./lottieTextAssetPath.ts";
import { overlayBoxes } from "./overlayBox.ts";
import {
	emptyProject,
	type ProjectDocument,
	trackNames,
} from "./projectDocument.ts";
import {
	maps,
	optional,
	required,
	type StoredMap,
	withoutAbsent,
} from "./storedFields.ts";
import {
	timelineClipFromJson,
	timelineClipToJson,
} from "./timelineClipJson.ts";
import type { OverlayPlacement, TimelineItem } from "./timelineItem.ts";

export function projectDocumentToJson(document: ProjectDocument): StoredMap {
	const map: StoredMap = {};
	for (const track of trackNames)
		map[track] = document[track].map(timelineClipToJson);
	return Object.assign(map, documentFieldsToJson(document));
}

/** Everything of a stored document but its clips. */
function documentFieldsToJson(document: ProjectDocument): StoredMap {
	// Captions give one box for each cue, so one item can lead to several entries in both lists.
	const boxes = overlayBoxes(document);
	const texts = boxes.flatMap(({ id, item }) =>
		item.lottieAssetPath
			? [
					withoutAbsent({
						id,
						assetPath: item.lottieAssetPath,
						customText: textOf(item, id),
						fontFamily: item.fontFamily,
					}),
				]
			: [],
	);
	return withoutAbsent({
		overlays: boxes.map((box) => ({
			id: box.id,
			positionDx: box.posX,
			positionDy: box.posY,
			sizeW: box.sizeW,
			sizeH: box.sizeH,
			rotation: box.rotation,
			startSec: box.startSec,
			endSec: box.endSec,
		})),
		lottieConfigs: texts.length ? texts : undefined,
		nextOverlayId: document.nextOverlayId,
		nextClipId: document.nextClipId,
		nextEffectId: document.nextEffectId,
		nextFilterId: document.nextFilterId,
		nextAudioId: document.nextAudioId,
		canvasWidth: document.canvasWidth,
		canvasHeight: document.canvasHeight,
		createdAt: localIsoText(document.createdAt),
		description: document.description,
		isMuted: document.isMuted || undefined,
		linkMode: document.linkMode || undefined,
	});
}

function textOf(item: TimelineItem, overlayId: string): string {
	// The id of a cue picks the text of that cue; other items fall back to their customText.
	const cue = item.captionCues?.find((cue) => cue.overlayId === overlayId);
	return cue?.text ?? item.customText ?? "";
}

/** Items by what is stored of them. */
export type KnownItems = Map<string, TimelineItem>;

/**
 * The document of a stored map, also of older forms; fails on a missing or wrong field.
 * Documents read with the same `known` share the items that are alike in them.
 */
export function projectDocumentFromJson(
	map: StoredMap,
	known: KnownItems = new Map(),
): ProjectDocument {
	const readItem = itemReader(map, known);
	const clips = (key: string) => maps(map, key).map(readItem);
	const requiredClips = (key: string) => {
		// Reading the clips alone would take an absent list for an empty one.
		required(map, key, "list");
		return clips(key);
	};
	const integer = (key: string) => optional(map, key, "integer") ?? 0;
	const flag = (key: string) => optional(map, key, "flag") ?? false;

	const texts = [...requiredClips("textClips"), ...clips("stickerClips")];
	const effects = clips("effectClips");
	// The key itself decides, even with an empty list: once it is there, all effects stay effects.
	const separateFilters = "filterClips" in map;
	const isEffect = (item: TimelineItem) =>
		separateFilters || item.effectFilePath?.endsWith(".dynamic.hook");
	const media = (item: TimelineItem) => item.mediaOverlayPath !== undefined;
	// Copies only where the flag is missing, so that other items stay the very objects held in
	// `known`.
	const videoUnlessToldOtherwise = (item: TimelineItem) =>
		item.isVideoOverlay === undefined
			? { ...item, isVideoOverlay: true }
			: item;

	return withoutAbsent({
		...emptyProject,
		videoClips: requiredClips("videoClips"),
		textClips: texts.filter((item) => !media(item)),
		effectClips: effects.filter(isEffect),
		filterClips: separateFilters
			? requiredClips("filterClips")
			: effects.filter((item) => !isEffect(item)),
		audioClips: clips("audioClips"),
		videoOverlayClips: [
			...clips("videoOverlayClips"),
			...texts.filter(media),
		].map(videoUnlessToldOtherwise),
		nextOverlayId:
			optional(map, "nextOverlayId", "integer") ??
			integer("nextTextId") + integer("nextStickerId"),
		nextClipId: required(map, "nextClipId", "integer"),
		nextEffectId: integer("nextEffectId"),
		nextFilterId: integer("nextFilterId"),
		nextAudioId: integer("nextAudioId"),
		canvasWidth: optional(map, "canvasWidth", "number"),
		canvasHeight: optional(map, "canvasHeight", "number"),
		createdAt: dateOf(map, "createdAt"),
		description: optional(map, "description", "text"),
		isMuted: flag("isMuted"),
		linkMode: flag("linkMode"),
	});
}

/** Reads items with the canvas boxes and texts that the document keeps beside them. */
function itemReader(
	map: StoredMap,
	known: KnownItems,
): (clip: StoredMap) => TimelineItem {
	const boxes = new Map<string, OverlayPlacement>();
	required(map, "overlays", "list");
	for (const entry of maps(map, "overlays")) {
		const number = (key: string) => required(entry, key, "number");
		// Only checked, not kept: the times are worked out from the item again on writing.
		number("startSec");
		number("endSec");
		boxes.set(required(entry, "id", "text"), {
			posX: number("positionDx"),
			posY: number("positionDy"),
			sizeW: number("sizeW"),
			sizeH: number("sizeH"),
			rotation: number("rotation"),
		});
	}
	const texts = new Map(
		maps(map, "lottieConfigs").map((config): [string, StoredText] => [
			required(config, "id", "text"),
			{
				assetPath: lottieTextAssetPath(required(config, "assetPath", "text")),
				customText: optional(config, "customText", "text") ?? "",
				fontFamily: optional(config, "fontFamily", "text"),
			},
		]),
	);
	return (clip) => {
		const [cue] = maps(clip, "captionCues");
		// The captions of an item share its box and font, so the first cue is enough to find them.
		const id = String(cue?.overlayId ?? clip.overlayId);
		const parts = [clip, boxes.get(id), texts.get(id)] as const;
		// Covers box and text too: a clip that was only moved on the canvas must not get the old
		// item.
		const key = JSON.stringify(parts);
		const item = known.get(key) ?? itemOf(...parts);
		known.set(key, item);
		return item;
	};
}

interface StoredText {
	assetPath: string;
	customText: string;
	fontFamily?: string;
}

function itemOf(
	clip: StoredMap,
	box?: OverlayPlacement,
	text?: StoredText,
): TimelineItem {
	const item = timelineClipFromJson(clip);
	const boxed = box ? { ...item, box } : item;
	// A sticker takes the box but no text or font.
	if (!text || item.stickerAssetPath !== undefined) return boxed;
	// Captions keep their texts in the cues. Without the check, the first cue's text would also
	// become the customText of the whole item.
	return {
		...boxed,
		lottieAssetPath: item.lottieAssetPath ?? text.assetPath,
		customText: areCaptions(item) ? undefined : text.customText,
		fontFamily: text.fontFamily,
	};
}

/** ISO 8601 without a zone: the clock of the phone that wrote it. */
export function localIsoText(date: Date): string {
	// The offset is UTC minus local time in minutes: at two hours ahead it is -120, so 10:00 UTC
	// is moved to 12:00 and printed so. The "Z" is cut off, as it would make the text read as UTC.
	const shifted = new Date(date.getTime() - date.getTimezoneOffset() * 60_000);
	return shifted.toISOString().slice(0, -1);
}

export function dateOf(map: StoredMap, key: string): Date {
	const date = new Date(required(map, key, "text"));
	// An unreadable text gives a Date whose time is NaN and throws nothing by itself.
	if (Number.isNaN(date.getTime())) throw new TypeError(`"${key}" is no date`);
	return date;
}
