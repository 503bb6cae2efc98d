import type { EngineFiles, StagedFile } from "../protocol/files.ts";
import { type Connection, connect, type Remote } from "./calls.ts";
import type { FileHost } from "./insideWorker.ts";
import { runWorkers } from "./pageWorkers.ts";

/** The worker ended before it answered: it failed, or it was not needed any more. */
export class EngineEndedError extends Error {
	override name = "EngineEndedError";
}

/** It had said nothing for too long while something was asked of it. */
export class EngineStuckError extends EngineEndedError {
	override name = "EngineStuckError";
}

export interface EngineWorkerOptions {
	/** What the worker may call here, besides the app's files. */
	host?: object;
	/**
	 * Ends the worker, with all it holds, once nothing was asked of it for so long; at once
	 * when the app is out of sight, for phones end apps there that hold much memory.
	 */
	restAfterSec?: number;
	/** The worker failed and is gone; the next call starts another one. */
	onFailure?: (reason: Error) => void;
}

/**
 * An engine in a worker of its own. The first call starts it, and `end`, a long rest or
 * its own failure ends it; every call is answered or fails. To add an engine:
 *
 * - `engine/backdrop/backdropEngine.ts`: a class; its methods are what can be asked of it.
 * - `engine/backdrop/main.ts`: `insideWorker((files) => new BackdropEngine(files));`
 * - `src/native/backdropEngine.ts`: `new EngineWorker<BackdropEngine>(…)` with what starts the
 *   worker, and with the app's files.
 *
 * Then `await engine.calls.replaceWall(picture)`. A function among the arguments tells of
 * progress, an `AbortSignal` cancels.
 */
export class EngineWorker<Engine extends object> {
	#worker?: Worker;
	#connection?: Connection<Engine>;
	/** The workers that it has asked for. */
	#others = runWorkers();
	#staged = new Map<number, StagedFile>();
	#lastFile = 0;
	#rest?: ReturnType<typeof setTimeout>;
	readonly #leave = (): void => {
		if (document.hidden) this.rest();
	};

	constructor(
		/** The build finds a worker's program only where `new Worker(new URL(…))` stands. */
		private readonly start: () => Worker,
		private readonly files: EngineFiles,
		private readonly options: EngineWorkerOptions = {},
	) {}

	/** The engine's methods. */
	get calls(): Remote<Engine> {
		clearTimeout(this.#rest);
		this.#connection ??= this.#connect();
		// Whoever only looks at it asks nothing: then this is the end of a rest, too.
		this.#restLater();
		return this.#connection.calls;
	}

	get isRunning(): boolean {
		return this.#worker !== undefined;
	}

	/** Frees all that the engine holds. Unanswered calls fail, unfinished files vanish. */
	end(reason: Error = new EngineEndedError("The engine was ended.")): void {
		clearTimeout(this.#rest);
		globalThis.document?.removeEventListener("visibilitychange", this.#leave);
		this.#worker?.terminate();
		this.#worker = undefined;
		this.#others.endWorkers();
		const connection = this.#connection;
		this.#connection = undefined;
		for (const file of this.#staged.values()) file.discard().catch(() => {});
		this.#staged.clear();
		connection?.end(reason);
	}

	/** Ends it as if it had failed by itself. */
	fail(reason: Error): void {
		this.end(reason);
		this.options.onFailure?.(reason);
	}

	/**
	 * The answer to a call that tells all along how far it is. An engine that says nothing for
	 * so long has failed.
	 */
	async watch<Answer>(
		patienceSec: number,
		ask: (calls: Remote<Engine>) => Promise<Answer>,
	): Promise<Answer> {
		const answer = ask(this.calls);
		const worker = this.#worker;
		let silentSec = 0;
		const hear = () => {
			silentSec = 0;
		};
		worker?.addEventListener("message", hear);
		// Counted, as phones let whole apps sleep.
		const timer = setInterval(() => {
			if (++silentSec >= patienceSec && worker === this.#worker)
				this.fail(new EngineStuckError("The engine stood still."));
		}, 1000);
		try {
			return await answer;
		} finally {
			clearInterval(timer);
			worker?.removeEventListener("message", hear);
		}
	}

	/** Ends it unless it has something to do: others need the memory. */
	rest(): void {
		if (!this.#connection?.running) this.end();
	}

	#connect(): Connection<Engine> {
		const worker = this.start();
		this.#worker = worker;
		if (this.options.restAfterSec !== undefined)
			globalThis.document?.addEventListener("visibilitychange", this.#leave);
		worker.addEventListener("error", (event) => {
			event.preventDefault();
			if (worker !== this.#worker) return;
			this.fail(
				new EngineEndedError(
					event.message || "The engine could not be started.",
				),
			);
		});
		const host = {
			...this.options.host,
			...this.#fileHost(),
			...this.#others,
		};
		return connect<Engine>(
			worker,
			() => host,
			() => this.#restLater(),
		);
	}

	#restLater(): void {
		clearTimeout(this.#rest);
		const { restAfterSec } = this.options;
		if (restAfterSec === undefined) return;
		const sec = globalThis.document?.hidden
			? Math.min(1, restAfterSec)
			: restAfterSec;
		this.#rest = setTimeout(() => this.rest(), sec * 1000);
	}

	#fileHost(): FileHost {
		const finish = async (id: number, end: "commit" | "discard") => {
			const file = this.#staged.get(id);
			this.#staged.delete(id);
			await file?.[end]();
		};
		return {
			openFile: (path) => this.files.open(path),
			contentOf: async (path) => this.files.contentOf?.(path),
			stageFile: async (path) => {
				const worker = this.#worker;
				const file = await this.files.create(path);
				if (worker !== this.#worker) {
					await file.discard();
					throw new EngineEndedError("The engine was ended.");
				}
				this.#staged.set(++this.#lastFile, file);
				return { id: this.#lastFile, place: file.place };
			},
			commitFile: (id) => finish(id, "commit"),
			discardFile: (id) => finish(id, "discard"),
		};
	}
}
