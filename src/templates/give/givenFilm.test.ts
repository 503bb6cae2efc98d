/*
 * Turns small films into templates and checks what others would get: which media are sent, how the
 * template refers to them, and what can be heard. The tests share one film and vary it by
 * spreading it into new objects, so none of them affects another. The first test goes furthest,
 * filling the template again to see what ends up in somebody else's film.
 */
import { expect, test, vi } from "vitest";
import { emptyProject } from "../../project/projectDocument.ts";
import {
	identityTransform,
	newTimelineItem,
	type TimelineItem,
} from "../../project/timelineItem.ts";
import { instantiateTemplate } from "../snapshot/instantiateTemplate.ts";
import { listTemplateSlots } from "../snapshot/slotFill.ts";
import { givenFilm, shownFilm } from "./givenFilm.ts";
import { previewSettings } from "./previewSettings.ts";

// Vitest lifts this above the imports, so givenFilm already loads with the empty strings.
vi.mock("../../l10n/appStrings.ts", () => ({ appStrings: {} }));

/**
 * What is passed as more comes last and so wins over the defaults.
 */
const item = (clipId: string, more: Partial<TimelineItem> = {}) =>
	newTimelineItem({
		clipId,
		label: clipId,
		startSec: 0,
		durationSec: 3,
		fps: 30,
		...more,
	});

/**
 * Each item stands for a case of its own: a trimmed and cropped clip, a still and a moving
 * overlay, a shipped song, a sound of the user's own, a silent one, and a fetched sticker.
 */
const film = {
	...emptyProject,
	videoClips: [
		item("clip_0", {
			trimStartSec: 5,
			canvasTransform: { ...identityTransform, scale: 2, cropLeft: 0.5 },
		}),
		item("clip_1"),
	],
	videoOverlayClips: [
		item("overlay_1", { overlayId: "overlay_1", isVideoOverlay: false }),
		item("overlay_2", { overlayId: "overlay_2", isVideoOverlay: true }),
	],
	audioClips: [
		item("audio_0", {
			audioFilePath: "assets/music/open_sky.m4a",
			trimStartSec: 12,
			audioFilter: "robot",
		}),
		item("audio_1", {
			audioFilePath: "projects/1/proc/audio/upload_1.m4a",
			trimStartSec: 4,
			audioFilter: "robot",
		}),
		item("audio_2", {
			audioFilePath: "projects/1/proc/audio/upload_2.m4a",
			audioVolume: 0,
		}),
	],
	textClips: [
		item("overlay_3", {
			overlayId: "overlay_3",
			stickerAssetPath: "stickers/giphy/abc.gif",
		}),
	],
};

test("others get what stays in the film, cut and heard as it is there", () => {
	// The sets name what may be replaced, so clip_0 and overlay_1 are the pictures that have to be
	// sent.
	const { template, media } = givenFilm(film, "abc", {
		clips: new Set(["clip_1", "overlay_2"]),
		texts: new Set(),
	});
	// The order is that in which givenFilm collects. Two sounds are absent: audio_0 is shipped
	// with the app, and audio_2 has volume 0 and thus no heard part.
	expect(media.map(({ name, kind }) => `${kind} ${name}`)).toEqual([
		"clip assets/clip_video_clip_0.mp4",
		"picture assets/clip_overlay_overlay_1.png",
		"sound assets/clip_audio_audio_1.m4a",
		"sticker assets/sticker_overlay_3.gif",
	]);
	expect(template.textClips[0]?.stickerAssetPath).toBe(
		"tpl/abc/assets/sticker_overlay_3.gif",
	);
	const picked = {
		type: "video" as const,
		assetId: "a",
		localPath: "a.mp4",
		durationSec: 9,
		width: 9,
		height: 16,
		fps: 30,
		trimStartSec: 0,
		volume: 1,
	};
	// One asset fills every slot. The song's content length of 15 expected below equals its trim
	// of 12 plus the 3 seconds that are played.
	const filled = instantiateTemplate(template, {
		fills: listTemplateSlots(template).map((slot) => ({
			...slot,
			pickedAsset: picked,
		})),
		texts: new Map(),
	});
	// What was cut or cropped off was not sent.
	expect(filled.videoClips[0]).toMatchObject({
		trimStartSec: 0,
		canvasTransform: { scale: 2, cropLeft: 0 },
	});
	// The app's own song is everywhere, with the part that is played and its effect.
	expect(filled.audioClips).toMatchObject([
		{
			audioFilePath: "assets/music/open_sky.m4a",
			trimStartSec: 12,
			contentDurationSec: 15,
			audioFilter: "robot",
		},
		{
			audioFilePath: "tpl/abc/assets/clip_audio_audio_1.m4a",
			trimStartSec: 0,
			audioFilter: undefined,
		},
	]);
});

test("what shows a template sounds as it will with others' clips", () => {
	const heard = (clipId: string) =>
		shownFilm(film, new Set(["clip_1"])).videoClips.find(
			(clip) => clip.clipId === clipId,
		)?.audioVolume;
	expect([heard("clip_0"), heard("clip_1")]).toEqual([100, 0]);
});

test("nobody hears anything of a muted film", () => {
	const muted = { ...film, isMuted: true };
	const { template, media } = givenFilm(muted, "abc", {
		clips: new Set(["clip_1"]),
		texts: new Set(),
	});
	// Even the shipped song is dropped, because a muted film makes every item count as unheard.
	expect(template.audioClips).toEqual([]);
	// The fixed clips are still sent for their pictures, only marked as unheard.
	expect(media.map(({ isHeard }) => isHeard)).not.toContain(true);
	expect(previewSettings(muted, "preview.mp4").muted).toBe(true);
	expect(previewSettings(film, "preview.mp4").muted).toBe(false);
});

test("others get the looks that the editor gave the film", () => {
	const { template } = givenFilm(
		{
			...film,
			videoClips: [
				item("clip_0", { animationEndFilePath: "cache/animations/spin.glsl" }),
			],
			filterClips: [
				item("filter_0", { effectFilePath: "cache/filters/film.cube" }),
			],
			effectClips: [
				item("effect_0", { effectFilePath: "cache/effects/snow2.glsl" }),
			],
		},
		"abc",
		{ clips: new Set(["clip_0"]), texts: new Set() },
	);
	// Although clip_0 may be replaced, its animation stays in the template.
	const { videoClips, filterClips, effectClips } = template;
	const shipped = "packages/gui_editor_video/assets";
	expect([
		videoClips[0]?.animationEndFilePath,
		filterClips[0]?.effectFilePath,
		effectClips[0]?.effectFilePath,
	]).toEqual([
		`${shipped}/animations/glsl/spin.glsl`,
		"packages/gui_editor/assets/filters/film.cube",
		`${shipped}/effects/glsl/snow2.glsl`,
	]);
});
