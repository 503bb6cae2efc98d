import { expect, test } from "vitest";
import { trailTurnedBack } from "../../../../../engine/models/faces/turnedPictures.ts";
import type { FollowedFaces } from "../../../../../engine/models/filmFaces/faceTrails.ts";
import { emptyEngineProject } from "../../../../../engine/project/engineProject.ts";
import type {
	BoxFields,
	ClipTransform,
} from "../../../../../engine/protocol/stack.ts";
import { transformPoint } from "../../../../../engine/render/matrix.ts";
import {
	placeClip,
	placeOverlay,
} from "../../../../../engine/render/placement.ts";
import { planFrame } from "../../../../../engine/render/plan/planFrame.ts";
import { faceBlurConfigOf } from "../../../../project/clips/faceBlurConfig.ts";
import {
	setProcessingPixelBudget,
	videoInfoFromProbe,
} from "../../../../project/clips/videoInfo.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { faceBlurOf, pointingWithin } from "../../faces/faceChoice.ts";
import { reframedFaces } from "../../faces/movedFaces.ts";
import { filmOf } from "../../sync/filmOf.ts";
import type { ItemFiles } from "../../sync/itemFiles.ts";
import { followOverlays } from "../captions/overlayVoice.ts";
import { withCaptions } from "../captions/withCaptions.ts";
import { adoptVersion, type NewVersion } from "../edits/adoptVersion.ts";
import { withFormat } from "../edits/canvasFormat.ts";
import { applyMotionToClip } from "../edits/changeSpeed.ts";
import { copyItem } from "../edits/copyItem.ts";
import { replaceMedia, replacePicture } from "../edits/replaceMedia.ts";
import { cropClip, mirrorClip, turnClip } from "../edits/reshapeClip.ts";
import { splitItem } from "../edits/splitItem.ts";
import { trimItemEnd, trimItemStart } from "../edits/trimItem.ts";
import { item, project, view } from "../timelineFixtures.ts";
import { followMainTrack } from "./followMainTrack.ts";
import { turnsForFaces } from "./hiddenFaces.ts";

setProcessingPixelBudget(1920 * 1080);

/** Two people change places in the middle of a film of twenty seconds. */
const people = { Ann: [0.25, 0.75], Bob: [0.75, 0.25] } as const;
type Name = keyof typeof people;
const names = Object.keys(people) as Name[];

/** A file of that film, or a part of it, whose picture may stand in a larger one. */
interface File {
	fromSec?: number;
	toSec?: number;
	/** So many times as wide, with the old picture in its middle. */
	wider?: number;
	/** What is known of its faces from the file before; else somebody looks for them. */
	known?: FollowedFaces;
}

function placeOf(name: Name, sec: number, { wider = 1 }: File) {
	const [from, to] = people[name];
	const share = Math.min(1, Math.max(0, (sec - 9) / 2));
	const cx = from + (to - from) * share;
	const cy = name === "Ann" ? 0.3 : 0.7;
	return { cx: 0.5 + (cx - 0.5) / wider, cy, w: 0.1 / wider, h: 0.2 };
}

/** What is found out about the faces of a file. */
function facesIn(file: File): FollowedFaces {
	const { fromSec = 0, toSec = 20 } = file;
	if (file.known) return file.known;
	const times = [fromSec, 9, 11, toSec];
	return {
		spans: [[0, toSec - fromSec + 1]],
		trails: names.map((name) => ({
			seenSec: [0, toSec - fromSec],
			places: times.map((sec) => {
				const { cx, cy, w, h } = placeOf(name, sec, file);
				return [sec - fromSec, cx, cy, w, h];
			}),
		})),
	};
}

const part = { trimStartSec: 4, contentDurationSec: 20 };
const belongings: Partial<TimelineItem> = {
	...part,
	...{ sourceWidth: 1920, sourceHeight: 1080, audioVolume: 30 },
	// Ann is hidden from the film's second 5 on.
	faceBlurConfig: {
		blurRadius: 50,
		startTime: 1,
		targetFaces: [{ ...placeOf("Ann", 6, {}), time: 6 }],
	},
	animationComboFilePath: "shake.glsl",
	animationComboStartSec: 3,
	animationComboEndSec: 6,
};
const box = { posX: 0.1, posY: 0.1, sizeW: 0.4, sizeH: 0.4, rotation: 0 };
const still = (v: number) => [
	{ t: 0, v },
	{ t: 9, v },
];

