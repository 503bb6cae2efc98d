/*
 * Turns a script, whose times are beats and whose places are fractions of the canvas, into a
 * template project with times in seconds. The song gives the length of a beat, and every start and
 * duration follows from it. The main track comes from the shots, while words, stickers and insets
 * each put a box into one shared list of overlays and refer to it by its id. The whole is then
 * passed through `readTemplateProject`, which gives the result. An unknown song or transition
 * stops the work with a RangeError.
 */
import {
	readTemplateProject,
	type TemplateProject,
} from "../../protocol/templates/templateProject.ts";
import { centerCropForAspect } from "../../src/editor/crop/centerCropForAspect.ts";
import { songs } from "../music/songs/songs.mjs";
import {
	pastTransitions,
	transitionSections,
} from "../transitions/transitions.mjs";
import { moving } from "./moves.ts";
import {
	formats,
	type Look,
	papers,
	printShape,
	type TemplateScript,
} from "./script.ts";

const editorAssets = "packages/gui_editor_video/assets";
/**
 * Without a name this gives undefined, and the key vanishes when the project goes through JSON.
 */
const animation = (name?: string) =>
	name && `${editorAssets}/animations/glsl/${name}.glsl`;

const effectFile = (name: string) =>
	`${editorAssets}/effects/glsl/${name}.glsl`;
const filterFile = (name: string) =>
	`packages/gui_editor/assets/filters/${name}.cube`;

/** Where a template lies that comes with the app. */
export const folderOf = ({ id }: Pick<TemplateScript, "id">) =>
	`assets/templates/${id}`;

/** A paper, as a square. */
export const paperFile = (name: string) =>
	`assets/templates/papers/${name}.png`;

/** Animated texts are drawn in this shape. */
const wordsAspect = 1000 / 480;

/**
 * One flat table by name, so that a shot can name a transition without its section. Past ones go
 * in first, so a current one of the same name wins.
 */
const transitions: Record<string, { seconds?: number; uniforms?: object }> =
	Object.assign({}, pastTransitions, ...Object.values(transitionSections));

/** The part of its song that a template plays. */
export function songOf({ song: [id, bar], shots }: TemplateScript) {
	// A song without `beats` has four to the bar. At 120 bpm a beat lasts 0.5 s, so a film that
	// begins with bar 8 starts 8 × 4 × 0.5 = 16 s into the song.
	const song: { bpm: number; beats?: number } | undefined = songs.find(
		(song) => song.id === id,
	);
	if (!song) throw new RangeError(`There is no song "${id}"`);
	const beatSec = 60 / song.bpm;
	// The shots alone decide how long the film is; words, stickers and insets don't lengthen it.
	const beats = shots.reduce((sum, shot) => sum + shotOf(shot).beats, 0);
	return {
		file: `assets/music/${id}.m4a`,
		fromSec: bar * (song.beats ?? 4) * beatSec,
		beatSec,
		lengthSec: beats * beatSec,
	};
}

