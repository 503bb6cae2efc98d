import type { Area } from "../../../render/placement.ts";
import { labColors } from "../labColors.ts";
import { redrawPart } from "../redrawPart.ts";
import type { Retoucher } from "../retouch.ts";
import { colorsIn, type Lab, middleOf } from "./colorsIn.ts";
import { curve } from "./curves.ts";
import { FaceFrame, type FaceMesh } from "./faceFrame.ts";
import { areaAround, drawSoftly, layerOver } from "./mask.ts";

export interface TeethWhiten {
	mesh: FaceMesh;
	/** From 0 to 100. */
	value: number;
}

/** The edge of the lips towards the teeth. */
const mouth = [
	...[78, 191, 80, 81, 82, 13, 312, 311, 310, 415],
	...[308, 324, 318, 402, 317, 14, 87, 178, 88, 95],
];

const shader = `${labColors}
uniform sampler2D uMouth;
// The colour of these teeth where they are well lit.
uniform vec3 uTooth;
uniform float uAmount;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	float inside = texture(uMouth, place).a;
	if (inside <= 0.0 || color.a <= 0.0) return color;
	vec3 lab = toLab(color.rgb / color.a);
	// Lips, gums and the tongue are redder, and what lies behind the teeth is dark.
	float tooth = inside
		* (1.0 - smoothstep(0.018, 0.05, lab.y - uTooth.y))
		* smoothstep(0.45, 0.75, lab.x / uTooth.x);
	float amount = tooth * uAmount;
	// Less yellow, never blue; the shine and the shade of each tooth stay.
	lab.yz *= 1.0 - 0.72 * amount;
	lab.x += amount * 0.16 * lab.x * (1.0 - lab.x) * 2.2;
	return vec4(fromLab(lab) * color.a, color.a);
}`;

/** Whitens the teeth of a face as far as they are seen. */
export const teethWhiten: Retoucher<TeethWhiten> = async (
	photo,
	{ mesh, value },
) => {
	const frame = new FaceFrame(mesh, photo);
	const edge = frame.points(mouth);
	const soft = frame.width * 0.012;
	const part = areaAround(edge, soft * 4, photo);
	const shape = new Path2D(curve(edge, true));
	const uMouth = layerOver(part, (context) => {
		drawSoftly(context, soft, "#fff", (context) => context.fill(shape));
	});
	return redrawPart(photo, {
		...{ part, shader },
		layers: { uMouth },
		values: {
			uTooth: toothColor(photo, part, shape),
			uAmount: [value / 100],
		},
	});
};

/** Teeth are the lightest in a mouth, and the least red of that. */
function toothColor(photo: ImageBitmap, part: Area, shape: Path2D): Lab {
	const byLight = colorsIn(photo, part, shape).sort((a, b) => b[0] - a[0]);
	const light = byLight.slice(0, Math.ceil(byLight.length * 0.4));
	const byRed = light.sort((a, b) => a[1] - b[1]);
	return (
		middleOf(byRed.slice(0, Math.ceil(byRed.length * 0.5))) ?? [0.8, 0, 0.04]
	);
}
