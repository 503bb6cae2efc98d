import {
	AdtsOutputFormat,
	AudioSample,
	AudioSampleSource,
	type EncodedPacket,
	NullTarget,
	Output,
} from "mediabunny";
import { SoundMixer } from "../audio/soundMixer.ts";
import { planSound, type SoundProject } from "../audio/soundPlan.ts";
import { soundRate } from "../audio/soundReader.ts";
import type { MediaPool } from "../media/mediaPool.ts";
import { tidyAfter } from "../media/tidyMemory.ts";
import { provideAacEncoder, tidyAacEncoder } from "./aacEncoder.ts";
import { ExportError } from "./exportError.ts";
import { inARow } from "./inARow.ts";
import { TimedLine } from "./timedLine.ts";
import { WaitingLine } from "./waitingLine.ts";

/** Samples in one AAC packet. */
export const packetFrames = 1024;
const piecePackets = 24;
const pieceFrames = piecePackets * packetFrames;
/** The encoder's own thread is tidied up after this much sound. */
const tidyFrames = 10 * pieceFrames;
/** Of each piece, on its way from the file to the encoder. */
const copies = 5;
/** Pieces that may be ready before the pictures they belong to. */
const mostAhead = 120;

export interface EncodedSound {
	packet: EncodedPacket;
	decoderConfig?: AudioDecoderConfig;
}

/** Whether the project has any sound at all. */
export async function hasSound(
	project: SoundProject,
	pool: MediaPool,
): Promise<boolean> {
	const paths = new Set(planSound(project).map((item) => item.path));
	for (const path of paths) {
		const media = await pool.open(path).catch(() => undefined);
		// A file that can't be opened stops the export later, with the reason.
		if (!media || media.info.hasAudio) return true;
	}
	return false;
}

/** Mixes and encodes the film's sound while its pictures are being made. */
export class SoundExport {
	private readonly ready = new TimedLine<EncodedSound>(
		({ packet }) => packet.timestamp,
	);
	private readonly room = new WaitingLine<true>();
	private taken = 0;

	constructor(
		private readonly project: SoundProject,
		private readonly pool: MediaPool,
		private readonly durationSec: number,
		private readonly bitrate: number,
	) {
		for (let i = 0; i < mostAhead; i++) this.room.push(true);
	}

	/** Encodes all of it, never far ahead of what is taken. */
	async run(signal: AbortSignal): Promise<void> {
		await provideAacEncoder();
		const placed = inARow(packetFrames / soundRate);
		const source = new AudioSampleSource({
			codec: "aac",
			bitrate: this.bitrate,
			onEncodedPacket: (packet, metadata) =>
				this.ready.push({
					packet: placed(packet),
					decoderConfig: metadata?.decoderConfig,
				}),
		});
		// The packets go into the film's own file; this one only drives the encoder, and its
		// format remembers nothing of them.
		const output = new Output({
			format: new AdtsOutputFormat(),
			target: new NullTarget(),
		});
		output.addAudioTrack(source);
		const mixer = new SoundMixer(this.pool.open);
		mixer.setProject({ ...this.project, durationSec: this.durationSec });
		try {
			await output.start();
			// Nobody takes anything any more: wake the loop, so that it ends.
			signal.addEventListener("abort", () => this.room.push(true));
			const end = Math.round(this.durationSec * soundRate);
			for (let at = 0; at < end; at += pieceFrames) {
				await this.room.next();
				if (signal.aborted) return;
				const count = Math.min(pieceFrames, end - at);
				const sound = await mixer.mix(at, count);
				if (mixer.problems.size) throw unreadable(this.project, mixer.problems);
				const sample = toSample(sound, at);
				await source.add(sample).finally(() => sample.close());
				tidyAfter(copies * 2 * count * Float32Array.BYTES_PER_ELEMENT);
				if (at % tidyFrames === 0) tidyAacEncoder(source);
			}
			await output.finalize();
			this.ready.end();
		} finally {
			mixer.close();
			if (output.state !== "finalized") await output.cancel();
		}
	}

	/** The next packet that begins before `timeSec`, if any is left. */
	async takeBefore(timeSec: number): Promise<EncodedSound | undefined> {
		const sound = await this.ready.takeBefore(timeSec);
		if (sound && ++this.taken % piecePackets === 0) this.room.push(true);
		return sound;
	}
}

function toSample(
	[left, right]: [Float32Array, Float32Array],
	startFrame: number,
): AudioSample {
	const data = new Float32Array(2 * left.length);
	data.set(left);
	data.set(right, left.length);
	return new AudioSample({
		data,
		format: "f32-planar",
		numberOfChannels: 2,
		sampleRate: soundRate,
		timestamp: startFrame / soundRate,
	});
}

function unreadable(
	project: SoundProject,
	problems: ReadonlyMap<string, unknown>,
): ExportError {
	const [[path, cause] = []] = problems;
	const sound = planSound(project).find((item) => item.path === path);
	return new ExportError(
		"unreadableMedia",
		"A sound in this project can't be read. Replace or remove it and save again.",
		// The sound of a video over the film has a track of its own.
		{ cause, itemId: sound?.id.replace(/_audio$/, "") },
	);
}
