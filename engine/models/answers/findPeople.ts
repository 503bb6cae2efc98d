import type { RoughMask } from "../../mask/roughMask.ts";
import type { Area } from "../../render/placement.ts";
import { ask, type Models, type OnLoading } from "../models.ts";
import {
	ModelEye,
	type Picture,
	type Area as TurnedArea,
} from "../pictures/modelPicture.ts";

const modelSide = 256;
let eye: ModelEye | undefined;

/** Where people are in a picture, or in a part of it; quick enough for films. It takes some other things for them, too. */
export async function findPeople(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
	{ left, top, width, height }: Area = { left: 0, top: 0, ...sizeOf(picture) },
): Promise<RoughMask> {
	await models.open(["onnxSelfieSegmenter"], onLoading);
	const centre = { x: left + width / 2, y: top + height / 2 };
	return lookForPeople(picture, models, { centre, width, height });
}

/** The same for a part that may be turned, so that people are upright. */
export async function lookForPeople(
	picture: Picture,
	models: Models,
	area: TurnedArea,
): Promise<RoughMask> {
	const [model] = await models.open(["onnxSelfieSegmenter"]);
	eye ??= new ModelEye(modelSide, modelSide, [0, 1]);
	const seen = await eye.look(picture, area);
	const { shares } = await ask(model, seen);
	return {
		width: modelSide,
		height: modelSide,
		shares: shares as Float32Array,
	};
}

const sizeOf = ({ width, height }: Picture) => ({ width, height });