const spoken = (film: ProjectState, clipId: string, captionsId: string) =>
	withCaptions(film, {
		...{ clipId, captionsId, style: "words.json", label: "", aspect: 4 },
		lines: [{ startSec: 7, endSec: 12, text: clipId, wordTimes: [7] }],
	});
const silent = project(
	{
		videoClips: [item("clip", 0, 10, belongings)],
		videoOverlayClips: [
			item("over", 0, 10, {
				...belongings,
				...{ isVideoOverlay: true, overlayId: "over", mediaOverlayPath: "0" },
				box,
				keyframeTimes: [0, 9],
				keyframes: Object.fromEntries(
					Object.entries(box).map(([name, value]) => [name, still(value)]),
				),
			}),
		],
	},
	{ canvasWidth: 1920, canvasHeight: 1080, nextOverlayId: 1 },
);
const film = spoken(spoken(silent, "clip", "overlay_8"), "over", "overlay_9");

const clipIn = (film: ProjectState, id: string) =>
	findItem(film, id)?.item as TimelineItem;

/** What a clip shows of a moment of the film, wherever that is played now. */
function seenAt(film: ProjectState, id: string, sceneSec: number, file: File) {
	const clip = clipIn(film, id);
	const now = clip.activeVersion ? file : {};
	const files = {
		mediaPath: ({ activeVersion }: TimelineItem) => `${activeVersion}`,
		faceBlur: (item: TimelineItem) => {
			const config = faceBlurConfigOf(item);
			return config && !item.isImage
				? faceBlurOf(config, facesIn(item.activeVersion ? file : {}))
				: config;
		},
		animationShader: () => "shader",
		lottieJson: () => "{}",
		fontPath: () => "",
		steadying: () => undefined,
	} as unknown as ItemFiles;
	const shown = filmOf(film, files);
	const isThen = (sourceSec: number) =>
		Math.abs(sourceSec + (now.fromSec ?? 0) - sceneSec) < 0.05;
	const plan = Array.from({ length: clip.durationSec * 50 }, (_, at) =>
		planFrame({ ...emptyEngineProject, ...shown }, clip.startSec + at / 50),
	).find(({ pictures }) =>
		pictures.some(({ key, sourceSec }) => key === id && isThen(sourceSec)),
	);
	const main = plan?.clips.find(({ clipId }) => clipId === id);
	const over = plan?.overlays.find((layer) => layer.id === id);
	const layer = main ?? over;
	if (!plan || !layer) return undefined;

	const blurred = layer.look.faceBlur?.targetFaces ?? [];
	const size = { width: clip.sourceWidth, height: clip.sourceHeight };
	const place = over
		? placeOverlay(size, over.crop, over.box, plan.canvas)
		: placeClip(size, main?.transform as ClipTransform, plan.canvas);
	const [x, y] = [0, 1].map((way) => {
		const ends = [0, 1].flatMap((a) =>
			[0, 1].map((b) => transformPoint(place, [a, b])[way] as number),
		);
		return (Math.max(...ends) - Math.min(...ends)) / 2;
	}) as [number, number];
	const words = plan.overlays.find(
		({ content }) => content.kind === "text" && content.text.words === id,
	)?.box;
	const sound =
		shown.edl.clips.find(({ clipId }) => clipId === id) ??
		shown.tracks.find(({ trackId }) => trackId === `${id}_audio`);
	return {
		face: names.filter((name) => {
			const { cx, cy } = placeOf(name, sceneSec, now);
			return blurred.some(
				(face) =>
					Math.abs(face.cx - cx) < face.w / 2 &&
					Math.abs(face.cy - cy) < face.h / 2,
			);
		}),
		caption: words && (over ? isAtFoot(words, over.box) : true),
		animation: layer.look.animations.length > 0,
		// Clips fill the canvas one way; what lies over them is so wide.
		size: round(over ? x : Math.max(x, y)),
		voice: sound && "audioVolume" in sound && sound.audioVolume,
	};
}

