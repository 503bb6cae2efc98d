import { soundRate } from "./soundReader.ts";

/** A program that makes sound last longer or shorter; its pitch stays. */
export interface Stretcher {
	readonly HEAP8: Int8Array;
	/** Makes room for so many samples of each channel, before and after. */
	_setBuffers(channels: number, length: number): number;
	_reset(): void;
	/** Samples that it has to know on either side of what it gives. */
	_inputLatency(): number;
	_outputLatency(): number;
	/** Tells it what came before, and how fast the sound plays there. */
	_seek(inputs: number, speed: number): void;
	_process(inputs: number, outputs: number): void;
}

interface Processor {
	port: { postMessage: () => void };
	wasmModule: Stretcher;
}

type ProcessorClass = new (options: object) => Processor;

let loading: Promise<ProcessorClass> | undefined;
const idle: Stretcher[] = [];

/** One that nobody else uses, until it is given back. */
export async function takeStretcher(): Promise<Stretcher> {
	const rested = idle.pop();
	if (rested) return rested;
	loading ??= load();
	loading.catch(() => {
		loading = undefined;
	});
	const Processor = await loading;
	const processor = new Processor({});
	await new Promise<void>((ready) => {
		processor.port.postMessage = ready;
	});
	return processor.wasmModule;
}

export function giveBack(stretcher: Stretcher): void {
	idle.push(stretcher);
}

/** It is made for the browser's sound thread, and finds here what there is in one. */
async function load(): Promise<ProcessorClass> {
	let found: ProcessorClass | undefined;
	const soundThread = {
		AudioWorkletProcessor: class {
			port = {};
		},
		registerProcessor: (_: string, Processor: ProcessorClass) => {
			found = Processor;
		},
	};
	Object.assign(globalThis, soundThread, { sampleRate: soundRate });
	await import("signalsmith-stretch");
	for (const name of Object.keys(soundThread))
		Reflect.deleteProperty(globalThis, name);
	if (!found) throw new Error("Nothing can change the speed of sound here.");
	return found;
}
