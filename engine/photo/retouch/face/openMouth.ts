import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { labColors } from "../labColors.ts";
import { daylitSkin, skinOf } from "./faceColors.ts";
import { type FaceFrame, outline, type Way } from "./faceFrame.ts";
import { areaAround } from "./softLayer.ts";
import { teethOf } from "./teeth.ts";

/** Where the lips meet, from corner to corner: points of the upper and of the lower one. */
const line = [
	...[[78], [191, 95], [80, 88], [81, 178], [82, 87], [13, 14]],
	...[[312, 317], [311, 402], [310, 318], [415, 324], [308]],
];
const lineCells = 64;
/** Lips are no sharper than this, in widths of the face. */
const edge = 0.004;

export interface Opening {
	/** How far the lips part in the middle, in widths of the face. */
	height: number;
	/** How much of the upper teeth is seen, in the same. */
	teeth: number;
	/** Which part of the lips' width parts: the corners stay together. */
	width: number;
}

/**
 * All is told in widths of the face: x from the middle of the mouth, y from the line where the
 * lips meet. The jaw goes down with all that hangs on it, the upper lip up a little.
 */
const shader = `${labColors}
uniform sampler2D uLine;
uniform vec3 uX, uY;
// Half its width, the way to the chin, and how much of the teeth is seen.
uniform vec3 uMouth, uSkin;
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
	vec3 color = mix(vec3(0.17, 0.02, 0.0), vec3(0.4, 0.055, 0.0), tongue) + vec3(0.0, 0.35 * uSkin.yz);
	float along = abs(x) / 0.058;
	float tooth = floor(along);
	float within = along - tooth - 0.5;
	float tall = uMouth.z * (tooth == 1.0 ? 0.88 : 1.0) - 0.35 * uMouth.z * pow(abs(within) * 2.0, 5.0);
	float down = share * (uHeight.x * 1.14) * partedAt(side);
	float enamel = (1.0 - smoothstep(tall - 0.006, tall + 0.004, down)) * step(0.001, uMouth.z);
	float gap = 1.0 - smoothstep(0.42, 0.5, abs(within));
	// The lip above throws its shadow on them.
	float lit = (0.62 + 0.38 * smoothstep(0.0, 0.022, down)) * (1.0 - 0.45 * side * side) * (0.93 + 0.07 * gap);
	color = mix(color, vec3(0.87 * lit, 0.006, 0.55 * uSkin.z), enamel);
	float grey = smoothstep(0.01, 0.04, length(uSkin.yz));
	return vec3(color.x * shade * light, color.yz * grey);
}
vec4 redraw(vec2 place) {
	vec3 at = vec3(place, 1.0);
	float x = dot(uX, at);
	float y = dot(uY, at) - texture(uLine, vec2(0.5 + 0.25 * x / uMouth.x, 0.5)).x;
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
	{ height, teeth, width }: Opening,
): Promise<ImageBitmap> {
	const [across, down] = frame.axes;
	const area = across[0] * down[1] - across[1] * down[0];
	const middle = frame.at(78, 308);
	const ways = line.map((points) => {
		const [x, y] = frame.at(...points);
		return inFace([x - middle[0], y - middle[1], 0]);
	});
	function inFace([x, y]: Way): readonly [number, number] {
		return [
			(x * down[1] - y * down[0]) / area,
			(y * across[0] - x * across[1]) / area,
		];
	}
	const half = ((ways.at(-1)?.[0] ?? 0) - (ways[0]?.[0] ?? 0)) / 2;
	const chin = frame.at(152);
	const lips = frame.at(13, 14);
	const toChin = inFace([chin[0] - lips[0], chin[1] - lips[1], 0])[1];
	const part = areaAround(frame.points(outline), frame.width * 0.3, photo);
	// From places in the part to the face.
	const rows = [0, 1].map((axis) => {
		const of = (x: number, y: number) => inFace([x, y, 0])[axis] as number;
		return [
			of(part.width, 0),
			of(0, part.height),
			of(part.left - middle[0], part.top - middle[1]),
		];
	});
	return redrawPart(photo, {
		part,
		reach: Math.ceil(height * 1.3 * frame.width),
		shader,
		layers: {
			uLine: {
				width: lineCells,
				height: 1,
				numbers: Float32Array.from({ length: lineCells * 2 }, (_, at) =>
					at % 2
						? 0
						: heightAt(ways, (((at / 2 + 0.5) / lineCells) * 4 - 2) * half),
				),
			},
		},
		values: {
			uX: rows[0] as number[],
			uY: rows[1] as number[],
			uMouth: [half, toChin, teeth],
			uHeight: [height, Math.max(edge, 0.7 / frame.width), half * width],
			uSkin: skinOf(frame, photo),
		},
	});
}

/** Whether lips lie on each other, or nearly so. */
export const isMouthClosed = (
	photo: ImageBitmap,
	frame: FaceFrame,
): boolean => {
	const [upper, lower] = [frame.at(13), frame.at(14)];
	const gap = Math.hypot(upper[0] - lower[0], upper[1] - lower[1]);
	return gap < 0.03 * frame.width && teethOf(frame, photo).seen < 0.6;
};

/** How high a line runs at a place; beyond its ends it goes on level. */
function heightAt(
	points: readonly (readonly [number, number])[],
	x: number,
): number {
	const next = points.findIndex(([to]) => to >= x);
	const [to, from] = [points.at(next), points[next - 1]];
	if (!to) return 0;
	if (!from || next < 0) return to[1];
	return from[1] + ((to[1] - from[1]) * (x - from[0])) / (to[0] - from[0]);
}
