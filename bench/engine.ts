import type { EngineFiles } from "../engine/protocol/files.ts";
import { testClip } from "../engine/render/testProject.ts";
import { CompositorController } from "../src/native/compositorController.ts";

/** A running engine that opens files of the run's folder by their names. */
export async function benchEngine(
	open: EngineFiles["open"],
	create: EngineFiles["create"] = () =>
		Promise.reject(new Error("Nothing is written here.")),
): Promise<CompositorController> {
	const engine = new CompositorController({ open, create });
	await engine.initialize();
	engine.compositorSetPreviewSize(1280, 720);
	const canvas = engine.canvas.value as HTMLCanvasElement;
	canvas.style.width = "100%";
	document.body.append(canvas);
	return engine;
}

/** Opens one film and nothing else. */
export async function openFilm(
	engine: CompositorController,
	path: string,
	seconds: number,
): Promise<void> {
	const clips = [testClip("film", { path, trimEndSec: seconds })];
	await engine.compositorOpenEdl({ clips, transitions: [] });
	engine.compositorSetCanvasSize(1280, 720);
}
