/*
 * Checks how the playhead and the engine's clock lead each other: the engine leads during
 * playback, seeks lead otherwise. The timeline is 10 seconds long, and the tests play the engine's
 * part by setting its position and state by hand. Trials of a range get the closest look, above
 * all where the playhead goes when they end, overlap or are left.
 */
import { beforeEach, expect, test } from "vitest";
import { item } from "../timeline/timelineFixtures.ts";
import { Playback } from "./playback.ts";
import { RecordingEngine } from "./recordingEngine.testing.ts";

let engine: RecordingEngine;
let playback: Playback;

beforeEach(() => {
	engine = new RecordingEngine();
	playback = new Playback(engine, () => 10);
});

/** The engine plays up to a time, or to its end. */
function playTo(seconds: number, isEnd = false) {
	// The position goes first: once the state is no longer "playing", Playback ignores new
	// positions and the last one would be lost.
	engine.position.value = seconds;
	if (isEnd) engine.state.value = "paused";
}

test("the playhead follows the engine while it plays, and seeks otherwise", async () => {
	await playback.seek(12);
	expect(playback.playhead.value).toBe(10);
	playTo(3);
	expect(playback.playhead.value).toBe(10);
	await playback.seek(2);
	await playback.play();
	playTo(2.5);
	expect(playback.playhead.value).toBe(2.5);
	playTo(10, true);
	expect(playback.playhead.value).toBe(10);
	expect(playback.isPlaying.value).toBe(false);
});

test("a pause leaves the playhead at the last picture, or where someone puts it then", async () => {
	const { compositorPause } = engine;
	engine.compositorPause = async () => {
		// The picture runs on for 0.2 seconds before the engine stops, so a playhead heard at 2
		// has to end at 2.2.
		engine.position.value += 0.2;
		await compositorPause.call(engine);
	};
	await playback.play();
	playTo(2);
	await playback.pause();
	expect(playback.playhead.value).toBe(2.2);
	await playback.play();
	const pausing = playback.pause();
	// The playhead has moved since the pause began, so `pause` leaves it there and does not put it
	// at the picture.
	await playback.seek(7);
	await pausing;
	expect(playback.playhead.value).toBe(7);
});

test("a trial ends by itself, and the playhead returns to before the first one", async () => {
	await playback.seek(1);
	await playback.playPreviewRange(4, 2);
	// Would end at 13 and is cut to 10. The place to return to stays 1, as only the first trial
	// sets it.
	await playback.playPreviewRange(8, 5);
	playTo(9.9);
	expect(playback.playhead.value).toBe(9.9);
	expect(playback.chosenSec).toBe(1);
	playTo(10, true);
	await expect.poll(() => playback.playhead.value).toBe(1);
	expect(playback.isPlaying.value).toBe(false);

	await playback.playPreviewRange(4, 2);
	playTo(5);
	// Without `restorePlayhead` the playhead stays at 5, but 1 is still remembered for the later
	// call that asks for it.
	await playback.stopPreviewPlayback();
	expect(playback.playhead.value).toBe(5);
	expect(playback.chosenSec).toBe(5);
	await playback.stopPreviewPlayback({ restorePlayhead: true });
	expect(playback.playhead.value).toBe(1);
	// Nothing is left to play at the end of the timeline, so the trial never starts.
	await playback.playPreviewRange(10, 2);
	expect(playback.isPlaying.value).toBe(false);
});

test("a trial that begins while another one ends is played, and returns to before both", async () => {
	await playback.seek(1);
	await playback.playPreviewRange(4, 2);
	// Not awaited: the next trial sets its range while this one is still pausing. The ending one
	// sees that range and leaves the return to 1 to it.
	const ending = playback.stopPreviewPlayback({ restorePlayhead: true });
	await playback.playPreviewRange(7, 2);
	await ending;
	expect(playback.playhead.value).toBe(7);
	playTo(9);
	await expect.poll(() => playback.playhead.value).toBe(1);
});

test("who goes on elsewhere during a trial is not brought back", async () => {
	await playback.seek(1);
	await playback.playPreviewRange(4, 2);
	playTo(5);
	await playback.pause();
	// `goTo` forgets the 1 that a plain `seek` would keep, so the next trial starts from 8 and
	// returns there.
	await playback.goTo(8);
	await playback.playPreviewRange(4, 2);
	playTo(6);
	await expect.poll(() => playback.playhead.value).toBe(8);

	await playback.playPreviewRange(4, 2);
	await playback.pause();
	await playback.goTo(3);
	await playback.stopPreviewPlayback({ restorePlayhead: true });
	expect(playback.playhead.value).toBe(3);
});

test("a looping trial begins again, also at the end of the project", async () => {
	await playback.playPreviewRange(8, 9, { loops: true });
	// The engine stops by itself at 10; the loop has to seek to 8 and start it again.
	playTo(10, true);
	expect(playback.isPlaying.value).toBe(true);
	expect(playback.playhead.value).toBe(8);
	playTo(8.5);
	expect(playback.playhead.value).toBe(8.5);
	await playback.pause();
	expect(playback.isPlaying.value).toBe(false);
});

test("while one clip is shown alone, its start is the engine's time 0", async () => {
	await playback.seek(1);
	// The clip covers 4 to 7, so the playhead is moved from 1 to 4, and the engine is sent 4 - 4 =
	// 0.
	await playback.showAlone(() => item("a", 4, 3));
	expect([playback.playhead.value, engine.position.value]).toEqual([4, 0]);
	await playback.play();
	playTo(2);
	expect(playback.playhead.value).toBe(6);
});
