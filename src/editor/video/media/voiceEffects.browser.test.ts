/*
 * Checks how voice effects are rendered, heard, given up, tried again and cleaned away, with real
 * files in local storage. The tests share one VoiceEffects and mostly one tone of 30 seconds. Each
 * call of follow replaces the list of wanted sounds, so it starts what is new and drops what the
 * call before still had running. Finished files stay for later tests, so a test that needs a fresh
 * rendering takes an effect that its source doesn't have yet.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { cdp } from "vitest/browser";
import { openMedia } from "../../../../engine/media/openMedia.ts";
import {
	deleteLocalFile,
	loadLocalFiles,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { newTimelineItem } from "../../../project/timelineItem.ts";
import { deleteUnusedSounds } from "../sound/deleteUnusedSounds.ts";
import { toneFile } from "../sound/testTone.testing.ts";
import { heardSound, VoiceEffects } from "./voiceEffects.ts";

const folder = "projects/one/";
const source = `${folder}proc/audio/upload_1.wav`;
const changed = vi.fn();
const effects = new VoiceEffects(folder, changed);

/**
 * A part is rendered first only when the content is longer than three times its length: 30 is more
 * than 18 but not more than 180, so there is one part of 6 seconds and none of 60.
 */
const sound = newTimelineItem({
	clipId: "audio_0",
	label: "",
	fps: 0,
	startSec: 0,
	durationSec: 20,
	trimStartSec: 5,
	contentDurationSec: 30,
	audioFilePath: source,
});
const voice = (audioFilter: string) => ({ ...sound, audioFilter });

async function secondsOf(path: string): Promise<number> {
	const media = await openMedia(await openLocalFile(path));
	media.close();
	return media.info.duration;
}

beforeAll(async () => {
	await loadLocalFiles();
	await writeLocalFile(source, toneFile(30));
});

test("what is heard first is there before the whole, which keeps the time of its source", async () => {
	const deep = voice("deep");
	effects.follow([deep]);
	// The rendering has only begun and has no part yet, so the plain source is heard.
	expect(heardSound(deep, folder)).toEqual({ path: source, fromSec: 0 });
	await effects.whenHeard(deep);
	const first = heardSound(deep, folder);
	// The part begins at the trimmed start, 5, while the whole below begins at 0 like its source.
	expect(first.fromSec).toBe(5);
	expect(await secondsOf(first.path)).toBeCloseTo(6, 1);
	await effects.whenWhole();
	const whole = heardSound(deep, folder);
	expect(whole).toEqual({
		path: `${folder}proc/audio_filtered/upload_1_wav_deep.wav`,
		fromSec: 0,
	});
	// All 30 seconds are rendered, not just the 20 in use, so another trim needs no new file.
	expect(await secondsOf(whole.path)).toBeCloseTo(30, 1);

	// Another source never sounds like this one, and a lost file is made again.
	const other = { ...deep, audioFilePath: `${folder}proc/audio/upload_2.wav` };
	expect(heardSound(other, folder).path).toBe(other.audioFilePath);
	await deleteLocalFile(whole.path);
	effects.follow([deep]);
	await effects.whenWhole();
	expect(localFileExists(whole.path)).toBe(true);
});

test("an effect that nobody wants any more is given up, one that can't be made fails", async () => {
	effects.follow([voice("cave")]);
	// The list no longer has the first effect, which aborts its rendering before it can leave a
	// file.
	effects.follow([voice("telephone")]);
	await effects.whenWhole();
	const path = (effect: string) =>
		`${folder}proc/audio_filtered/upload_1_wav_${effect}.wav`;
	expect(localFileExists(path("cave"))).toBe(false);
	expect(localFileExists(path("telephone"))).toBe(true);

	const lost = { ...voice("robot"), audioFilePath: `${folder}gone.wav` };
	effects.follow([lost]);
	// Has to be asked right after follow: a failed rendering leaves the map, and whenHeard would
	// then resolve with nothing to wait for.
	await expect(effects.whenHeard(lost)).rejects.toThrow("robot");
	expect(heardSound(lost, folder).path).toBe(lost.audioFilePath);
	// A name that means nothing changes nothing.
	effects.follow([voice("Robot")]);
	expect(heardSound(voice("Robot"), folder).path).toBe(source);
});

test("a voice is never taken for disguised that found no room", async () => {
	const robot = voice("robot");
	const quota = (quotaSize?: number) =>
		cdp().send("Storage.overrideQuotaForOrigin", {
			origin: location.origin,
			quotaSize,
		});
	const { usage = 0 } = await navigator.storage.estimate();
	// Leaves 100,000 bytes to write, too few for this effect.
	await quota(usage + 100_000);
	try {
		effects.follow([robot]);
		await expect(effects.whenWhole()).rejects.toMatchObject({
			problem: "plainVoice",
			itemId: robot.clipId,
		});
	} finally {
		// Without a size the override ends. It holds for the whole origin, so it must go even when
		// the expectation fails.
		await quota();
	}
	// No new follow is needed, since whenWhole forgets what failed and begins the same sounds
	// again.
	await effects.whenWhole();
	expect(await secondsOf(heardSound(robot, folder).path)).toBeCloseTo(30, 1);
});

test("every effect is made of filters that are there", async () => {
	const { voiceEffectFilters } = await import(
		"../../../media/ffmpeg/voiceEffects.ts"
	);
	// One second is too short for any part, so each effect is rendered just once, as a whole.
	const short = `${folder}proc/audio/short.wav`;
	await writeLocalFile(short, toneFile(1));
	const all = Object.keys(voiceEffectFilters).map((effect) => ({
		...voice(effect),
		audioFilePath: short,
		contentDurationSec: 1,
		trimStartSec: 0,
	}));
	// Has to be changed along with the list of effects.
	expect(all).toHaveLength(24);
	effects.follow(all);
	await effects.whenWhole();
	const lengths = await Promise.all(
		all.map((item) => secondsOf(heardSound(item, folder).path)),
	);
	expect(all.map((item) => heardSound(item, folder).path)).not.toContain(short);
	// Echoes ring on after the end.
	expect(Math.min(...lengths)).toBeCloseTo(1, 1);
});

test("only what an undo step still has is kept", async () => {
	// The step below uses kept.wav with "cave", which holds both the source and that effect's
	// file. The "robot" file comes from the same source, but no step has that effect.
	const kept = [
		`${folder}proc/audio/kept.wav`,
		`${folder}proc/audio_filtered/kept_wav_cave.wav`,
	];
	const lost = [
		`${folder}proc/audio/lost.wav`,
		`${folder}proc/audio_filtered/kept_wav_robot.wav`,
	];
	for (const path of [...kept, ...lost]) await writeLocalFile(path, "sound");
	const step = {
		videoClips: [],
		videoOverlayClips: [],
		textClips: [],
		effectClips: [],
		filterClips: [],
		audioClips: [{ ...voice("cave"), audioFilePath: kept[0] }],
	};
	await deleteUnusedSounds(folder, [step]);
	expect(kept.filter(localFileExists)).toEqual(kept);
	expect(lost.filter(localFileExists)).toEqual([]);
});
