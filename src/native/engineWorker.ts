import type { EngineFiles, StagedFile } from "../../engine/protocol/files.ts";
import { connect, type Remote } from "../../engine/worker/calls.ts";
import type { Engine } from "../../engine/worker/engine.ts";
import type { EngineHost } from "../../engine/worker/engineHost.ts";
import type { EngineStatus } from "../../engine/worker/engineStatus.ts";

/** Starts the media engine in a worker of its own and gives it the app's files. */
export function startEngine(
	files: EngineFiles,
	report: (status: EngineStatus) => void,
): Remote<Engine> {
	const worker = new Worker(
		new URL("../../engine/worker/main.ts", import.meta.url),
		{ type: "module", name: "media engine" },
	);
	const staged = new Map<number, StagedFile>();
	let lastId = 0;

	const finish = async (id: number, end: "commit" | "discard") => {
		const file = staged.get(id);
		staged.delete(id);
		await file?.[end]();
	};

	const host: EngineHost = {
		report,
		openFile: (path) => files.open(path),
		stageFile: async (path) => {
			const file = await files.create(path);
			staged.set(++lastId, file);
			return { id: lastId, handle: file.handle };
		},
		commitFile: (id) => finish(id, "commit"),
		discardFile: (id) => finish(id, "discard"),
	};
	return connect<Engine>(worker, host);
}
