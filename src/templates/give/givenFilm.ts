import { wholePicture } from "../../../engine/render/placement.ts";
import {
	longestTemplate,
	readTemplateProject,
	type TemplateProject,
} from "../../../protocol/templates/templateProject.ts";
import { templateFolder } from "../../../protocol/templates/templates.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import {
	type ProjectState,
	snapshotProjectDocument,
} from "../../project/projectDocument.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { templateOf } from "../snapshot/templateOf.ts";
import { heardParts } from "./heardParts.ts";

/** What others may put their own in place of, by clips and by overlays. */
export interface Replaceable {
	clips: ReadonlySet<string>;
	texts: ReadonlySet<string>;
}

/** Something of the film that others get with it, and its name among the template's files. */
export interface SentMedia {
	name: string;
	kind: "clip" | "picture" | "sound" | "sticker";
	item: TimelineItem;
	/** Whether the film lets anybody hear its sound. */
	isHeard: boolean;
}

interface GivenFilm {
	template: TemplateProject;
	media: SentMedia[];
}

const isShipped = (path?: string) => path?.startsWith("assets/") === true;

/** Stickers from a service, or from the template that the film was made of. */
const isFetched = (path = "") => /^(stickers|tpl)\//.test(path);

const isHeardIn = ({ isMuted }: ProjectState, item: TimelineItem): boolean =>
	!isMuted && heardParts(item).length > 0;

/** Sounds of the user's own that others hear: nobody but them knows whose they are. */
export const broughtSounds = (film: ProjectState) =>
	film.audioClips.filter(
		(sound) =>
			sound.audioFilePath &&
			!isShipped(sound.audioFilePath) &&
			isHeardIn(film, sound),
	);

/**
 * The film as those see it who look for a template: without the sound of clips that they will
 * replace, and without captions, which are of what its author says.
 */
export function shownFilm(
	film: ProjectState,
	replaced: ReadonlySet<string>,
): ProjectState {
	const asReplaced = (item: TimelineItem): TimelineItem =>
		replaced.has(item.clipId)
			? {
					...item,
					audioVolume: 0,
					keyframes: { ...item.keyframes, audioVolume: [] },
				}
			: item;
	return {
		...film,
		videoClips: film.videoClips.map(asReplaced),
		videoOverlayClips: film.videoOverlayClips.map(asReplaced),
		textClips: film.textClips.filter(({ captionCues }) => !captionCues),
	};
}

/** The film as a template, before any of its media is there; fails when it is too long for one. */
export function givenFilm(
	film: ProjectState,
	tid: string,
	{ clips, texts }: Replaceable,
): GivenFilm {
	const media: SentMedia[] = [];
	const send = (name: string, kind: SentMedia["kind"], item: TimelineItem) =>
		media.push({
			name: `assets/${name}`,
			kind,
			item,
			isHeard: isHeardIn(film, item),
		});
	const fixed = (item: TimelineItem) => !clips.has(item.clipId);
	for (const item of film.videoClips.filter(fixed))
		send(`clip_video_${item.clipId}.mp4`, "clip", item);
	for (const item of film.videoOverlayClips.filter(fixed))
		if (item.isVideoOverlay)
			send(`clip_overlay_${item.clipId}.mp4`, "clip", item);
		else send(`clip_overlay_${item.clipId}.png`, "picture", item);
	for (const item of broughtSounds(film))
		send(`clip_audio_${item.clipId}.m4a`, "sound", item);
	for (const item of film.textClips)
		if (isFetched(item.stickerAssetPath))
			send(`sticker_${item.clipId}.gif`, "sticker", item);
	const folder = templateFolder(tid);
	const uploaded = new Map(
		media.map(({ item, name }) => [item.clipId, folder + name]),
	);
	// They are sent without what was cropped off.
	const asSent = (item: TimelineItem) =>
		uploaded.has(item.clipId)
			? {
					...item,
					canvasTransform: { ...item.canvasTransform, ...wholePicture },
				}
			: item;
	const template = templateOf(
		snapshotProjectDocument({
			...film,
			videoClips: film.videoClips.map(asSent),
			videoOverlayClips: film.videoOverlayClips.map(asSent),
			// What is silent here would sound in the films of others, which nobody has muted.
			audioClips: film.audioClips
				.filter((sound) => isHeardIn(film, sound))
				// They are sent with their voice effect, from where they are heard.
				.map((sound) =>
					uploaded.has(sound.clipId)
						? { ...sound, audioFilter: undefined, trimStartSec: 0 }
						: sound,
				),
			textClips: film.textClips.map((item) =>
				uploaded.has(item.clipId)
					? { ...item, stickerAssetPath: uploaded.get(item.clipId) }
					: item,
			),
		}),
		{ uploaded, replaceableClips: clips, replaceableTexts: texts },
	);
	const text = JSON.stringify(template);
	if (text.length > longestTemplate)
		throw new UserMessageError(appStrings.filmTooLongForTemplate);
	// The server asks the same of it, but only once all is sent.
	return { template: readTemplateProject(JSON.parse(text), tid), media };
}
