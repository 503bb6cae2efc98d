import { type SoundFeed, wallSec } from "./soundFeed.ts";

interface Played {
	/** In seconds; may change while it plays. */
	duration(): number;
	/** Shows the moment; done once it is on the canvas. */
	show(timeSec: number): Promise<void>;
	/** Told whenever playing changes the position, or ends by itself. */
	moved(): void;
}

/** Closer to the end than this, playing begins at the start again. */
const endSec = 0.02;

/** Sound begins a moment after it is asked for; if it has not by then, it is not allowed. */
const soundWaitSec = 0.25;

/** From the drawing of a picture to its appearance on the screen. */
const drawingSec = 0.016;

/** Moves through the project: the sound leads and the picture follows it. */
export class Player {
	#positionSec = 0;
	#positionAtSec = 0;
	/** The wall clock at position 0, which leads while no sound can be heard. */
	#silentStart = 0;
	#playing = false;
	/** Counts the times that playing began. */
	#runs = 0;

	constructor(
		private played: Played,
		private sound: SoundFeed,
	) {}

	get isPlaying(): boolean {
		return this.#playing;
	}

	get positionSec(): number {
		return this.#positionSec;
	}

	/** The wall clock when playing had come to the position. */
	get positionAtSec(): number {
		return this.#positionAtSec;
	}

	play(): void {
		if (this.#playing) return;
		if (this.#positionSec >= this.played.duration() - endSec)
			this.#positionSec = 0;
		this.#playing = true;
		this.#startClock();
		void this.#run();
	}

	pause(): void {
		this.#playing = false;
		this.sound.stop();
	}

	/** Playing goes on from there. */
	seek(timeSec: number): Promise<void> {
		this.#positionSec = Math.min(Math.max(0, timeSec), this.played.duration());
		if (this.#playing) this.#startClock();
		return this.played.show(this.#positionSec);
	}

	/** Call when the sound begins or ceases to be heard. */
	soundChanged(): void {
		if (this.#playing) this.#startClock();
	}

	#startClock(): void {
		this.#silentStart = wallSec() + soundWaitSec - this.#positionSec;
		if (this.sound.isRunning) this.sound.start(this.#positionSec);
		else this.sound.stop();
	}

	#now(): number {
		if (!this.sound.isRunning)
			return Math.max(this.#positionSec, wallSec() - this.#silentStart);
		return this.sound.heardSec() ?? this.#positionSec;
	}

	async #run(): Promise<void> {
		const run = ++this.#runs;
		while (this.#playing && run === this.#runs) {
			// Measured clocks tremble a little; the playhead never steps back.
			const now = Math.max(this.#now(), this.#positionSec);
			this.#positionAtSec = wallSec();
			const duration = this.played.duration();
			this.#positionSec = Math.min(now, duration);
			if (now >= duration) this.pause();
			this.played.moved();
			await this.played.show(Math.min(now + drawingSec, duration));
			await nextFrame();
		}
	}
}

function nextFrame(): Promise<unknown> {
	return new Promise((resolve) => requestAnimationFrame(resolve));
}
