import { readFileSync } from "node:fs";
import { InferenceSession } from "onnxruntime-web";
import {
	type ModelType,
	modelPath,
} from "../../../engine/models/modelFiles.ts";

/** One of the app's models, for a program of the server. */
export function openModel(model: ModelType): Promise<InferenceSession> {
	const isBuilt = import.meta.url.endsWith(".js");
	const shipped = isBuilt ? "../app/" : "../../../content/shipped/";
	const file = new URL(shipped + modelPath(model), import.meta.url);
	return InferenceSession.create(readFileSync(file));
}
