import type { SoundMixer } from "../audio/soundMixer.ts";
import { soundRate } from "../audio/soundReader.ts";
import type { SoundMessage, SoundReport } from "./soundWorklet.ts";

/** Sound is mixed this far ahead of what is heard; changes are heard after as long. */
const mostAheadFrames = 0.35 * soundRate;
const blockFrames = 2400;
/** What is so near to being heard is not mixed anew. */
const settledFrames = 0.08 * soundRate;

/** Sends the mixed sound to the sound thread and knows what is heard now. */
export class SoundFeed {
	#port?: MessagePort;
	#run = 0;
	#startFrame = 0;
	#sentFrames = 0;
	#heard?: SoundReport;
	/** The sound's clock minus the wall clock, in seconds; missing while it stands. */
	#clockOffset?: number;
	#playing = false;
	#mixing = false;
	/** From this frame on, what was sent is out of date. */
	#outdatedFrom?: number;

	constructor(private mixer: SoundMixer) {}

	/** `port` leads to the sound thread. */
	connect(port: MessagePort): void {
		this.#port = port;
		port.onmessage = ({ data }: MessageEvent<SoundReport>) => {
			if (data.run !== this.#run) return;
			this.#heard = data;
			void this.#fill();
		};
	}

	/**
	 * The sound's own time that is heard at a moment of the wall clock (both in seconds),
	 * told again and again while it runs; undefined when it has stopped.
	 */
	setClock(offset: number | undefined): void {
		this.#clockOffset = offset;
	}

	/** Whether sound can be heard: the user has allowed it and there is a device. */
	get isRunning(): boolean {
		return this.#port !== undefined && this.#clockOffset !== undefined;
	}

	start(timeSec: number): void {
		this.stop();
		this.#playing = true;
		this.#outdatedFrom = undefined;
		this.#startFrame = Math.round(timeSec * soundRate);
		this.#sentFrames = 0;
		void this.#fill();
	}

	stop(): void {
		this.#playing = false;
		this.#heard = undefined;
		this.#send({ run: ++this.#run });
	}

	/** The project time that is heard now; undefined until the sound has begun. */
	heardSec(): number | undefined {
		if (!this.#heard || this.#clockOffset === undefined) return undefined;
		const contextSec = wallSec() + this.#clockOffset;
		const sinceReport = contextSec - this.#heard.contextSec;
		const frame = this.#heard.frame + sinceReport * soundRate;
		const heard = Math.min(Math.max(0, frame), this.#sentFrames);
		return (this.#startFrame + heard) / soundRate;
	}

	/** The project sounds different now: that is heard at once, without a click. */
	refresh(): void {
		if (!this.#playing || !this.#heard) return;
		const from = Math.round(this.#heard.frame + settledFrames);
		if (from >= this.#sentFrames) return;
		this.#outdatedFrom = from;
		void this.#fill();
	}

	async #fill(): Promise<void> {
		if (this.#mixing) return;
		this.#mixing = true;
		while (
			this.#playing &&
			(this.#outdatedFrom !== undefined || this.#aheadFrames < mostAheadFrames)
		) {
			const run = this.#run;
			const replaced = this.#outdatedFrom;
			this.#outdatedFrom = undefined;
			if (replaced !== undefined) this.#sentFrames = replaced;
			const from = this.#startFrame + this.#sentFrames;
			// Damaged sound must not stop the picture.
			const [left, right] = await this.mixer
				.mix(from, blockFrames)
				.catch(() => [
					new Float32Array(blockFrames),
					new Float32Array(blockFrames),
				]);
			if (run !== this.#run) continue;
			this.#sentFrames += blockFrames;
			this.#send({ run, left, right, from: replaced });
		}
		this.#mixing = false;
	}

	get #aheadFrames(): number {
		return this.#sentFrames - (this.#heard?.frame ?? 0);
	}

	#send(message: SoundMessage): void {
		const { left, right } = message;
		this.#port?.postMessage(
			message,
			left && right ? [left.buffer, right.buffer] : [],
		);
	}
}

/** The same on the page and in its workers. */
export function wallSec(): number {
	return (performance.timeOrigin + performance.now()) / 1000;
}
