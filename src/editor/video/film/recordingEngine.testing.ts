/*
 * Stands in for the real engine without decoding or composing a film. What a caller sends ends up
 * in public fields that a test reads afterwards, while `probed` goes the other way: a test can set
 * it first and gets it back as the answer. Opening replaces the EDL, stack changes build on the
 * tracks already held, and closing empties both.
 */
import { changeStack } from "../../../../engine/project/stackMutation.ts";
import type { Edl } from "../../../../engine/protocol/edl.ts";
import type { MediaInfo } from "../../../../engine/protocol/mediaInfo.ts";
import type { StackTrack } from "../../../../engine/protocol/stack.ts";
import type { CompositorState } from "../../../native/compositorController.ts";
import { writeLocalFile } from "../../../platform/files/localFiles.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import type { EditorEngine } from "./editorEngine.ts";

/** An engine that shows nothing and remembers what it was given, for tests. */
export class RecordingEngine implements EditorEngine {
	readonly state = new ValueNotifier<CompositorState>("idle");
	readonly position = new ValueNotifier(0);
	positionAtSec = 0;
	readonly exportProgress = new ValueNotifier(0);
	edl: Edl = { clips: [], transitions: [] };
	tracks: readonly StackTrack[] = [];
	openings = 0;
	volume = 1;
	totalDurationSec = 0;
	/**
	 * Handed out for whatever path is probed; assign another value before the call to act as a
	 * different file.
	 */
	probed: MediaInfo = {
		kind: "video",
		width: 320,
		height: 180,
		fps: 30,
		duration: 10,
		rotation: 0,
		hasAudio: true,
		codec: "avc",
		container: "mp4",
		bitDepth: 8,
		isHDR: false,
		isVFR: false,
	};

	async initialize() {}
	async closeCompositorSession() {
		// Volume, position, state and the count of openings outlast a closed session.
		this.edl = { clips: [], transitions: [] };
		this.tracks = [];
	}
	async compositorProbe() {
		return this.probed;
	}
	async pictureAt() {
		return createImageBitmap(new ImageData(32, 18));
	}
	/**
	 * Leaves a real file at the output path, so that callers which look for it find one.
	 */
	saveFilm: EditorEngine["saveFilm"] = async (_, { outputPath }) =>
		writeLocalFile(outputPath, "film");
	async compositorOpenEdl(edl: Edl) {
		this.edl = edl;
		// A change of the stack leaves this count alone, which tells a reopened film from a
		// mutated one.
		this.openings++;
	}
	compositorStackMutate: EditorEngine["compositorStackMutate"] = (change) => {
		this.tracks = changeStack(this.tracks, change);
	};
	async compositorPlay() {
		this.state.value = "playing";
	}
	async compositorPause() {
		this.state.value = "paused";
	}
	async compositorSeek(seconds: number) {
		this.position.value = seconds;
	}
	compositorSetVolume(volume: number) {
		this.volume = volume;
	}
	compositorSetTotalDuration(seconds: number) {
		this.totalDurationSec = seconds;
	}
	compositorSetCanvasSize() {}
	compositorSetSteadying() {}
	compositorSetClipFaceBlur() {}
	compositorSetClipAudioVolume() {}
	compositorSetPreviewSize() {}
	async compositorIsolateClip() {}
	async compositorRestoreComposite() {}
	compositorStyleIsolatedClip() {}
	async startCompositorExport() {}
	cancelCompositorExport() {}
}
