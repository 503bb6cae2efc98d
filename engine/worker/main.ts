import type { EngineFiles } from "../protocol/files.ts";
import { connect } from "./calls.ts";
import { Engine } from "./engine.ts";
import type { EngineHost } from "./engineHost.ts";

// The engine's thread: it answers the page and asks it for files.

const files: EngineFiles = {
	open: (path) => host.openFile(path),
	create: async (path) => {
		const { id, handle } = await host.stageFile(path);
		return {
			handle,
			commit: () => host.commitFile(id),
			discard: () => host.discardFile(id),
		};
	},
};

const engine = new Engine(files, (status) => void host.report(status));
const host = connect<EngineHost>(self as unknown as Worker, engine);
