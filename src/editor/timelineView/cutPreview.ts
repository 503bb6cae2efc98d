/*
 * Seeks the engine to the newest time asked for, with one loop at a time. Times that arrive during
 * a sync or seek overwrite each other, so those in between are skipped.
 */
import { logWarning } from "../../platform/log/appLog.ts";
import type { EditorSession } from "../session/editorSession.ts";

/** Shows the picture at an edge while it is dragged, as fast as the engine can follow. */
export class CutPreview {
	#next?: number;
	#isBusy = false;
	#isClosed = false;

	constructor(private readonly session: EditorSession) {}

	show(timeSec: number): void {
		this.#next = timeSec;
		if (!this.#isBusy) void this.#follow();
	}

	close(): void {
		this.#isClosed = true;
	}

	async #follow(): Promise<void> {
		this.#isBusy = true;
		const { sync, engine } = this.session;
		try {
			while (this.#next !== undefined && !this.#isClosed) {
				const timeSec = this.#next;
				// Cleared before the waits, so that a time set during them keeps the loop going.
				this.#next = undefined;
				await sync.scheduleTimelineSync();
				if (!this.#isClosed) await engine.compositorSeek(timeSec);
			}
		} catch (error) {
			logWarning("The preview does not show the cut", error);
		}
		this.#isBusy = false;
	}
}
