import { z } from "zod";
import { isPlainPath } from "../filePath.ts";
import { pictureValues, soundValues } from "../itemValues.ts";
import { listOf, smallRecord } from "../smallChecks.ts";

/*
 * A film that others fill with their own pictures, as it is stored: the film's own document,
 * key for key, without anything of its author's phone. Templates are other people's input:
 * what passes here names nothing but shipped files and the template's own.
 */

/** What a phone writes; newer ones may not be understood here. */
export const templateVersion = 1;

/** In characters of JSON. */
export const longestTemplate = 256_000;

const mostClips = 500;
const mostKeyframes = 2000;
const longestSec = 4 * 3600;

const id = z.string().regex(/^[\w-]{1,80}$/);
const name = z.string().regex(/^[A-Za-z][\w.]{0,60}$/);
const seconds = z.number().min(-longestSec).max(longestSec);
const length = z.number().min(0).max(longestSec);
const part = z.number().min(-100).max(100);
const share = z.number().min(0).max(1);
const percent = z.int().min(0).max(1000);
const pixels = z.number().min(1).max(16384);
const words = z.string().max(5000);

const startsWith = (folders: readonly string[]) =>
	z
		.string()
		.max(300)
		.refine(
			(path) =>
				isPlainPath(path) && folders.some((folder) => path.startsWith(folder)),
			"leads elsewhere",
		);

const shipped = ["assets/", "packages/"];
const shippedFile = startsWith(shipped);

/** Numbers that items have, in percent where sliders have no steps of their own. */
function valuesOf<Name extends string>(
	kind: Readonly<Record<Name, { range: object }>>,
) {
	const values = {} as Record<Name, z.ZodOptional<typeof length>>;
	for (const name in kind)
		values[name] = ("step" in kind[name].range ? length : percent).optional();
	return values;
}

const keyframe = z.object({
	t: seconds,
	v: z.number().min(-1e6).max(1e6),
	e: z.string().max(40).optional(),
});

const uniform = z.union([z.number(), z.boolean(), z.array(z.number()).max(16)]);

/** What is checked of a template depends on its id: its media lie in a folder of that name. */
function schemaFor(tid: string) {
	const media = startsWith([...shipped, `tpl/${tid}/`]);
	const slotInfo = z.object({
		/** Whoever uses the template puts something of their own here. */
		isReplaceable: z.boolean(),
		/** Where the media lie that stay. */
		assetUrl: media.optional(),
		/** So much of a video is needed to fill it. */
		slotMinSourceDurationSec: length.optional(),
	});
	const clip = z.object({
		clipId: id,
		durationSec: length,
		startSec: seconds.optional(),
		/** Where a song of the app begins; all other media are cut. */
		trimStartSec: length.optional(),
		slotInfo: slotInfo.optional(),
		...valuesOf(pictureValues),
		filterIntensity: percent.optional(),
		effectFilePath: shippedFile.optional(),
		overlayId: id.optional(),
		stickerAssetPath: media.optional(),
		lottieAssetPath: shippedFile.optional(),
		isVideoOverlay: z.boolean().optional(),
		chromaKeyTransparent: z.boolean().optional(),
		tuneValues: smallRecord(name, z.number().min(-1000).max(1000)).optional(),
		canvasTransformDx: part.optional(),
		canvasTransformDy: part.optional(),
		canvasTransformScale: part.optional(),
		canvasTransformRotation: part.optional(),
		canvasTransformMirrored: z.boolean().optional(),
		cropLeft: share.optional(),
		cropTop: share.optional(),
		cropRight: share.optional(),
		cropBottom: share.optional(),
		speedFactor: z.number().min(0.01).max(100).optional(),
		speedSegments: z
			.array(
				z.object({
					sourceEndSec: length,
					speed: z.number().min(0.01).max(100),
				}),
			)
			.max(mostClips)
			.optional(),
		...valuesOf(soundValues),
		audioFilter: name.optional(),
		animationStartFilePath: shippedFile.optional(),
		animationEndFilePath: shippedFile.optional(),
		animationComboFilePath: shippedFile.optional(),
		animationStartDurationSec: length.optional(),
		animationEndDurationSec: length.optional(),
		animationComboStartSec: length.optional(),
		animationComboEndSec: length.optional(),
		keyframeTimes: z.array(seconds).max(mostKeyframes).optional(),
		keyframes: smallRecord(name, listOf(keyframe, mostKeyframes)).optional(),
		transitionShaderPath: shippedFile.optional(),
		transitionDurationSec: length.optional(),
		transitionUniforms: smallRecord(name, uniform).optional(),
		lastAiEditPrompt: words.optional(),
		lastAiEditModel: z.string().max(100).optional(),
	});
	const clips = listOf(clip, mostClips).default([]);
	return z.object({
		schemaVersion: z.int().min(0).default(1),
		videoClips: clips,
		textClips: clips,
		effectClips: clips,
		filterClips: clips,
		audioClips: clips,
		videoOverlayClips: clips,
		/** Where overlays lie on the canvas. */
		overlays: listOf(
			z.object({
				id,
				positionDx: part,
				positionDy: part,
				sizeW: part,
				sizeH: part,
				rotation: part,
				startSec: seconds,
				endSec: seconds,
			}),
			2 * mostClips,
		).default([]),
		/** What the animated texts say. */
		lottieConfigs: listOf(
			z.object({
				overlayId: id,
				lottieAssetPath: shippedFile,
				text: words,
				isReplaceable: z.boolean(),
				fontFamily: z
					.string()
					.regex(/^[\p{L}\p{N}][\p{L}\p{N} ._-]{0,80}$/u)
					.optional(),
			}),
			mostClips,
		).default([]),
		canvasWidth: pixels.optional(),
		canvasHeight: pixels.optional(),
		isMuted: z.boolean().optional(),
		linkMode: z.boolean().optional(),
	});
}

export type TemplateProject = z.output<ReturnType<typeof schemaFor>>;
export type TemplateClip = TemplateProject["videoClips"][number];
export type TemplateSlotInfo = NonNullable<TemplateClip["slotInfo"]>;

/** The template of a stored map; fails with the place where it is wrong. */
export function readTemplateProject(
	stored: unknown,
	tid: string,
): TemplateProject {
	if (JSON.stringify(stored).length > longestTemplate)
		throw new RangeError("This template is too long");
	return schemaFor(tid).parse(stored);
}
