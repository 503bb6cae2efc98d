import worklet from "../../engine/playback/soundWorklet.ts?worker&url";

/** Often enough that the clocks of sound and picture cannot drift apart. */
const clockEveryMs = 250;

/** After a pause of this length the device's sound is switched off to save power. */
const restAfterMs = 5000;

/**
 * The page's loudspeaker for the engine. Browsers keep it silent until the user has
 * touched the page; the engine plays on without it and it joins in later.
 */
export class SoundOutput {
	#context = new AudioContext({
		latencyHint: "interactive",
		sampleRate: 48000,
	});
	#volume = new GainNode(this.#context);
	#node?: AudioWorkletNode;
	#isPlaying = false;
	#telling = 0;
	#resting = 0;

	/**
	 * `clock` is told what the engine needs to know when its sound is heard: the sound's
	 * clock minus the wall clock in seconds, or undefined while there is no sound.
	 */
	constructor(private clock: (offset: number | undefined) => void) {
		this.#volume.connect(this.#context.destination);
		this.#context.onstatechange = () => this.#tell();
		for (const touch of ["pointerup", "keydown"])
			document.addEventListener(touch, () => {
				if (this.#isPlaying) void this.#context.resume();
			});
	}

	/** Resolves with the port through which the engine sends its sound. */
	async open(): Promise<MessagePort> {
		await this.#context.audioWorklet.addModule(worklet);
		const node = new AudioWorkletNode(this.#context, "klipora-sound", {
			numberOfInputs: 0,
			outputChannelCount: [2],
		});
		this.#node?.disconnect();
		this.#node = node;
		node.connect(this.#volume);
		const { port1, port2 } = new MessageChannel();
		node.port.postMessage(port1, [port1]);
		return port2;
	}

	setVolume(volume: number): void {
		this.#volume.gain.value = volume;
	}

	/** Call it straight from a tap, or the browser may keep the sound off until the next. */
	start(): void {
		void this.#context.resume();
		this.#isPlaying = true;
		clearTimeout(this.#resting);
		clearInterval(this.#telling);
		this.#telling = window.setInterval(() => this.#tell(), clockEveryMs);
	}

	stop(): void {
		this.#isPlaying = false;
		clearTimeout(this.#resting);
		this.#resting = window.setTimeout(() => {
			clearInterval(this.#telling);
			void this.#context.suspend();
		}, restAfterMs);
	}

	#tell(): void {
		this.clock(
			this.#context.state === "running" ? this.#clockOffset() : undefined,
		);
	}

	#clockOffset(): number {
		const { contextTime = 0, performanceTime = 0 } =
			this.#context.getOutputTimestamp();
		if (performanceTime > 0)
			return contextTime - (performance.timeOrigin + performanceTime) / 1000;
		const { currentTime, outputLatency, baseLatency } = this.#context;
		const heardSec = currentTime - (outputLatency || baseLatency || 0);
		return heardSec - (performance.timeOrigin + performance.now()) / 1000;
	}
}
