import type { EngineStatus } from "./engineStatus.ts";

/** What the engine asks of the page that started it, besides files. */
export interface EngineHost {
	report(status: EngineStatus): void;
	/** The graphics side has failed; the picture needs another canvas. */
	canvasLost(): void;
}