const isAtFoot = (words: BoxFields, { posY, sizeH }: BoxFields) =>
	words.posY > posY && words.posY + words.sizeH < posY + sizeH;

const round = (value: number) => Math.round(value * 100) / 100;

type Change = (film: ProjectState, id: string) => ProjectState;

/** Edits of an open film, one after the other. */
const edited = (film: ProjectState, id: string, edits: readonly Change[]) =>
	edits.reduce((film, edit) => followOverlays(film, edit(film, id)), film);

const trimmed =
	(trim: typeof trimItemEnd, bySec: number): Change =>
	(film, id) => {
		const { startSec, durationSec } = clipIn(film, id);
		const edge = trim === trimItemEnd ? startSec + durationSec : startSec;
		const { project } = trim(film, id, edge + bySec, view);
		return id === "clip" ? followMainTrack(film, project, id) : project;
	};

const version =
	(width: number, height: number, more: Partial<NewVersion> = {}): Change =>
	(film, clipId) => {
		const [fromSec, toSec] = more.part ?? [0, 20];
		const info = videoInfoFromProbe({
			...{ realWidth: width, realHeight: height, fps: 60 },
			...{ durationSec: toSec - fromSec, frameCount: 1200 },
			...{ rotationDegrees: 0, videoType: "videoWithAudio" },
		});
		const path = "video.mp4";
		return adoptVersion(film, { clipId, version: 1, path, info, ...more });
	};

const turn: Change = (film, id) => turnClip(film, id, 90);
const upright: Change = (film) => withFormat(film, "nineSixteen");
const half = { left: 0, top: 0, right: 0.5, bottom: 1 };
const wider = { area: { left: -0.5, top: 0, width: 2, height: 1 } };

/** How a clip can be changed, and the file that it shows then. */
const changes: Record<string, [edits: Change[], file?: File]> = {
	"a later start": [[trimmed(trimItemStart, 1.5)]],
	"an earlier start": [[trimmed(trimItemStart, -2)]],
	"an earlier end": [[trimmed(trimItemEnd, -3)]],
	"twice the speed": [[(film, id) => applyMotionToClip(film, id, 2)]],
	"a part in slow motion": [
		[(film, id) => applyMotionToClip(film, id, 0.5, 0.4, 0.1)],
	],
	"a cut": [
		[(film, clipId) => splitItem(film, { clipId, cutSec: 7 }, { clipId: "b" })],
	],
	"another format": [[upright]],
	"a turn and another format": [[turn, upright]],
	"a turn and a crop": [[turn, (film, id) => cropClip(film, id, half)]],
	"a mirror": [[mirrorClip]],
	"Enhance of a small film": [[version(3840, 2160)]],
	"a style of what is seen of it": [
		[version(1920, 1080, { part: [4, 14] })],
		{ fromSec: 4, toSec: 14 },
	],
	// When she was pointed at is no longer in it.
	"a style of its end": [
		[trimmed(trimItemStart, 4), version(1920, 1080, { part: [8, 14] })],
		{ fromSec: 8, known: reframedFaces(facesIn({}), {}, [8, 14]) },
	],
	"a new film of its end": [
		[
			trimmed(trimItemStart, 4),
			version(1920, 1080, {
				part: [8, 14],
				pointing: pointingWithin(facesIn({}), [8, 14]),
			}),
		],
		{ fromSec: 8, toSec: 14 },
	],
	Expand: [[version(3840, 1080, wider)], { wider: 2 }],
	"Expand of somebody who is known": [
		[version(3840, 1080, wider)],
		{ wider: 2, known: reframedFaces(facesIn({}), wider) },
	],
};

