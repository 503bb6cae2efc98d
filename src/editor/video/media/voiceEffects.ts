import { ExportError } from "../../../../engine/export/exportError.ts";
import { applyAudioFilter } from "../../../media/ffmpeg/audioJobs.ts";
import {
	type AudioFilter,
	voiceEffectByName,
	voiceEffectChain,
} from "../../../media/ffmpeg/voiceEffects.ts";
import {
	deleteLocalFile,
	localBase,
	localFileExists,
} from "../../../platform/files/localFiles.ts";
import { logError } from "../../../platform/log/appLog.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";

/** A file that a sound is played from, and the source time at which it begins. */
export interface HeardSound {
	path: string;
	fromSec: number;
}

/** Lengths of what is rendered before the whole: soon there, and then enough to go on. */
const partSeconds = [6, 60];
/** Until then the player has turned to the next part, or to the whole. */
const partKeptMs = 5000;

interface Rendering {
	/** What can be heard until the whole is there. */
	part?: HeardSound;
	/** Resolves when there is something to hear. */
	begun: Promise<unknown>;
	whole: Promise<unknown>;
	cancel: AbortController;
}

/** By the path of the whole file. */
const renderings = new Map<string, Rendering>();

interface EffectSound {
	path: string;
	source: string;
	effect: AudioFilter;
}

export const effectFolder = (projectFolder: string) =>
	`${projectFolder}proc/audio_filtered/`;

/** The source is a part of the name, so that no other sound's effect is ever heard. */
function effectSoundOf(
	{ audioFilePath: source, audioFilter = "" }: TimelineItem,
	projectFolder: string,
): EffectSound | undefined {
	const effect = voiceEffectByName(audioFilter);
	if (!source || !effect) return undefined;
	const name = source.slice(source.lastIndexOf("/") + 1).replace(/\W/g, "_");
	const path = `${effectFolder(projectFolder)}${name}_${effect}.wav`;
	return { path, source, effect };
}

/** The sound with its effect, once all of that is there; else as it was added. */
export function wholeSound(
	item: TimelineItem,
	projectFolder: string,
): string | undefined {
	const whole = effectSoundOf(item, projectFolder);
	return whole && localFileExists(whole.path) ? whole.path : item.audioFilePath;
}

/** What a sound item is heard from now: with its effect as soon as there is some of that. */
export function heardSound(
	item: TimelineItem,
	projectFolder: string,
): HeardSound {
	const wanted = effectSoundOf(item, projectFolder);
	const part = wanted && renderings.get(wanted.path)?.part;
	if (part && !localFileExists(wanted.path)) return part;
	return { path: wholeSound(item, projectFolder) ?? "", fromSec: 0 };
}

/**
 * Renders the voice effects that sounds have and that are not there yet, and gives up
 * those that no sound has any more. `changed` is told when more can be heard.
 */
export class VoiceEffects {
	/** Not tried again before somebody chooses them anew or needs them all. */
	readonly #failed = new Set<string>();
	#sounds: readonly TimelineItem[] = [];

	constructor(
		private readonly projectFolder: string,
		private readonly changed: () => void,
	) {}

	follow(sounds: readonly TimelineItem[]): void {
		this.#sounds = sounds;
		const needed = new Set<string>();
		for (const sound of sounds) {
			const wanted = effectSoundOf(sound, this.projectFolder);
			if (!wanted || localFileExists(wanted.path)) continue;
			needed.add(wanted.path);
			if (!renderings.has(wanted.path) && !this.#failed.has(wanted.path))
				this.#begin(wanted, sound);
		}
		for (const path of this.#failed)
			if (!needed.has(path)) this.#failed.delete(path);
		for (const [path, { cancel }] of this.#running)
			if (!needed.has(path)) {
				renderings.delete(path);
				cancel.abort();
			}
	}

	/** Resolves when the sound can be heard with its effect; fails when it never can. */
	async whenHeard(sound: TimelineItem): Promise<void> {
		const wanted = effectSoundOf(sound, this.projectFolder);
		if (wanted) await renderings.get(wanted.path)?.begun;
	}

	/**
	 * Resolves when all effects are there as a whole. What has failed is tried again; when it
	 * does once more, this fails and names the sound: nobody shall hear a voice undisguised.
	 */
	async whenWhole(): Promise<void> {
		this.#failed.clear();
		this.follow(this.#sounds);
		const endings = this.#running.map(([, { whole }]) => whole);
		const failed = (await Promise.allSettled(endings)).find(
			({ status }) => status === "rejected",
		);
		const plain = this.#sounds.find((sound) => {
			const wanted = effectSoundOf(sound, this.projectFolder);
			return wanted && !localFileExists(wanted.path);
		});
		if (plain)
			throw new ExportError("plainVoice", "A voice effect can't be made.", {
				itemId: plain.clipId,
				cause: (failed as PromiseRejectedResult | undefined)?.reason,
			});
	}

	get #running(): [string, Rendering][] {
		return [...renderings].filter(([path]) =>
			path.startsWith(this.projectFolder),
		);
	}

	#begin(wanted: EffectSound, sound: TimelineItem): void {
		const cancel = new AbortController();
		const rendering: Rendering = {
			cancel,
			begun: Promise.resolve(),
			whole: Promise.resolve(),
		};
		renderings.set(wanted.path, rendering);
		const lengths = partSeconds.filter(
			(seconds) => sound.contentDurationSec > 3 * seconds,
		);
		const parts = lengths.map((seconds, index) => async () => {
			const path = `tmp/voice_effect_${Date.now()}_${index}.wav`;
			const fromSec = sound.trimStartSec;
			await render(wanted, path, cancel.signal, [
				...["-ss", fromSec.toFixed(3), "-t", `${seconds}`],
			]);
			rendering.part = { path, fromSec };
			this.changed();
			return path;
		});
		const made: Promise<string>[] = [];
		const inTurn = parts.reduce<Promise<unknown>>((before, part) => {
			const next = before.then(part);
			made.push(next);
			return next;
		}, Promise.resolve());
		rendering.whole = inTurn
			.then(() => render(wanted, wanted.path, cancel.signal))
			.finally(() => {
				if (renderings.get(wanted.path) === rendering)
					renderings.delete(wanted.path);
				this.changed();
				setTimeout(() => {
					for (const part of made) part.then(deleteLocalFile).catch(() => {});
				}, partKeptMs);
			});
		rendering.begun = made[0] ?? rendering.whole;
		rendering.whole.catch((error) => {
			if (cancel.signal.aborted) return;
			this.#failed.add(wanted.path);
			logError(`No ${wanted.effect} for ${wanted.source}`, error);
		});
	}
}

async function render(
	{ source, effect }: EffectSound,
	output: string,
	signal: AbortSignal,
	before?: readonly string[],
): Promise<void> {
	const isDone = await applyAudioFilter({
		input: localBase + source,
		output: localBase + output,
		filters: voiceEffectChain(effect),
		before,
		signal,
		// What somebody waits to hear does not wait for others.
		runImmediately: before !== undefined,
	});
	if (!isDone) throw new Error(`The effect ${effect} could not be rendered`);
}
