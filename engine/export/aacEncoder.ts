import { type AudioSampleSource, canEncodeAudio } from "mediabunny";
import { soundRate } from "../audio/soundReader.ts";
import { noticedBuffer } from "../media/tidyMemory.ts";

/** Browsers without an encoder of their own load one of 1 MB. */
export async function provideAacEncoder(): Promise<void> {
	const options = { numberOfChannels: 2, sampleRate: soundRate };
	if (await canEncodeAudio("aac", options)) return;
	const { registerAacEncoder } = await import("@mediabunny/aac-encoder");
	registerAacEncoder();
}

interface LoadedEncoder {
	sendCommand?(command: object, transfer: Transferable[]): Promise<unknown>;
}

/**
 * The loaded encoder gets its samples in one small buffer a packet, in a thread of its own
 * that would let 40 MB of them pile up. It answers commands that it doesn't know.
 */
export function tidyAacEncoder(source: AudioSampleSource): void {
	const { _encoder } = source as unknown as {
		_encoder?: { customEncoder?: LoadedEncoder | null };
	};
	const loaded = _encoder?.customEncoder;
	if (!loaded?.sendCommand) return;
	const buffer = noticedBuffer();
	loaded.sendCommand({ type: "tidy", buffer }, [buffer]).catch(() => {});
}
