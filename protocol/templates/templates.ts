import type { TemplateClip, TemplateProject } from "./templateProject.ts";

/** Where a template's files lie for everybody, by their names. */
export const templateFolder = (tid: string) => `tpl/${tid}/`;

export const previewName = "preview.mp4";
export const thumbnailName = "thumbnail.png";

/** Where its author sends them before it is published, and the template itself beside them. */
export const templateUploads = (tid: string) => `remote/tpl/${tid}/`;
export const projectName = "template.json";

/** The sound of a clip that stays in a template, by itself: for whoever hears whose songs they are. */
export const soundOfClip = (clipName: string) =>
	clipName.replace(/clip_(\w+)\.mp4$/, "heard_$1.m4a");
export const isSoundOfClip = (name: string) =>
	/^assets\/heard_\w+\.m4a$/.test(name);

/** In links by which the operator opens a template like everybody will: its id and a key. */
export const lookParameter = "look";

export const templateSorts = ["newest", "mostLiked"] as const;
export type TemplateSort = (typeof templateSorts)[number];

/** Only the server approves. */
export type TemplateStatus = "private" | "pending" | "approved" | "rejected";

/** So many come at once. */
export const templatesPerPage = 20;

export const longestTemplateName = 80;
export const longestDescription = 1000;

/** What is known of a template without its film. */
export interface TemplateFacts {
	totalDurationSec: number;
	canvasWidth: number;
	canvasHeight: number;
	slotCountVideo: number;
	slotCountText: number;
	slotCountImageOverlay: number;
}

/** Who likes a template and keeps it. */
export interface TemplateMarks {
	id: string;
	likeCount: number;
	isLikedByMe: boolean;
	isSavedByMe: boolean;
}

/** A template as lists show it. */
export interface TemplateSummary extends TemplateFacts, TemplateMarks {
	name: string;
	description: string;
	/** None for those that come with the app. */
	authorUserId: string | null;
	/** As they call themselves; null when they don't. */
	authorName: string | null;
	/** The address of their photo. */
	authorPhoto: string | null;
	/** Paths of shared files; null where it has none. */
	previewR2Url: string | null;
	thumbnailR2Url: string | null;
	status: TemplateStatus;
}

/** So much is needed to show one among others. */
export type TemplateCard = Pick<
	TemplateSummary,
	| "id"
	| "name"
	| "authorUserId"
	| "authorName"
	| "authorPhoto"
	| "totalDurationSec"
	| "canvasWidth"
	| "canvasHeight"
	| "previewR2Url"
	| "thumbnailR2Url"
> &
	Partial<
		Pick<
			TemplateSummary,
			"status" | "description" | "slotCountVideo" | "slotCountImageOverlay"
		>
	>;

export interface TemplateModel extends TemplateSummary {
	snapshot: TemplateProject;
}

const isOpen = ({ slotInfo }: TemplateClip) => slotInfo?.isReplaceable === true;

export function templateFacts(template: TemplateProject): TemplateFacts {
	const { videoClips, videoOverlayClips, lottieConfigs, overlays } = template;
	const filmSec = videoClips.reduce((sum, clip, at) => {
		const isLast = at === videoClips.length - 1;
		const shared = isLast ? 0 : (clip.transitionDurationSec ?? 0);
		return sum + clip.durationSec - shared;
	}, 0);
	const ends = [
		...template.textClips,
		...template.effectClips,
		...template.filterClips,
		...template.audioClips,
	].map(({ startSec = 0, durationSec }) => startSec + durationSec);
	return {
		totalDurationSec: Math.max(
			filmSec,
			...ends,
			...overlays.map(({ endSec }) => endSec),
		),
		canvasWidth: template.canvasWidth ?? 1080,
		canvasHeight: template.canvasHeight ?? 1920,
		slotCountVideo: videoClips.filter(isOpen).length,
		slotCountText: lottieConfigs.filter(({ isReplaceable }) => isReplaceable)
			.length,
		slotCountImageOverlay: videoOverlayClips.filter(isOpen).length,
	};
}

/** The names of the template's own files that its film needs. */
export function ownFilesOf(template: TemplateProject, tid: string): string[] {
	const folder = templateFolder(tid);
	const clips = [
		...template.videoClips,
		...template.textClips,
		...template.audioClips,
		...template.videoOverlayClips,
	];
	const paths = clips.flatMap(({ slotInfo, stickerAssetPath }) => [
		slotInfo?.assetUrl,
		stickerAssetPath,
	]);
	const own = paths.filter((path) => path?.startsWith(folder)) as string[];
	return [...new Set(own)].map((path) => path.slice(folder.length));
}
