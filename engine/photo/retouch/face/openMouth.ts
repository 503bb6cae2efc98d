import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { labColors } from "../labColors.ts";
import { daylitSkin, skinOf } from "./faceColors.ts";
import type { FaceFrame } from "./faceFrame.ts";
import { edgesShader, mouthPlace } from "./mouthPlace.ts";
import { teethOf } from "./teeth.ts";

/** Lips are no sharper than this, in widths of the face. */
const edge = 0.004;

export interface Opening {
	/** How far the lips part in the middle, in widths of the face. */
	height: number;
	/** Which part of the lips' width parts: the corners stay together. */
	width: number;
}

/**
 * All is told in widths of the face: x from the middle of the mouth, y from the line where the
 * lips meet. The jaw goes down with all that hangs on it, the upper lip up a little.
 */
const shader = `${labColors}${edgesShader}
// Half its width, and the way to the chin.
uniform vec2 uMouth;
uniform vec3 uSkin;
// How far it opens, how soft the photo's edges are, and half the width that opens.
uniform vec3 uHeight;
// How far lips part beside the middle, where 1 is the end.
float partedAt(float side) { return pow(max(0.0, 1.0 - side * side), 0.9); }
// What is seen of the mouth at this place ends where its corners are; the jaw is wider.
float lowered(float x, float below) {
	float side = x / (uHeight.z * (1.0 + 2.4 * below / uMouth.y));
	float jaw = 1.0 - smoothstep(uMouth.y, uMouth.y * 1.9, below);
	return uHeight.x * partedAt(side) * jaw;
}
float raised(float x, float above) {
	return 0.14 * uHeight.x * partedAt(x / uHeight.z) * (1.0 - smoothstep(0.0, 0.14, above));
}
vec3 inside(float x, float share) {
	float light = uSkin.x / ${daylitSkin[0].toFixed(3)};
	float side = abs(x) / uHeight.z;
	float shade = 1.0 - 0.3 * side * side;
	// The tongue lies at the bottom, in the dark.
	float tongue = smoothstep(0.45, 1.0, share) * (1.0 - smoothstep(0.3, 0.85, side));
	// All of it has something of the light on the skin.
	vec3 color = mix(vec3(0.22, 0.025, 0.0), vec3(0.48, 0.06, 0.0), tongue) + vec3(0.0, 0.35 * uSkin.yz);
	float grey = smoothstep(0.01, 0.04, length(uSkin.yz));
	return vec3(color.x * shade * light, color.yz * grey);
}
vec4 redraw(vec2 place) {
	vec3 at = vec3(place, 1.0);
	float x = dot(uX, at);
	vec2 edges = edgesAt(x, uMouth.x);
	float y = dot(uY, at) - (edges.x + edges.y) / 2.0;
	// Where what is seen here was before; what is between the lips was nowhere.
	float below = y - lowered(x, 0.0);
	float above = y + raised(x, 0.0);
	if (below > 0.0) {
		vec2 ends = vec2(0.0, y);
		for (int i = 0; i < 14; i++) {
			below = (ends.x + ends.y) / 2.0;
			if (below + lowered(x, below) > y) ends.y = below;
			else ends.x = below;
		}
	}
	if (above < 0.0) {
		vec2 ends = vec2(0.0, -y);
		for (int i = 0; i < 14; i++) {
			above = -(ends.x + ends.y) / 2.0;
			if (raised(x, -above) - above > -y) ends.y = -above;
			else ends.x = -above;
		}
	}
	float soft = uHeight.y;
	float cross = uX.x * uY.y - uX.y * uY.x;
	vec2 way = vec2(-uX.y, uX.x) / cross;
	vec4 upper = sharpPhotoAt(place + way * (above - y));
	vec4 lower = sharpPhotoAt(place + way * (below - y));
	float height = lowered(x, 0.0) + raised(x, 0.0);
	float share = clamp((y + raised(x, 0.0)) / max(height, 1e-4), 0.0, 1.0);
	vec4 hollow = vec4(fromLab(inside(x, share)), 1.0) * lower.a;
	float isLower = smoothstep(-soft, soft, below);
	float isUpper = 1.0 - smoothstep(-soft, soft, above);
	// At the corners there is nothing between the lips.
	float open = smoothstep(0.0, 3.0 * soft, height);
	vec4 between = mix(y > 0.0 ? lower : upper, hollow, open);
	return mix(mix(between, lower, isLower), upper, isUpper);
}`;

/** Lets a closed mouth open; one that is open stays as it is. */
export async function openMouth(
	photo: ImageBitmap,
	frame: FaceFrame,
	{ height, width }: Opening,
): Promise<ImageBitmap> {
	const { part, rows, half, toChin, edges } = mouthPlace(photo, frame);
	return redrawPart(photo, {
		part,
		reach: Math.ceil(height * 1.3 * frame.width),
		shader,
		layers: { uEdges: edges },
		values: {
			uX: rows[0],
			uY: rows[1],
			uMouth: [half, toChin],
			uHeight: [height, Math.max(edge, 0.7 / frame.width), half * width],
			uSkin: skinOf(frame, photo),
		},
	});
}

/** Whether lips lie on each other, or nearly so. */
export const isMouthClosed = (photo: ImageBitmap, frame: FaceFrame): boolean =>
	gapOf(frame) < 0.03 && teethOf(frame, photo).seen < 0.6;

/** How far the lips are from each other, in widths of the face. */
export function gapOf(frame: FaceFrame): number {
	const [upper, lower] = [frame.at(13), frame.at(14)];
	return Math.hypot(upper[0] - lower[0], upper[1] - lower[1]) / frame.width;
}