/** The template that a script describes, as others fill it. */
export function composeTemplate(script: TemplateScript): TemplateProject {
	const { beatSec, lengthSec } = songOf(script);
	const [width, height] = formats[script.format ?? "tall"];
	const aspect = width / height;
	// Filled by `box` while the lists below are built, so it is complete only once words, stickers
	// and insets are all made.
	const overlays: object[] = [];

	const during = ([from, to]: readonly [number, number]) => ({
		startSec: from * beatSec,
		durationSec: (to - from) * beatSec,
	});
	/** A box on the canvas; gives its name. */
	const box = (
		[x, y, sizeW, degrees = 0]: readonly [number, number, number, number?],
		shape: number,
		beats: readonly [number, number],
	): string => {
		// The id is the count of boxes so far, so it must be taken before the push. The order in
		// which boxes are made decides their names.
		const id = `overlay_${overlays.length}`;
		// Width and height are fractions of different sides, hence the aspect. On a 1080 × 1920
		// canvas a square 0.5 wide gets 0.5 × 0.5625 / 1 = 0.28125 of the height, which is 540
		// pixels both ways.
		const sizeH = (sizeW * aspect) / shape;
		const { startSec, durationSec } = during(beats);
		overlays.push({
			...{ id, sizeW, sizeH, rotation: (degrees * Math.PI) / 180 },
			positionDx: x - sizeW / 2,
			positionDy: y - sizeH / 2,
			startSec,
			endSec: startSec + durationSec,
		});
		return id;
	};
	// A look without beats covers the whole film, and one without a percentage works at 100.
	const looks = (
		kind: string,
		fileOf: (name: string) => string,
		list: readonly Look[] = [],
	) =>
		list.map(({ name, percent = 100, beats }, at) => ({
			clipId: `${kind}_${at}`,
			...(beats ? during(beats) : { startSec: 0, durationSec: lengthSec }),
			filterIntensity: percent,
			effectFilePath: fileOf(name),
		}));

	// Each text becomes two records, a clip for its time and a text for its words, held together
	// by the same overlay id.
	const words = (script.words ?? []).map(({ say, look, beats, at }) => {
		const overlayId = box(at, wordsAspect, beats);
		const clip = {
			...{ clipId: overlayId, overlayId },
			...during(beats),
			animationEndFilePath: animation("fade"),
			animationEndDurationSec: 0.3,
		};
		const text = {
			overlayId,
			lottieAssetPath: `${editorAssets}/lottie_texts/${look}.json`,
			text: say,
			isReplaceable: true,
		};
		return { clip: { ...clip, lottieAssetPath: text.lottieAssetPath }, text };
	});
	const stickers = (script.stickers ?? []).map(
		({ name, beats, at, comes = "pop" }) => {
			const overlayId = box(at, 1, beats);
			return {
				...{ clipId: overlayId, overlayId },
				...during(beats),
				stickerAssetPath: `${editorAssets}/stickers/${name}.svg`,
				animationStartFilePath: animation(comes),
				animationStartDurationSec: 0.5,
				animationEndFilePath: animation("fade"),
				animationEndDurationSec: 0.3,
			};
		},
	);
	const insets = (script.insets ?? []).flatMap(
		({ beats, at, shape = printShape, comes = "bounce", bare }) => {
			const comingIn = {
				...during(beats),
				animationStartFilePath: animation(comes),
				animationStartDurationSec: 0.5,
			};
			// The photo's box is made before that of its paper, but the paper stands first in the
			// list that is returned.
			const overlayId = box(at, shape, beats);
			const place = {
				...{ clipId: overlayId, overlayId, isVideoOverlay: true },
				...comingIn,
				slotInfo: {
					isReplaceable: true,
					slotMinSourceDurationSec: during(beats).durationSec,
				},
			};
			if (bare) return [place];
			const [x, y, sizeW, degrees] = at;
			const edge = 1.09;
			// Keeps the white edge equally wide on all sides. Both sides grow by 9% of the width,
			// so a print of 0.85 becomes 0.9265 by 1.0765, a shape of about 0.861. Multiplying
			// both sides by 1.09 would leave a wider edge above and below.
			const paperShape = (shape * edge) / (1 + (edge - 1) * shape);
			const paperId = box([x, y, sizeW * edge, degrees], paperShape, beats);
			// It comes in with the same animation and timing as the photo, so that both move as
			// one print. The square paper is cropped to the shape of its box, and nobody is asked
			// to replace it.
			const paper = {
				...{ clipId: paperId, overlayId: paperId, isVideoOverlay: false },
				...comingIn,
				...centerCropForAspect(1, 1, paperShape),
				slotInfo: { isReplaceable: false, assetUrl: paperFile("white") },
			};
			return [paper, place];
		},
	);

	const stored = {
		schemaVersion: 1,
		canvasWidth: width,
		canvasHeight: height,
		videoClips: mainClips(script, beatSec, aspect),
		textClips: [...stickers, ...words.map(({ clip }) => clip)],
		effectClips: looks("effect", effectFile, script.effects),
		filterClips: looks("filter", filterFile, script.filters),
		audioClips: [
			{
				clipId: "audio_0",
				durationSec: lengthSec,
				audioFadeOutSec: 1,
				slotInfo: {
					isReplaceable: false,
					assetUrl: `${folderOf(script)}/${script.song[0]}.m4a`,
				},
			},
		],
		videoOverlayClips: insets,
		overlays,
		lottieConfigs: words.map(({ text }) => text),
	};
	// The trip through JSON drops keys that are undefined, so the reader sees just what a stored
	// file would hold.
	return readTemplateProject(JSON.parse(JSON.stringify(stored)), script.id);
}

