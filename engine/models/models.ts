import gluePath from "onnxruntime-web/ort-wasm-simd-threaded.mjs?url";
import programPath from "onnxruntime-web/ort-wasm-simd-threaded.wasm?url";
import type { InferenceSession, Tensor } from "onnxruntime-web/wasm";
import type { Remote } from "../worker/calls.ts";
import { type ModelType, modelPath } from "./modelFiles.ts";

const runtimeGlue = new URL(gluePath, import.meta.url).href;
const runtimeProgram = new URL(programPath, import.meta.url).href;

/** What the page does for the models. */
export interface ModelHost {
	/** A shared file, fetched when it is not on the device yet. */
	openModelFile(
		path: string,
		onProgress: (share: number) => void,
	): Promise<File>;
	/** How many may work on one picture. */
	threads(): number;
	/** Something arrives over a slow connection, or a model begins to look: nothing stands still. */
	goesOn(): void;
}

/** Hears how much of the files that are needed for the first time is here, from 0 to 1. */
export type OnLoading = (share: number) => void;

/** Threads only keep each other waiting where there is so little to work out. */
const smallBytes = 5_000_000;

/** Models that are ready to run. They stay until the worker ends, which gives all memory back. */
export class Models {
	readonly #open = new Map<ModelType, Promise<InferenceSession>>();

	constructor(private readonly host: Remote<ModelHost>) {}

	/** All of them; each is loaded once, when it is first needed. */
	async open<const Types extends readonly ModelType[]>(
		types: Types,
		onLoading?: OnLoading,
	): Promise<{ [At in keyof Types]: InferenceSession }> {
		const shares = [0, ...types.map(() => 0)];
		const tell = (at: number) => (share: number) => {
			shares[at] = share;
			void this.host.goesOn();
			onLoading?.(shares.reduce((sum, each) => sum + each) / shares.length);
		};
		const sessions = types.map((type, at) => {
			const opened = this.#open.get(type);
			if (opened) return opened;
			const opening = this.#load(type, tell(at + 1), tell(0));
			this.#open.set(type, opening);
			// A broken connection is no reason to fail for ever.
			opening.catch(() => this.#open.delete(type));
			return opening;
		});
		const all = await Promise.all(sessions);
		return all as { [At in keyof Types]: InferenceSession };
	}

	async #load(
		type: ModelType,
		onFile: OnLoading,
		onRuntime: OnLoading,
	): Promise<InferenceSession> {
		const [{ InferenceSession }, file] = await Promise.all([
			loadRuntime(onRuntime, await this.host.threads()),
			this.host.openModelFile(modelPath(type), onFile),
		]);
		// The runtime's size is a guess.
		onRuntime(1);
		const session = await InferenceSession.create(
			new Uint8Array(await file.arrayBuffer()),
			file.size < smallBytes ? { intraOpNumThreads: 1 } : {},
		);
		const run = session.run.bind(session) as (
			...args: unknown[]
		) => ReturnType<InferenceSession["run"]>;
		// While a model looks, this thread can say nothing.
		session.run = (...args: unknown[]) => {
			void this.host.goesOn();
			return run(...args);
		};
		return session;
	}
}

let runtime: Promise<typeof import("onnxruntime-web/wasm")> | undefined;

/** What runs the models; a large program that only they need. */
export function loadRuntime(onLoading?: OnLoading, threads = 1) {
	runtime ??= startRuntime(threads, onLoading).catch((error) => {
		runtime = undefined;
		throw error;
	});
	return runtime;
}

/** About what has to arrive; servers don't tell how much they have packed together. */
const runtimeBytes = 15_000_000;

async function startRuntime(threads: number, onLoading?: OnLoading) {
	const [loaded] = await Promise.all([
		import("onnxruntime-web/wasm"),
		// Once they could not be loaded, the runtime would never try again.
		fetchAhead(runtimeProgram, onLoading),
		fetchAhead(runtimeGlue),
	]);
	const { wasm } = loaded.env;
	// Read from where it lies, a program is compiled only once for all times.
	wasm.wasmPaths = { mjs: runtimeGlue, wasm: runtimeProgram };
	// Threads share memory, which browsers allow only to pages that are kept apart.
	wasm.numThreads = crossOriginIsolated ? threads : 1;
	return loaded;
}

/** Has the browser keep a file. */
async function fetchAhead(url: string, onLoading?: OnLoading): Promise<void> {
	const { ok, status, body } = await fetch(url).catch((error) => {
		// By this code the user learns that it is the connection.
		throw Object.assign(new Error(`${error}`), { code: "network-error" });
	});
	if (!ok || !body) throw new Error(`The server answered ${status}`);
	let arrived = 0;
	await body.pipeTo(
		new WritableStream({
			write(part) {
				arrived += part.length;
				onLoading?.(Math.min(1, arrived / runtimeBytes));
			},
		}),
	);
}

/** What a model says to one picture, by the names of its answers. */
export async function ask(
	model: InferenceSession,
	picture: Tensor,
): Promise<Record<string, Float32Array>> {
	const answers = await model.run({ picture });
	return Object.fromEntries(
		Object.entries(answers).map(([name, { data }]) => [
			name,
			data as Float32Array,
		]),
	);
}
