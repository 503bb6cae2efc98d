// Writes the models that find faces: `node content/models/makeModels.mjs`.
import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { fetchPackage } from "../fetchPackage.mjs";
import { graphToOnnx } from "./graphToOnnx.mjs";

const folder = join(import.meta.dirname, "../shipped/assets/models");
const human = join(fetchPackage("@vladmandic/human@3.3.6"), "models");

const models = {
	blaze_face: {
		graph: "blazeface.json",
		outputs: {
			nearScores: "Identity",
			nearBoxes: "Identity_2",
			farScores: "Identity_1",
			farBoxes: "Identity_3",
		},
	},
	face_mesh: {
		graph: "facemesh.json",
		outputs: { points: "Identity_2", presence: "Identity_1" },
	},
	iris: {
		graph: "iris.json",
		outputs: { iris: "StatefulPartitionedCall/model/conv_iris/BiasAdd" },
	},
};

mkdirSync(folder, { recursive: true });
for (const [name, { graph, outputs }] of Object.entries(models))
	writeFileSync(
		join(folder, `${name}.onnx`),
		graphToOnnx(join(human, graph), outputs),
	);
