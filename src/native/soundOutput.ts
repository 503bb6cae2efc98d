import worklet from "../../engine/playback/soundWorklet.ts?worker&url";

const options: AudioContextOptions = {
	latencyHint: "interactive",
	sampleRate: 48000,
};

/** Often enough that the clocks of sound and picture cannot drift apart. */
const clockEveryMs = 250;

/** What browsers say about when a sound is heard is never so far off, unless it is wrong. */
const mostWrongSec = 0.5;

/** A clock that has stood for so long goes on no more. */
const standsAfterMs = 600;

/** After a pause of this length the device's sound is switched off to save power. */
const restAfterMs = 5000;

interface Listener {
	/**
	 * What the engine needs to know when its sound is heard: the sound's clock minus the wall
	 * clock in seconds, or undefined while there is no sound.
	 */
	clock(offset: number | undefined): void;
	/** The port through which the engine sends its sound from now on. */
	connect(port: MessagePort): Promise<void>;
}

/**
 * The page's loudspeaker for the engine. Browsers keep it silent until the user has
 * touched the page; the engine plays on without it and it joins in later.
 */
export class SoundOutput {
	#context = new AudioContext(options);
	#volume = new GainNode(this.#context);
	#node?: AudioWorkletNode;
	#isPlaying = false;
	#telling = 0;
	#resting = 0;
	/** When the sound's clock was seen to move last. */
	#moved = { contextSec: 0, atMs: 0 };

	constructor(private listener: Listener) {
		// It would play silence to the loudspeaker until the first film is played.
		void this.#context.suspend();
		for (const touch of ["pointerup", "keydown"])
			document.addEventListener(touch, () => {
				if (this.#isPlaying) void this.#context.resume();
			});
	}

	async open(): Promise<void> {
		const context = this.#context;
		context.onstatechange = () => {
			this.#moved.atMs = performance.now();
			this.#tell();
		};
		await context.audioWorklet.addModule(worklet);
		const node = new AudioWorkletNode(context, "klipora-sound", {
			numberOfInputs: 0,
			outputChannelCount: [2],
		});
		this.#node?.disconnect();
		this.#node = node;
		node.connect(this.#volume).connect(context.destination);
		const { port1, port2 } = new MessageChannel();
		node.port.postMessage(port1, [port1]);
		await this.listener.connect(port2);
	}

	/** After a call, phones may leave a clock standing for ever: another one goes on. */
	async #openAgain(): Promise<void> {
		const { gain } = this.#volume;
		void this.#context.close();
		this.#context = new AudioContext(options);
		this.#volume = new GainNode(this.#context, { gain: gain.value });
		this.#moved = { contextSec: 0, atMs: 0 };
		await this.open();
		if (this.#isPlaying) await this.#context.resume();
	}

	setVolume(volume: number): void {
		this.#volume.gain.value = volume;
	}

	/** Call it straight from a tap, or the browser may keep the sound off until the next. */
	start(): void {
		void this.#context.resume();
		this.#isPlaying = true;
		this.#moved.atMs = performance.now();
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
		const { state, currentTime } = this.#context;
		const now = performance.now();
		if (currentTime !== this.#moved.contextSec)
			this.#moved = { contextSec: currentTime, atMs: now };
		const isStanding = now - this.#moved.atMs > standsAfterMs;
		const isHeard = state === "running" && !isStanding;
		this.listener.clock(isHeard ? this.#clockOffset() : undefined);
		// One that has never moved has no loudspeaker.
		if (state === "running" && isStanding && currentTime)
			this.#openAgain().catch(() => {});
	}

	#clockOffset(): number {
		const { currentTime, outputLatency, baseLatency } = this.#context;
		const { contextTime = 0, performanceTime = 0 } =
			this.#context.getOutputTimestamp();
		const wallSec = (atMs: number) => (performance.timeOrigin + atMs) / 1000;
		const heardSec = currentTime - (outputLatency || baseLatency || 0);
		const offset = heardSec - wallSec(performance.now());
		// It is exact where browsers have it right.
		const exact = contextTime - wallSec(performanceTime);
		return Math.abs(exact - offset) < mostWrongSec ? exact : offset;
	}
}
