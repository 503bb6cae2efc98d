import {
	type FollowedFaces,
	joinFollowed,
	type Span,
} from "../../engine/models/filmFaces/faceTrails.ts";
import type { ModelEngine } from "../../engine/models/modelEngine.ts";
import type { ModelHost } from "../../engine/models/models.ts";
import type { Remote } from "../../engine/worker/calls.ts";
import {
	EngineStuckError,
	EngineWorker,
	type EngineWorkerOptions,
} from "../../engine/worker/engineWorker.ts";
import { openStorageFile } from "../backend/storage/storageFiles.ts";
import { appFiles } from "./appFiles.ts";

/** More gains little for models of this size, and phones get hot. */
let threads = Math.min(4, navigator.hardwareConcurrency);

const host: ModelHost = {
	openModelFile: (path, onProgress) => openStorageFile(path, { onProgress }),
	threads: () => threads,
	goesOn: () => {},
};

/**
 * So long one thread may take for what a model sees, and several together take less. A question
 * ends at the latest when a single one has stood still, too.
 */
const longestSilenceSec = 100;

type Method = keyof ModelEngine;

/**
 * One of its own, for what has to remember more than one picture; `end` gives its memory
 * back. Threads that wait for each other for ever leave the work to a single one.
 */
export class ModelWorker {
	readonly calls = new Proxy({} as Remote<ModelEngine>, {
		get:
			(_, method: Method) =>
			(...args: unknown[]) =>
				this.#ask(method, args),
	});
	readonly #worker: EngineWorker<ModelEngine>;
	#hasAnswered = false;

	constructor(
		options: EngineWorkerOptions = {},
		private readonly patienceSec = longestSilenceSec,
	) {
		this.#worker = new EngineWorker<ModelEngine>(
			() =>
				new Worker(new URL("../../engine/models/main.ts", import.meta.url), {
					type: "module",
					name: "model engine",
				}),
			appFiles,
			{ host, ...options },
		);
	}

	get isRunning(): boolean {
		return this.#worker.isRunning;
	}

	end(reason?: Error): void {
		this.#worker.end(reason);
	}

	rest(): void {
		this.#worker.rest();
	}

	async #ask(method: Method, args: unknown[]): Promise<unknown> {
		const working = threads;
		const ask = (args: unknown[]) =>
			this.#worker.watch(this.patienceSec / threads, (engine) =>
				(engine[method] as (...args: unknown[]) => Promise<unknown>)(...args),
			);
		// Pictures move to the engine, which may stand still until it has answered once.
		const isProven = this.isRunning && this.#hasAnswered;
		const copies = isProven ? undefined : await Promise.all(args.map(copyOf));
		try {
			const answer = await ask(args);
			this.#hasAnswered = true;
			return answer;
		} catch (error) {
			if (!(error instanceof EngineStuckError) || working === 1) throw error;
			threads = 1;
			if (!copies) throw error;
			return await ask(copies);
		} finally {
			for (const copy of copies ?? [])
				if (copy instanceof ImageBitmap) copy.close();
		}
	}
}

const copyOf = (arg: unknown) =>
	arg instanceof ImageBitmap ? createImageBitmap(arg) : arg;

/**
 * Finds faces, things and texts in pictures, on the device. The first use of each loads its
 * models, which takes a connection once; a rest gives their memory back.
 */
export const modelEngine = new ModelWorker({ restAfterSec: 20 });

/** A part of a film keeps a thread busy for at least so long. */
const shortestPartSec = 5;
const mostThreads = 4;
/** Each thread takes about 170 MB. */
const gigabytesEach = 2;
/** iPhones don't say how much memory they have, and end pages that take much of it. */
const untoldGigabytes = navigator.maxTouchPoints ? 4 : 8;

interface Following {
	/** By so many quarters clockwise the film is turned where it is shown. */
	turns?: number;
	/** Hears again and again what is known so far. */
	onFollowed: (faces: FollowedFaces) => void;
	/** From 0 to 1. */
	onProgress: (share: number) => void;
	signal: AbortSignal;
}

/**
 * Follows all faces through a part of a film, in several threads. It begins at the moment
 * that somebody is looking at.
 */
export async function followFaces(
	path: string,
	[fromSec, toSec]: Span,
	seenSec: number,
	{ turns, onFollowed, onProgress, signal }: Following,
): Promise<FollowedFaces> {
	const length = toSec - fromSec;
	const { hardwareConcurrency, deviceMemory = untoldGigabytes } =
		navigator as Navigator & { deviceMemory?: number };
	const threads = Math.max(
		1,
		Math.min(
			mostThreads,
			hardwareConcurrency >> 1,
			Math.floor(deviceMemory / gigabytesEach),
			Math.floor(length / shortestPartSec),
		),
	);
	const cuts = Array.from(
		{ length: threads },
		(_, at) => fromSec + (length * at) / threads,
	);
	if (seenSec > fromSec + 0.1 && seenSec < toSec - 0.1) cuts.push(seenSec);
	cuts.sort((a, b) => a - b);
	const parts = cuts.map((from, at): Span => [from, cuts[at + 1] ?? toSec]);
	const isSeen = ([from, to]: Span) => from <= seenSec && seenSec < to;
	const waiting = parts.toSorted((a, b) => +isSeen(b) - +isSeen(a));
	const known = new Map<Span, FollowedFaces>();
	let begin: (value?: unknown) => void = () => {};
	const begun = new Promise((resolve) => {
		begin = resolve;
	});
	const tell = (part: Span, faces: FollowedFaces) => {
		begin();
		known.set(part, faces);
		const all = joinFollowed([...known.values()]);
		const done = all.spans.reduce((sum, [from, to]) => sum + to - from, 0);
		onProgress(done / length);
		onFollowed(all);
	};
	const engines = Array.from({ length: threads }, () => new ModelWorker());
	const stop = () => {
		for (const engine of engines) engine.end(signal.reason);
	};
	signal.addEventListener("abort", stop);
	try {
		signal.throwIfAborted();
		await Promise.all(
			engines.map(async (engine, at) => {
				// Who looks at the picture waits for the first one.
				if (at) await begun;
				for (let part = waiting.shift(); part; part = waiting.shift()) {
					const current = part;
					const faces = await engine.calls.followFaces(
						path,
						current,
						(faces) => tell(current, faces),
						turns,
					);
					tell(current, faces);
				}
			}),
		);
		return joinFollowed([...known.values()]);
	} finally {
		signal.removeEventListener("abort", stop);
		stop();
	}
}
