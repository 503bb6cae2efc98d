import type { HeardBlock } from "./recorderWorklet.ts";
import worklet from "./recorderWorklet.ts?worker&url";
import { waveFile } from "./waveFile.ts";

/** Why there is nothing to record from. */
export class MicrophoneError extends Error {
	override name = "MicrophoneError";
	constructor(
		readonly problem: "refused" | "missing",
		cause: unknown,
	) {
		super(`The microphone is ${problem}`, { cause });
	}
}

/** A take, and when its first sample was spoken, in seconds since 1970. */
export interface Take {
	file: Blob;
	beganSec: number;
	durationSec: number;
}

/** A part of a take that goes on. */
export interface Heard {
	samples: readonly Float32Array[];
	sampleRate: number;
}

interface Listeners {
	/** Every 20 ms, from 0 to 1 by decibels. */
	onLevel: (level: number) => void;
	/** The system has taken the microphone away, such as for a call. */
	onLost: () => void;
}

const quietestDecibels = -60;
/** Without anything to play sound on, Firefox never begins. */
const longestStartMs = 5000;

/** Ten seconds: more would only take time while the film plays. */
const blocksToTellTime = 500;

/** An open microphone. It hears from the start; `record` begins a take. */
export class Microphone {
	#blocks: HeardBlock[] = [];
	/** So many of them were handed out already. */
	#handedOut = 0;
	#listeners?: Listeners;
	private constructor(
		private readonly stream: MediaStream,
		private readonly context: AudioContext,
	) {}

	/** Asks the user when they have not been asked before: call it straight from a tap. */
	static async open(): Promise<Microphone> {
		const stream = await navigator.mediaDevices
			.getUserMedia({
				audio: {
					channelCount: 1,
					autoGainControl: false,
					echoCancellation: false,
					noiseSuppression: false,
				},
			})
			.catch((error: DOMException) => {
				const isRefused = ["NotAllowedError", "SecurityError"];
				throw new MicrophoneError(
					isRefused.includes(error.name) ? "refused" : "missing",
					error,
				);
			});
		const context = new AudioContext({ latencyHint: "interactive" });
		const microphone = new Microphone(stream, context);
		try {
			await microphone.#listen();
			return microphone;
		} catch (error) {
			microphone.close();
			throw error;
		}
	}

	async #listen(): Promise<void> {
		const { context, stream } = this;
		const begun = context.resume().then(() => true);
		const late = new Promise((tell) => setTimeout(tell, longestStartMs));
		if (!(await Promise.race([begun, late])))
			throw new MicrophoneError("missing", "The sound does not begin.");
		await context.audioWorklet.addModule(worklet);
		const node = new AudioWorkletNode(context, "klipora-recorder", {
			numberOfOutputs: 0,
			channelCount: 1,
			channelCountMode: "explicit",
		});
		node.port.onmessage = ({ data }: MessageEvent<HeardBlock>) =>
			this.#take(data);
		context.createMediaStreamSource(stream).connect(node);
		for (const track of stream.getAudioTracks())
			track.onended = track.onmute = () => this.#listeners?.onLost();
	}

	/** False once it was unplugged or taken away: only a new one hears again. */
	get isHearing(): boolean {
		return (
			this.context.state === "running" &&
			this.stream
				.getAudioTracks()
				.every((track) => track.readyState === "live" && !track.muted)
		);
	}

	record(listeners: Listeners): void {
		this.#blocks = [];
		this.#handedOut = 0;
		this.#listeners = listeners;
	}

	/** What was heard of the running take since this was asked last, and when that began, as far as known. */
	hearOn(): Heard & Pick<Take, "beganSec"> {
		const { sampleRate } = this.context;
		const blocks = this.#blocks.slice(this.#handedOut);
		this.#handedOut = this.#blocks.length;
		const first = this.#blocks.slice(0, blocksToTellTime);
		return {
			samples: blocks.map(({ samples }) => samples),
			sampleRate,
			beganSec: beginningOf(first, sampleRate) - this.#latencySec,
		};
	}

	/** Ends the take; nothing when nothing was heard. */
	finish(): Take | undefined {
		this.#listeners = undefined;
		const blocks = this.#blocks;
		this.#blocks = [];
		if (!blocks.length) return undefined;
		const { sampleRate } = this.context;
		const frames = blocks.reduce((sum, { samples }) => sum + samples.length, 0);
		return {
			file: waveFile(
				blocks.map(({ samples }) => samples),
				sampleRate,
			),
			beganSec: beginningOf(blocks, sampleRate) - this.#latencySec,
			durationSec: frames / sampleRate,
		};
	}

	close(): void {
		this.#listeners = undefined;
		for (const track of this.stream.getTracks()) track.stop();
		void this.context.close();
	}

	/** From the air to the sound thread, as far as the system tells. */
	get #latencySec(): number {
		const [track] = this.stream.getAudioTracks();
		const { latency } = (track?.getSettings() ?? {}) as { latency?: number };
		return latency ?? 0;
	}

	#take(block: HeardBlock): void {
		if (!this.#listeners) return;
		this.#blocks.push(block);
		this.#listeners.onLevel(levelOf(block.samples));
	}
}

/**
 * When the first sample came, in seconds since 1970, as most blocks tell by when they
 * came: the sound thread works in bursts, and may miss a moment at the start.
 */
function beginningOf(blocks: readonly HeardBlock[], rate: number): number {
	let frames = 0;
	const found = blocks.map(({ samples, endedMs }) => {
		frames += samples.length;
		return endedMs / 1000 - frames / rate;
	});
	return found.sort((a, b) => a - b)[found.length >> 1] ?? 0;
}

function levelOf(samples: Float32Array): number {
	const highest = samples.reduce((top, v) => Math.max(top, Math.abs(v)), 0);
	const decibels = 20 * Math.log10(highest || 1e-9);
	return Math.min(1, Math.max(0, 1 - decibels / quietestDecibels));
}
