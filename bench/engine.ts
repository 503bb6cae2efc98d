import type { EngineFiles } from "../engine/protocol/files.ts";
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
