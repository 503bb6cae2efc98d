import { logWarning } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import {
	Microphone,
	type Take,
} from "../../../platform/recorder/microphone.ts";
import {
	forgetNotedTake,
	noteTake,
} from "../../../project/history/notedTake.ts";
import { findItem } from "../../../project/projectDocument.ts";
import type { OpenProject } from "../film/openProject.ts";
import { deleteItem } from "../timeline/edits/deleteItem.ts";
import { roundToPixel } from "../timeline/tracks/snapping.ts";
import { addTake, shortestTakeSec } from "./addTake.ts";
import { FilmClock } from "./filmClock.ts";
import { takeLabel } from "./soundItem.ts";

type VoiceOverState = "idle" | "countdown" | "recording";

/** What the timeline shows of a running take: how loud each 20 ms of it were. */
interface RunningTake {
	startSec: number;
	levels: readonly number[];
}

/** A take in the film, with the undo step that it was. */
interface KeptTake {
	clipId: string;
	startSec: number;
	step: unknown;
}

const countdownFrom = 3;
/** Closer to its end, the film begins again. */
const endSec = 0.05;
const surelyMovingSec = 0.1;

/**
 * Records the user's voice while the film plays. Every take is an undo step and lies
 * where it was spoken, by the clocks of film and microphone.
 */
export class VoiceOver {
	readonly state = new ValueNotifier<VoiceOverState>("idle");
	readonly countdown = new ValueNotifier(countdownFrom);
	readonly take = new ValueNotifier<RunningTake | undefined>(undefined);
	/** Those that can be taken back. */
	readonly takes = new ValueNotifier<readonly KeptTake[]>([]);

	#microphone?: Microphone;
	#timer?: ReturnType<typeof setInterval>;
	#filmClock = new FilmClock();
	/** What the last tap began, until it has ended or was called off. */
	#wish?: object;
	#endings: (() => void)[] = [];
	/** The file's name of the take that is spoken. */
	#label = "";
	/** The last take on its way into the film; nothing when it could not be stored. */
	#storing: Promise<KeptTake | undefined> = Promise.resolve(undefined);

	constructor(private readonly session: OpenProject) {}

