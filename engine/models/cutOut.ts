import type { MaskPicture } from "../photo/mask/maskPicture.ts";
import { refineMask } from "../photo/mask/refineMask.ts";
import { colorPlanes } from "./colorPlanes.ts";
import { loadRuntime, type Models, type OnLoading } from "./models.ts";

const side = 320;
/** A subject takes up at least so much of its picture. */
const leastShare = 0.002;

/** What a picture is about: people, animals, things. Nothing when no part of it stands out. */
export async function cutOut(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<MaskPicture | undefined> {
	const [model] = await models.open(["onnxSubject"], onLoading);
	const { Tensor } = await loadRuntime();
	const whole = { width: side, height: side };
	const planes = colorPlanes(picture, whole, side);
	const { inputNames, outputNames } = model;
	const answers = await model.run({
		[inputNames[0] as string]: new Tensor("float32", planes, [
			1,
			3,
			side,
			side,
		]),
	});
	const shares = answers[outputNames[0] as string]?.data as Float32Array;
	const sum = shares.reduce((all, share) => all + share, 0);
	if (sum < leastShare * shares.length) return undefined;
	return refineMask(picture, { ...whole, shares });
}