/**
 * "peaks 4 in whip" gives the photo `peaks`, 4 beats, the move `in` and the transition `whip`.
 * "peaks 4" stands still and is cut to the next shot.
 */
export function shotOf(shot: string) {
	const [photo = "", beats, move = "still", into] = shot.split(/\s+/);
	return { photo, beats: Number(beats), move, into };
}

/** The main track: the middle of what joins two shots falls on the beat. */
function mainClips(
	{ shots, hit, isRamped }: TemplateScript,
	beatSec: number,
	aspect: number,
) {
	const written = shots.map(shotOf);
	// `joins[at]` is the length in seconds of the transition between a shot and the next one. It
	// is 0 for a cut and after the last shot, even if that one names a transition.
	const joins = written.map(({ into, beats }, at) => {
		const next = written[at + 1];
		if (!into || !next) return 0;
		const transition = transitions[into];
		if (!transition) throw new RangeError(`There is no transition "${into}"`);
		// No more than 80% of the shorter neighbour, so a short shot is still seen between two
		// transitions. With beats of 0.5 s, a shot of one beat allows 0.4 s instead of the usual
		// 0.75 s.
		const shorter = Math.min(beats, next.beats) * beatSec;
		return Math.min(transition.seconds ?? 0.75, shorter * 0.8);
	});
	return written.map(({ photo, beats, move, into }, at) => {
		const [before = 0, after = 0] = [joins[at - 1], joins[at]];
		// Two clips overlap while they are joined, so each is longer by half of each join. Four
		// beats of 0.5 s with joins of 0.4 s and 0.6 s make 2 + 0.2 + 0.3 = 2.5 s, and the beats
		// stay where they are.
		const durationSec = beats * beatSec + before / 2 + after / 2;
		const speedSegments = isRamped ? ramp(durationSec) : [];
		// A ramped clip uses up more of its video than it lasts, and the slot must ask for that
		// much.
		const neededSec = speedSegments.at(-1)?.sourceEndSec ?? durationSec;
		// The order of the spreads matters: the scale of a paper replaces the one from `moving`,
		// to cover a canvas that isn't square. The `hit` comes only after a cut, not on the first
		// shot, and takes at most a third of the shot's beats.
		return {
			clipId: `clip_${at}`,
			durationSec,
			speedSegments,
			...moving(move, durationSec),
			...(hit && at && !before
				? {
						animationStartFilePath: animation(hit),
						animationStartDurationSec: Math.min(0.4, (beats * beatSec) / 3),
					}
				: {}),
			...(after
				? {
						transitionShaderPath: `${editorAssets}/video_transitions/glsl/${into}.glsl`,
						transitionDurationSec: after,
						transitionUniforms: uniformsOf(into),
					}
				: {}),
			...(photo in papers
				? {
						// Papers are squares.
						canvasTransformScale: Math.max(aspect, 1 / aspect),
						slotInfo: { isReplaceable: false, assetUrl: paperFile(photo) },
					}
				: {
						slotInfo: {
							isReplaceable: true,
							slotMinSourceDurationSec: neededSec,
						},
					}),
		};
	});
}

/** Twice as fast at first, then half as fast. */
function ramp(seconds: number) {
	// Each part fills half of the clip. For 2 s, the first 2 s of the video pass in 1 s, and the
	// next 0.5 s take another 1 s, so the video must have 2.5 s.
	const fast = seconds;
	const slow = seconds / 4;
	return [
		{ sourceEndSec: fast, speed: 2 },
		{ sourceEndSec: fast + slow, speed: 0.5 },
	];
}

/** What a transition starts with until somebody sets it. */
function uniformsOf(name = "") {
	// A transition without uniforms gives an empty object; of the others just the `default` of
	// each is kept.
	const uniforms = (transitions[name]?.uniforms ?? {}) as Record<
		string,
		{ default: unknown }
	>;
	return Object.fromEntries(
		Object.entries(uniforms).map(([key, { default: value }]) => [key, value]),
	);
}