	/** The record button's tap. */
	async toggle(): Promise<void> {
		if (this.state.value === "recording") await this.stop();
		else if (this.#wish) this.#giveUp();
		else await this.#countDown();
	}

	/** For a finger that holds the button: `release` ends the take. */
	async hold(): Promise<void> {
		if (this.#wish) return;
		// Whoever had to allow the microphone first does not hold the button any more.
		if (await this.#open()) await this.#record();
	}

	async release(): Promise<void> {
		if (this.state.value === "recording") await this.stop();
		else this.#giveUp();
	}

	/** Resolves when the take lies in the film. */
	async stop({ discard = false } = {}): Promise<void> {
		if (this.state.value !== "recording") {
			this.#giveUp();
			// Another tap may have ended it a moment ago.
			await this.#storing;
			return;
		}
		const { playback, view } = this.session;
		const running = this.take.value;
		const endedSec = view.playheadSec;
		const filmOffset = this.#filmClock.offsetSec;
		for (const end of this.#endings.splice(0)) end();
		this.#wish = undefined;
		this.state.value = "idle";
		const take = this.#microphone?.finish();
		const paused = playback.pause();
		this.#setPreviewVolume(1);
		try {
			if (discard || !take || !running) return;
			const adding = this.#add(take, running.startSec, endedSec, filmOffset);
			this.#storing = adding.catch(() => undefined);
			await adding;
		} finally {
			void this.#forgetNotes();
			this.take.value = undefined;
			await paused;
			// Whoever drops a take speaks it again.
			if (discard && running) await playback.seek(running.startSec);
		}
	}

	/** Takes the last take back; tells whether there was one. */
	async undo(): Promise<boolean> {
		if (this.state.value !== "idle") {
			await this.stop({ discard: true });
			return true;
		}
		await this.#storing;
		for (;;) {
			const last = this.takes.value.at(-1);
			if (!last) return false;
			this.takes.value = this.takes.value.slice(0, -1);
			if (await this.#takeBack(last)) return true;
		}
	}

	/** Takes everything back since the microphone was opened. */
	async discard(): Promise<void> {
		const takes = new Set(this.takes.value);
		const storing = this.#storing;
		this.takes.value = [];
		await this.stop({ discard: true });
		const last = await storing;
		if (last) takes.add(last);
		for (const take of [...takes].reverse()) await this.#takeBack(take);
	}

	/** Tells whether it was still there. */
	async #takeBack({ clipId, startSec, step }: KeptTake): Promise<boolean> {
		const { session } = this;
		if (!findItem(session.project.value, clipId)) return false;
		// Its file stays: it can be brought back.
		if (session.latestStep === step) await session.undo();
		// What was done since then stays, too.
		else
			await session.edit(`delete ${clipId}`, (project) =>
				deleteItem(project, clipId),
			);
		await session.playback.seek(startSec);
		return true;
	}

	/** Keeps what is being recorded, and gives the microphone back. */
	async close(): Promise<void> {
		await this.stop().finally(() => {
			this.#closeMicrophone();
			// Other edits may follow, which are not the next takes' to take back.
			this.takes.value = [];
			this.#storing = Promise.resolve(undefined);
		});
	}

	#closeMicrophone(): void {
		this.#microphone?.close();
		this.#microphone = undefined;
	}

	/** Tells whether it is still wanted once the microphone hears. */
	async #open(): Promise<boolean> {
		const wish = {};
		this.#wish = wish;
		if (!this.#microphone?.isHearing) this.#closeMicrophone();
		if (this.#microphone) return true;
		try {
			const microphone = await Microphone.open();
			// Nobody listens to who has left while the browser asked.
			if (this.#wish === wish) this.#microphone = microphone;
			else microphone.close();
		} catch (error) {
			if (this.#wish === wish) this.#giveUp();
			throw error;
		}
		return this.#wish === wish;
	}

	#giveUp(): void {
		clearInterval(this.#timer);
		this.#wish = undefined;
		this.state.value = "idle";
	}

	async #countDown(): Promise<void> {
		if (!(await this.#open())) return;
		this.countdown.value = countdownFrom;
		this.state.value = "countdown";
		await new Promise<void>((done) => {
			clearInterval(this.#timer);
			this.#timer = setInterval(() => {
				if (this.countdown.value > 1) this.countdown.value--;
				else done();
			}, 1000);
		});
		clearInterval(this.#timer);
		// Nobody is recorded who has gone to another app meanwhile.
		if (document.hidden) this.#giveUp();
		if (this.#wish) await this.#record();
	}

	async #record(): Promise<void> {
		const { session } = this;
		const wish = this.#wish;
		const { playback } = session;
		if (playback.playhead.value >= session.durationSec - endSec)
			await playback.seek(0);
		// The finger is up, or the film was left.
		if (this.#wish !== wish) return;
		const startSec = playback.playhead.value;
		this.#setPreviewVolume(0);
		const levels: number[] = [];
		const clock = new FilmClock();
		this.#filmClock = clock;
		session.selectTimelineItem(undefined);
		session.focusedGroup.value = "audio";
		this.take.value = { startSec, levels };
		this.#microphone?.record({
			onLevel: (level) => levels.push(level),
			onLost: () => void this.stop(),
		});
		this.#label = `${takeLabel}${Date.now()}.wav`;
		const stopNoting = noteTake(session.projectFolder, () => {
			const heard = this.#microphone?.hearOn();
			return (
				heard && {
					...heard,
					label: this.#label,
					startSec,
					trimStartSec: secBeforeFilm(startSec, heard, clock.offsetSec),
				}
			);
		});
		this.#endings = [stopNoting];
		this.state.value = "recording";
		try {
			await playback.play();
		} catch (error) {
			await this.stop({ discard: true });
			throw error;
		}
		// It was stopped before anything moved.
		if (this.#wish !== wish) return;
		this.#endings = [
			stopNoting,
			playback.playhead.listen(() => {
				const playhead = playback.playhead.value;
				// Until its sound begins the film stands.
				if (playhead > startSec + surelyMovingSec)
					clock.hear(playhead, session.engine.positionAtSec);
			}),
			// The film has ended, or the app went to the background.
			playback.isPlaying.listen(() => {
				if (!playback.isPlaying.value) void this.stop();
			}),
		];
	}

	async #add(
		take: Take,
		startSec: number,
		endedSec: number,
		filmOffset: number | undefined,
	): Promise<KeptTake | undefined> {
		const { session } = this;
		const { pixelsPerSecond } = session.view;
		const trimStartSec = secBeforeFilm(startSec, take, filmOffset);
		const durationSec = Math.min(
			roundToPixel(endedSec - startSec, pixelsPerSecond),
			take.durationSec - trimStartSec,
		);
		if (durationSec < shortestTakeSec) return undefined;
		const place = { label: this.#label, startSec, trimStartSec };
		const { clipId, synced } = await addTake(session, take, place, durationSec);
		const kept = { clipId, startSec, step: session.latestStep };
		this.takes.value = [...this.takes.value, kept];
		await synced;
		return kept;
	}

	#forgetNotes(): Promise<void> {
		return forgetNotedTake(this.session.projectFolder).catch((error) =>
			logWarning("Notes of a take stay", error),
		);
	}

	#setPreviewVolume(volume: number): void {
		const { engine, project } = this.session;
		if (!project.value.isMuted) engine.compositorSetVolume(volume);
	}
}

/** The microphone was open before the film moved. */
const secBeforeFilm = (
	startSec: number,
	{ beganSec }: Pick<Take, "beganSec">,
	filmOffset: number | undefined,
) =>
	filmOffset === undefined
		? 0
		: Math.max(0, startSec - (beganSec + filmOffset));
