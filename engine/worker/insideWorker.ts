import { smoothDrawing } from "../media/smoothDrawing.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { connect, type Remote } from "./calls.ts";
import { pageWorkers, type WorkerHost } from "./pageWorkers.ts";

/** How a worker reaches the app's files, through the page that started it. */
export interface FileHost {
	openFile(path: string): Promise<File>;
	contentOf(path: string): Promise<string | undefined>;
	/** A new file that takes `path`'s place once it is committed by its id. */
	stageFile(path: string): Promise<{ id: number; place: string }>;
	commitFile(id: number): Promise<void>;
	discardFile(id: number): Promise<void>;
}

/**
 * The whole program of an engine's worker: `create` makes the object whose methods are
 * called from outside. It gets the app's files, and `Host` if whoever starts it offers more.
 */
export function insideWorker<Host extends object = object>(
	create: (files: EngineFiles, host: Remote<Host>) => object,
): void {
	connect<FileHost & WorkerHost>(self as unknown as Worker, (page) => {
		self.Worker = pageWorkers(page);
		smoothDrawing();
		const files: EngineFiles = {
			open: (path) => page.openFile(path),
			contentOf: (path) => page.contentOf(path),
			create: async (path) => {
				const { id, place } = await page.stageFile(path);
				return {
					place,
					commit: () => page.commitFile(id),
					discard: () => page.discardFile(id),
				};
			},
		};
		return create(files, page as unknown as Remote<Host>);
	});
}
