import type { EngineStatus } from "./engineStatus.ts";

/** What the engine asks of the page that started it. */
export interface EngineHost {
	openFile(path: string): Promise<File>;
	/** A new file that takes `path`'s place once it is committed by its id. */
	stageFile(
		path: string,
	): Promise<{ id: number; handle: FileSystemFileHandle }>;
	commitFile(id: number): Promise<void>;
	discardFile(id: number): Promise<void>;
	report(status: EngineStatus): void;
}
