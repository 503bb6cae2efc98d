import { appStrings } from "../l10n/appStrings.ts";
import { logError } from "../platform/log/appLog.ts";
import { ValueNotifier } from "../platform/notifier.ts";
import { showErrorToast } from "../ui/overlay/toasts.ts";

/** An engine, or the graphics side of a browser, has started again within this time. */
const longestWaitMs = 4000;
const shortestWaitMs = 250;

/**
 * What an engine draws on. It is one element: show it by moving it to where it is needed.
 * After a failure of the engine or of the graphics side another one takes its place: at
 * once, or later and later while that doesn't help. In the end the user hears of it, and it
 * is tried again when they touch the app or come back to it.
 */
export class EngineCanvas {
	/** Undefined until the engine runs. */
	readonly element = new ValueNotifier<HTMLCanvasElement | undefined>(
		undefined,
	);
	#isTrying = false;
	/** What went wrong on the way. */
	#failure?: unknown;
	#drawsSince = Number.POSITIVE_INFINITY;
	#waitMs = 0;
	#timer?: ReturnType<typeof setTimeout>;
	#whenBack?: AbortController;
	#isEnded = false;

	constructor(
		/** Starts the engine, where none runs. */
		private readonly attach: (canvas: OffscreenCanvas) => Promise<unknown>,
	) {}

	/** Has the engine draw, also when it was given up. */
	start(): void {
		if (!this.element.value || this.#whenBack) void this.#try();
	}

	/** The engine or its canvas is gone. */
	fail(reason: unknown): void {
		if (this.#isTrying) this.#failure ??= reason;
		const isExpected = this.#isTrying || this.#timer || this.#whenBack;
		if (isExpected || this.#isEnded) return;
		logError("The picture can't be drawn", reason);
		const drewMs = performance.now() - this.#drawsSince;
		this.#drawsSince = Number.POSITIVE_INFINITY;
		if (drewMs > longestWaitMs) {
			this.#waitMs = 0;
			void this.#try();
			return;
		}
		this.#waitMs = Math.max(shortestWaitMs, 2 * this.#waitMs);
		if (this.#waitMs > longestWaitMs) {
			void showErrorToast(appStrings.pictureLost);
			this.#tryWhenBack();
		} else this.#timer = setTimeout(() => this.#try(), this.#waitMs);
	}

	end(): void {
		this.#isEnded = true;
		this.#stopWaiting();
	}

	async #try(): Promise<void> {
		this.#stopWaiting();
		this.#isTrying = true;
		this.#failure = undefined;
		const canvas = document.createElement("canvas");
		this.element.value = canvas;
		try {
			await this.attach(canvas.transferControlToOffscreen());
			this.#drawsSince = performance.now();
		} catch (error) {
			this.#failure ??= error;
		}
		this.#isTrying = false;
		if (this.#failure) this.fail(this.#failure);
	}

	#tryWhenBack(): void {
		this.#whenBack = new AbortController();
		const { signal } = this.#whenBack;
		const look = () => document.hidden || void this.#try();
		document.addEventListener("visibilitychange", look, { signal });
		document.addEventListener("pointerdown", look, { signal });
	}

	#stopWaiting(): void {
		clearTimeout(this.#timer);
		this.#timer = undefined;
		this.#whenBack?.abort();
		this.#whenBack = undefined;
	}
}
