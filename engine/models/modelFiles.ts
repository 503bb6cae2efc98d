/** The models that work on the device, and their files in "assets/models/". */
const modelFiles = {
	onnxBlazeFace: "blaze_face.onnx",
	/** Finds faces also in crowds, in the dark and from the side, and takes longer for it. */
	onnxFaceSpotter: "face_spotter.onnx",
	onnxFaceMesh: "face_mesh.onnx",
	onnxIris: "iris.onnx",
	/** Learns a picture by heart, so that the next one can answer taps on it. */
	onnxEfficientSam: "efficientsam_q.onnx",
	onnxEfficientSamMask: "efficientsam_things_q.onnx",
	/** Knows 80 kinds of things, people and animals among them, and finds each one. */
	onnxKinds: "kinds.onnx",
	onnxSubject: "subject.onnx",
	onnxSelfieSegmenter: "selfie_segmenter.onnx",
	onnxTexts: "texts.onnx",
	/** Draws a photo four times larger, as sharp as it should have been. For servers: it takes long. */
	onnxSharpen: "sharpen.onnx",
	/** Tells the damage of old prints from what they show. For servers. */
	onnxDamage: "damage.onnx",
} as const;

export type ModelType = keyof typeof modelFiles;

export const modelPath = (model: ModelType) =>
	`assets/models/${modelFiles[model]}`;