test.each(Object.entries(changes))(
	"faces, captions, animations, size and voice stay on the same pictures after %s",
	(_, [edits, file = {}]) => {
		for (const id of ["clip", "over"]) {
			const changed = edited(film, id, edits);
			const scenes = [4.5, 6.2, 8, 9.5, 10.5, 13];
			const seen = scenes.flatMap((sec) => {
				const now = seenAt(changed, id, sec, file);
				return now ? { sec, ...now } : [];
			});
			expect(seen.length).toBeGreaterThan(2);
			expect(seen).toEqual(
				seen.map(({ sec }) => ({ sec, ...seenAt(film, id, sec, {}) })),
			);
		}
	},
);

test.each<[string, Change[]]>([
	["once", [turn]],
	["upside down", [turn, turn]],
	["back", [turn, turn, turn]],
	["and mirrored", [turn, mirrorClip]],
	["after a mirror", [mirrorClip, turn]],
])(
	"in a clip that was turned %s, faces are looked for as it stands, and stay found",
	(_, edits) => {
		const clear = (film: ProjectState, id: string) =>
			changeItem(film, id, (clip) => ({ ...clip, faceBlurConfig: undefined }));
		const turned = clipIn(edited(film, "clip", [clear, ...edits]), "clip");
		const turns = turnsForFaces(turned);
		const seenSec = [0, 1] as const;
		const brow = [0, 0.5, 0.4, 0.1, 0.1] as const;
		const chin = [1, 0.5, 0.6, 0.1, 0.1] as const;
		const face = trailTurnedBack({ places: [brow, chin], seenSec }, turns);
		const size = { width: 1920, height: 1080 };
		const place = placeClip(size, turned.canvasTransform, size);
		const [above, below] = face.places.map(([, cx, cy]) =>
			transformPoint(place, [cx, 1 - cy]),
		) as [[number, number], [number, number]];
		expect(above[0]).toBeCloseTo(below[0]);
		expect(above[1]).toBeGreaterThan(below[1] + 0.01);

		const faceBlurConfig = { blurRadius: 50, targetFaces: [face], turns };
		const hidden = { ...turned, faceBlurConfig };
		const turnedOn = changeItem(film, "clip", () => hidden);
		expect(turnsForFaces(clipIn(turn(turnedOn, "clip"), "clip"))).toBe(turns);
	},
);

const other = {
	version: 1,
	path: "other",
	label: "",
	width: 1080,
	height: 1920,
};

test.each<[string, Change]>([
	[
		"film",
		(film, id) => replaceMedia(film, id, { ...other, fps: 30, durationSec: 5 }),
	],
	["photo", (film, id) => replacePicture(film, id, other)],
])(
	"in another %s everybody is hidden, and nothing said or see-through is left",
	(kind, change) => {
		for (const id of ["clip", "over"]) {
			const clear = changeItem(film, id, (clip) => ({
				...clip,
				chromaKeyTransparent: true,
				isVideoOverlay: id === "clip" ? undefined : kind === "film",
			}));
			const changed = edited(clear, id, [change]);
			const seen = [0.5, 2.5, 4.5].map((sec) => seenAt(changed, id, sec, {}));
			expect(seen).toMatchObject(
				seen.map(() => ({ face: names, size: seenAt(film, id, 8, {})?.size })),
			);
			expect(seen.some((now) => now?.animation)).toBe(true);
			// Photos over the film have never said anything.
			const hasSpoken = id === "clip" || kind === "film";
			expect(changed.textClips).toHaveLength(hasSpoken ? 1 : 2);
			expect(findItem(changed, id)?.item.chromaKeyTransparent).toBeFalsy();
		}
	},
);

test("a copy is the same in everything, be it a voice or a clip", () => {
	const disguised = item("audio_0", 1, 4, {
		audioFilePath: "a.m4a",
		audioFilter: "robot",
		audioVolume: 0,
		audioFadeInSec: 1,
	});
	const fast = applyMotionToClip(film, "clip", 2);
	const all = {
		...applyMotionToClip(fast, "over", 3),
		audioClips: [disguised],
	};
	for (const id of ["clip", "over", "audio_0"]) {
		const { clipId, startSec, rowIndex, overlayId, ...same } = clipIn(all, id);
		const copy = findItem(copyItem(all, id, "new", "0"), "new")?.item;
		expect(copy).toMatchObject(same);
	}
});
