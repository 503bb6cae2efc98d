import { loadRuntime, type Models, type OnLoading } from "../models.ts";
import { colorPlanes } from "../pictures/colorPlanes.ts";
import { drawnSize } from "../pictures/drawnSize.ts";

const modelSide = 1024;

/** What the model that answers taps sees in a picture. */
export async function featuresOf(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<Float32Array> {
	// The second one is needed right after.
	const [model] = await models.open(
		["onnxEfficientSam", "onnxEfficientSamMask"],
		onLoading,
	);
	const { Tensor } = await loadRuntime();
	const planes = colorPlanes(picture, drawnSize(picture, modelSide), modelSide);
	const input = new Tensor("float32", planes, [1, 3, modelSide, modelSide]);
	const { output } = await model.run({ input });
	return output?.data as Float32Array;
}
