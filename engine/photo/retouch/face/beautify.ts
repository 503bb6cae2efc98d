import type { Retoucher } from "../retoucher.ts";
import { evenSkin } from "./evenSkin.ts";
import { eye } from "./eyes.ts";
import { FaceFrame, type FaceMesh } from "./faceFrame.ts";
import { lighting } from "./lighting.ts";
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
	const [x, y] = frame.at(9);
	const [upX, upY] = frame.way([0, -0.25, 0]);
	const steps = [
		(photo: ImageBitmap) => evenSkin(photo, frame, share * 0.8),
		(photo: ImageBitmap) =>
			eye(photo, { mesh, whiten: share * 45, size: 0, opacity: 0 }, ...others),
		(photo: ImageBitmap) =>
			teethWhiten(photo, { mesh, value: share * 45 }, ...others),
		(photo: ImageBitmap) =>
			lighting(
				photo,
				{
					mesh,
					x: (x + upX) / photo.width,
					y: (y + upY) / photo.height,
					size: 75,
					value: share * 18,
				},
				...others,
			),
	];
	let result = photo;
	for (const step of steps) {
		const before = result;
		result = await step(before);
		if (before !== photo) before.close();
	}
	return result;
};
