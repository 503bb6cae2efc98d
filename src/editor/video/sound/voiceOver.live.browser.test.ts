import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { cdp, userEvent } from "vitest/browser";
import { openMedia } from "../../../../engine/media/openMedia.ts";
import { makeVideo } from "../../../../engine/media/testVideo.ts";
import { appFiles } from "../../../native/appFiles.ts";
import { CompositorController } from "../../../native/compositorController.ts";
import {
	loadLocalFiles,
	localFileExists,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { createVideoProject } from "../session/createVideoProject.ts";
import { EditorSession } from "../session/editorSession.ts";
import type { VoiceOver } from "./voiceOver.ts";

/** The air between the loudspeaker and the microphone, which hears only the film. */
let air: { context: AudioContext; delay: DelayNode; heard: MediaStream };
let engine: CompositorController;
let session: EditorSession;
let voice: VoiceOver;
/** What the open microphone gives. */
let heard: MediaStream;

beforeAll(async () => {
	const connect = AudioNode.prototype.connect as unknown as (
		to: AudioNode,
	) => AudioNode;
	AudioWorkletNode.prototype.connect = function (this: AudioNode, to: never) {
		const context = this.context as AudioContext;
		const delay = new DelayNode(context);
		const heard = new MediaStreamAudioDestinationNode(context);
		connect.call(this, delay);
		connect.call(delay, heard);
		air = { context, delay, heard: heard.stream };
		return connect.call(this, to);
	} as unknown as typeof AudioNode.prototype.connect;
	navigator.mediaDevices.getUserMedia = async () => {
		heard = air.heard.clone();
		return heard;
	};

	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	// Browsers let nobody hear anything before the first tap.
	await userEvent.click(document.body);
	engine = new CompositorController(appFiles);
	const folder = await createVideoProject(
		await makeVideo({ seconds: 6 }),
		engine,
	);
	session = await EditorSession.open(folder, engine);
	voice = session.voiceOver;
});

afterEach(() => voice.close());

const takes = () => session.project.value.audioClips;
const recordUntil = async (playheadSec: number) => {
	await voice.hold();
	await expect
		.poll(() => session.playback.playhead.value)
		.toBeGreaterThan(playheadSec);
};

/** From the sound thread to the loudspeaker, mostly. */
async function soundLate(): Promise<number> {
	const found: number[] = [];
	for (let times = 0; times < 60; times++) {
		const { context } = air;
		const { contextTime = 0, performanceTime = 0 } =
			context.getOutputTimestamp();
		const heardSec = contextTime + (performance.now() - performanceTime) / 1000;
		found.push(context.currentTime - heardSec);
		await new Promise((resolve) => setTimeout(resolve, 7));
	}
	return found.sort((a, b) => a - b)[found.length >> 1] ?? 0;
}

/** When beeps begin in a sound, in seconds of its file. */
async function beepsIn(path: string): Promise<number[]> {
	const media = await openMedia(await openLocalFile(path));
	const found: number[] = [];
	let lastLoud = Number.NEGATIVE_INFINITY;
	for await (const sample of media.sound(0)) {
		const values = new Float32Array(sample.numberOfFrames);
		sample.copyTo(values, { planeIndex: 0, format: "f32-planar" });
		for (const [index, value] of values.entries()) {
			if (Math.abs(value) < 0.2) continue;
			const time = sample.timestamp + index / sample.sampleRate;
			if (time - lastLoud > 0.3) found.push(time);
			lastLoud = time;
		}
		sample.close();
	}
	media.close();
	return found;
}

// Other work on the machine makes sound stumble: one calm run tells.
test("what is heard in the film is heard at the same time in the take", {
	retry: 5,
}, async () => {
	// Loudspeakers are late, and only a running one tells by how much.
	await session.playback.play();
	await expect.poll(() => session.playback.playhead.value).toBeGreaterThan(0.5);
	air.delay.delayTime.value = await soundLate();
	await session.playback.pause();
	await session.playback.seek(0);

	await recordUntil(3.5);
	await voice.release();
	const take = takes().at(-1);
	if (!take?.audioFilePath) throw new Error("Nothing was recorded");
	expect(take.startSec).toBe(0);
	expect(take.durationSec).toBeGreaterThan(3);
	const beeps = await beepsIn(take.audioFilePath);
	const inFilm = beeps.map((sec) => take.startSec + sec - take.trimStartSec);
	const later = inFilm.filter((sec) => sec > 0.5);
	expect(later.length).toBeGreaterThanOrEqual(3);
	for (const sec of later)
		expect(Math.abs(sec - Math.round(sec))).toBeLessThan(0.04);
});

test("a take can be taken back and brought again, a discarded one leaves nothing", async () => {
	const before = takes().length;
	const { playhead } = session.playback;
	await session.playback.seek(1);
	await recordUntil(1.9);
	await voice.undo();
	expect(takes()).toHaveLength(before);
	expect(playhead.value).toBe(1);
	await session.playback.seek(1);
	await recordUntil(1.9);
	await voice.stop();
	const path = takes().at(-1)?.audioFilePath ?? "";
	expect(takes()).toHaveLength(before + 1);
	expect(await voice.undo()).toBe(true);
	expect(takes()).toHaveLength(before);
	expect(playhead.value).toBe(1);
	await session.redo();
	expect(takes()).toHaveLength(before + 1);
	expect(localFileExists(path)).toBe(true);

	// Something that ends meanwhile is not the voice's to take back.
	await session.playback.seek(1);
	await recordUntil(1.9);
	await voice.stop();
	await session.edit("a job", (project) => ({ ...project, linkMode: true }));
	expect(await voice.undo()).toBe(true);
	expect(takes()).toHaveLength(before + 1);
	expect(session.project.value.linkMode).toBe(true);
	await session.undo();
	expect(takes()).toHaveLength(before + 2);

	await session.playback.seek(1);
	await recordUntil(1.9);
	await voice.close();
	await session.edit("mute", (project) => ({ ...project, isMuted: true }));
	expect(await voice.undo()).toBe(false);
	expect(session.project.value.isMuted).toBe(true);
	await session.undo();
});

test("a microphone that was taken away ends the take, and the next one hears again", async () => {
	const before = takes().length;
	await session.playback.seek(0);
	await recordUntil(0.9);
	for (const track of heard.getTracks()) {
		track.stop();
		track.dispatchEvent(new Event("ended"));
	}
	await expect.poll(() => takes().length).toBe(before + 1);
	await session.playback.seek(0);
	await recordUntil(2.5);
	await voice.release();
	const path = takes().at(-1)?.audioFilePath ?? "";
	expect(takes()).toHaveLength(before + 2);
	expect((await beepsIn(path)).length).toBeGreaterThan(0);
});

test("the end of the film ends the take; a countdown can be called off, and ends without a take in a hidden app", async () => {
	const before = takes().length;
	const counting = voice.toggle();
	await expect.poll(() => voice.state.value).toBe("countdown");
	await voice.toggle();
	expect(voice.state.value).toBe("idle");
	expect(session.playback.isPlaying.value).toBe(false);
	void counting;

	const countdown = voice.toggle();
	Object.defineProperty(document, "hidden", {
		value: true,
		configurable: true,
	});
	await countdown;
	Reflect.deleteProperty(document, "hidden");
	expect(voice.state.value).toBe("idle");

	await session.playback.seek(5);
	await voice.hold();
	await expect.poll(() => voice.state.value).toBe("idle");
	await expect.poll(() => takes().length).toBe(before + 1);
	const take = takes().at(-1);
	expect(take?.startSec).toBeCloseTo(5, 1);
	expect(take?.durationSec).toBeCloseTo(1, 1);
});

test("nobody is heard who leaves while the browser still asks, or who stops at once", async () => {
	const before = takes().length;
	await voice.close();
	const asked = vi.spyOn(navigator.mediaDevices, "getUserMedia");
	let allow = () => {};
	asked.mockImplementationOnce(async () => {
		await new Promise<void>((allowed) => {
			allow = allowed;
		});
		heard = air.heard.clone();
		return heard;
	});
	const recording = voice.toggle();
	await voice.close();
	allow();
	await recording;
	expect(heard.getTracks().map(({ readyState }) => readyState)).toEqual([
		"ended",
	]);

	await session.playback.seek(0);
	await voice.hold();
	await voice.release();
	expect(takes()).toHaveLength(before);
});

test("who lets go, or leaves, while the film goes back to its start is not heard, and hears the film", async () => {
	const before = takes().length;
	const { playback } = session;
	const volume = vi.spyOn(engine, "compositorSetVolume");
	for (const end of ["release", "close"] as const) {
		await playback.seek(session.durationSec);
		const seek = playback.seek.bind(playback);
		vi.spyOn(playback, "seek").mockImplementationOnce(async (sec) => {
			await seek(sec);
			await voice[end]();
		});
		await voice.hold();
		expect(voice.state.value).toBe("idle");
		expect(playback.isPlaying.value).toBe(false);
	}
	expect(volume.mock.calls.flat()).not.toContain(0);
	expect(takes()).toHaveLength(before);
	vi.restoreAllMocks();
});

test("a take is kept by who goes back twice, and one without room locks nothing", async () => {
	const { projectFolder } = session;
	const leave = async () => {
		// The panel's end, and at once the editor's.
		const ends = await Promise.allSettled([voice.close(), session.close()]);
		session = await EditorSession.open(projectFolder, engine);
		voice = session.voiceOver;
		return ends.map(({ status }) => status);
	};
	const before = takes().length;
	await session.playback.seek(0);
	await recordUntil(1);
	expect(await leave()).toEqual(["fulfilled", "fulfilled"]);
	expect(takes()).toHaveLength(before + 1);

	await recordUntil(1);
	const origin = location.origin;
	await cdp().send("Storage.overrideQuotaForOrigin", { origin, quotaSize: 1 });
	const left = leave();
	await expect.poll(() => voice.take.value).toBe(undefined);
	await cdp().send("Storage.overrideQuotaForOrigin", { origin });
	expect(await left).toEqual(["rejected", "fulfilled"]);
	expect(takes()).toHaveLength(before + 1);
});
