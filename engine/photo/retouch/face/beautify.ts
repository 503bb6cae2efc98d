import type { Retoucher } from "../retoucher.ts";
import { eye } from "./eyes.ts";
import { freshen } from "./freshen.ts";
import { FaceFrame, type FaceMesh } from "./mesh/faceFrame.ts";
import { evenSkin } from "./skin/evenSkin.ts";
import { teethWhiten } from "./teethWhiten.ts";

export interface Beautify {
	mesh: FaceMesh;
	/** From 0 to 100. */
	value: number;
}

/** What a good photographer does to a face before handing it over: everybody still knows it. */
export const beautify: Retoucher<Beautify> = async (
	photo,
	{ mesh, value },
	...others
) => {
	const share = value / 100;
	const frame = new FaceFrame(mesh, photo);
	const steps = [
		(photo: ImageBitmap) => evenSkin(photo, frame, share),
		(photo: ImageBitmap) =>
			eye(photo, { mesh, whiten: share * 70, size: 0, opacity: 0 }, ...others),
		(photo: ImageBitmap) =>
			teethWhiten(photo, { mesh, value: share * 55 }, ...others),
		(photo: ImageBitmap) => freshen(photo, frame, share),
	];
	let result = photo;
	for (const step of steps) {
		const before = result;
		result = await step(before);
		if (before !== photo) before.close();
	}
	return result;
};
