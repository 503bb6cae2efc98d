import { boxBlur } from "../../mask/boxBlur.ts";
import { isIn, placeAt } from "../../mask/parts/areas.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Area } from "../../render/placement.ts";
import type { EmptyScene } from "./emptyScene.ts";
import { ontoPlan } from "./filmedScene.ts";
import { lightGains } from "./lightGains.ts";
import type { Look } from "./seenScene.ts";

/** What differs by more from the empty scene stands in it. */
const differentLevels = 20;

/**
 * Where a picture differs from the usual scene: 1 for each pixel. Behind what always stands in
 * `area` nothing is known: all of that does.
 */
export function unlikeScene(
	{ width, height, move, data }: Look,
	area: Area | undefined,
	{ picture, plan }: EmptyScene,
): Uint8Array {
	const scene = sceneIn({ width, height, move }, { picture, plan });
	const gains = lightGains(data, scene);
	const isOther = new Float32Array(width * height);
	for (let y = 1; y < height - 1; y++)
		for (let x = 1; x < width - 1; x++) {
			const at = y * width + x;
			if ((scene[at * 4 + 3] as number) < 250) {
				if (area && isIn(area, placeAt(at, { width, height }))) isOther[at] = 1;
				continue;
			}
			let least = 255;
			// The camera's way is known to a pixel only.
			for (const step of [0, -1, 1, -width, width]) {
				const to = (at + step) * 4;
				let most = 0;
				for (let part = 0; part < 3; part++)
					most = Math.max(
						most,
						Math.abs(
							(data[at * 4 + part] as number) -
								(gains[part] as number) * (scene[to + part] as number),
						),
					);
				if (most < least) least = most;
			}
			isOther[at] = least > differentLevels ? 1 : 0;
		}
	const near = boxBlur(isOther, width, height, 1);
	return Uint8Array.from(near, (share) => Number(share > 0.5));
}

/** What a look would show if nothing stood in the scene. */
export function sceneIn(
	{ width, height, move }: Pick<Look, "width" | "height" | "move">,
	{ picture, plan }: EmptyScene,
): Uint8ClampedArray {
	const { context } = readableCanvas({ width, height });
	context.setTransform(ontoPlan({ width, height }, move, plan).inverse());
	context.drawImage(picture, 0, 0);
	return context.getImageData(0, 0, width, height).data;
}
