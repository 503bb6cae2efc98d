import { peakAhead, softenPeaks } from "./softenPeaks.ts";
import {
	planSound,
	playsAsRecorded,
	type SoundItem,
	type SoundProject,
} from "./soundPlan.ts";
import { SoundReader, type SoundSource, soundRate } from "./soundReader.ts";
import { TimeStretch } from "./timeStretch.ts";

/** Items that begin within this time are opened, so that they start without a wait. */
const openAheadSec = 1.5;
/** The volume follows its curve in steps of this many samples, too fine to be heard. */
const gainStep = 32;

type Stereo = [Float32Array, Float32Array];

/** An open source and the item that it is read for. */
interface Voice {
	reader: SoundReader;
	item?: SoundItem;
	stretch?: TimeStretch;
}

/** The project's sound between two times, the same for preview and export. */
export class SoundMixer {
	/** Files that could not be opened, with the reason; they are silent in the mix. */
	readonly problems = new Map<string, unknown>();
	private items: SoundItem[] = [];
	private described = "";
	/** Where the last block ended: what is mixed of the next one, and how loud it was. */
	private next?: { frame: number; sound: Stereo; gain: number };
	private readonly voices = new Map<string, Promise<Voice | undefined>>();

	constructor(
		private readonly openSound: (path: string) => Promise<SoundSource>,
	) {}

	/** From the next block on, the project sounds like this; tells whether that is different. */
	setProject(project: SoundProject): boolean {
		const { edl, durationSec, tracks } = project;
		const sounds = tracks.filter(({ type }) => type === "audio");
		const description = JSON.stringify([durationSec, edl, sounds]);
		if (description === this.described) return false;
		this.described = description;
		this.items = planSound(project);
		this.next = undefined;
		return true;
	}

	/** Left and right samples at 48 kHz, from a frame since the project's start on. */
	async mix(startFrame: number, frames: number): Promise<Stereo> {
		const before = this.next?.frame === startFrame ? this.next : undefined;
		this.next = undefined;
		const { described } = this;
		const known = before?.sound[0].length ?? 0;
		const fresh = await this.add(
			startFrame + known,
			frames + peakAhead - known,
		);
		const sound = fresh.map((samples, side) => {
			const all = new Float32Array(frames + peakAhead);
			if (before) all.set(before.sound[side] as Float32Array);
			all.set(samples, known);
			return all;
		}) as Stereo;
		const rest = sound.map((samples) => samples.slice(frames)) as Stereo;
		const gain = softenPeaks(sound, frames, before?.gain ?? 1);
		if (described === this.described)
			this.next = { frame: startFrame + frames, sound: rest, gain };
		return sound.map((samples) => samples.slice(0, frames)) as Stereo;
	}

	/** All sounds of that time on top of each other, however loud that is. */
	private async add(startFrame: number, frames: number): Promise<Stereo> {
		const startSec = startFrame / soundRate;
		const endSec = startSec + frames / soundRate;
		const near = this.items.filter(
			(item) => item.endSec > startSec && item.startSec < endSec + openAheadSec,
		);
		this.closeAllBut(near);
		const opening = near.map((item) => this.voiceOf(item));
		const parts = await Promise.all(
			near.map(async (item, index) => {
				if (item.startSec >= endSec) return undefined;
				const voice = await opening[index];
				return voice && soundOf(voice, item, startFrame, frames);
			}),
		);
		const mixed: Stereo = [new Float32Array(frames), new Float32Array(frames)];
		for (const part of parts) if (part) add(part, mixed);
		return mixed;
	}

	/** Closes all decoders; the next sound takes a little longer. */
	rest(): void {
		this.closeAllBut([]);
	}

	close(): void {
		this.items = [];
		this.rest();
	}

	private voiceOf(item: SoundItem): Promise<Voice | undefined> {
		const key = keyOf(item);
		const known = this.voices.get(key);
		if (known) return known;
		const opening = this.openSound(item.path).then(
			(source) => ({ reader: new SoundReader(source) }),
			(problem) => {
				this.problems.set(item.path, problem);
				return undefined;
			},
		);
		this.voices.set(key, opening);
		return opening;
	}

	private closeAllBut(items: SoundItem[]): void {
		const needed = new Set(items.map(keyOf));
		for (const [key, opening] of this.voices) {
			if (needed.has(key)) continue;
			this.voices.delete(key);
			void opening.then((voice) => {
				voice?.reader.close();
				voice?.stretch?.close();
			});
		}
	}
}

const keyOf = (item: SoundItem) => `${item.id}\n${item.path}`;

interface Part {
	item: SoundItem;
	/** Of the part's first sample, in the block that is mixed and in the item. */
	at: number;
	itemFrame: number;
	sound: Stereo;
}

async function soundOf(
	voice: Voice,
	item: SoundItem,
	startFrame: number,
	frames: number,
): Promise<Part | undefined> {
	const itemStart = Math.round(item.startSec * soundRate);
	const itemEnd = Math.round(item.endSec * soundRate);
	const from = Math.max(startFrame, itemStart);
	const count = Math.min(startFrame + frames, itemEnd) - from;
	if (count <= 0) return undefined;
	const sourceStart = Math.round(item.sourceStartSec * soundRate);
	if (voice.item !== item) {
		voice.stretch?.close();
		voice.stretch = playsAsRecorded(item.speed)
			? undefined
			: await TimeStretch.open(
					(start, length) => voice.reader.read(sourceStart + start, length),
					item.speed,
				);
		voice.item = item;
	}
	const itemFrame = from - itemStart;
	try {
		const sound = await (voice.stretch?.read(itemFrame, count) ??
			voice.reader.read(sourceStart + itemFrame, count));
		return { item, at: from - startFrame, itemFrame, sound };
	} catch {
		// Damaged stretches of a file are silent, as in any player.
		return undefined;
	}
}

function add({ item, at, itemFrame, sound }: Part, mixed: Stereo): void {
	const count = sound[0].length;
	let gain = item.gainAt(itemFrame / soundRate);
	for (let i = 0; i < count; i += gainStep) {
		const end = Math.min(i + gainStep, count);
		const next = item.gainAt((itemFrame + end) / soundRate);
		const slope = (next - gain) / (end - i);
		for (const side of [0, 1] as const)
			for (let n = i; n < end; n++)
				(mixed[side][at + n] as number) +=
					(gain + slope * (n - i)) * (sound[side][n] as number);
		gain = next;
	}
}
