import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import type { FaceFrame } from "./faceFrame.ts";
import { edgesShader, mouthPlace } from "./mouthPlace.ts";

/**
 * The jaw comes up with all that hangs on it, and the upper lip down a little, until they meet:
 * what was between them is seen nowhere.
 */
const shader = `${edgesShader}
// Half the mouth's width, and the way to the chin.
uniform vec2 uMouth;
const float jaw = 0.72;
vec4 redraw(vec2 place) {
	vec3 at = vec3(place, 1.0);
	float x = dot(uX, at);
	float y = dot(uY, at);
	vec2 edges = edgesAt(x, uMouth.x);
	float line = mix(edges.x, edges.y, 1.0 - jaw);
	float below = max(0.0, y - line);
	// The jaw is wider than the mouth.
	vec2 over = edgesAt(x / (1.0 + 2.4 * below / uMouth.y), uMouth.x);
	float gap = max(0.0, over.y - over.x);
	if (gap <= 0.0) return photoAt(place);
	float above = line - y;
	float way = above > 0.0
		? (jaw - 1.0) * gap * (1.0 - smoothstep(0.0, 0.17, above))
		: jaw * gap * (1.0 - smoothstep(0.0, 1.7 * uMouth.y, below));
	// Teeth are seen up to the very edge of a lip: it begins a little beyond.
	float hidden = min(0.016, 0.3 * gap) * (1.0 - smoothstep(0.0, 0.05, abs(above)));
	way += above > 0.0 ? -hidden : hidden;
	float cross = uX.x * uY.y - uX.y * uY.x;
	vec4 color = sharpPhotoAt(place + vec2(-uX.y, uX.x) / cross * way);
	// Lips throw a shadow where they meet.
	float shade = exp(-pow(above / 0.007, 2.0)) * smoothstep(0.0, 0.03, gap);
	return vec4(color.rgb * (1.0 - 0.35 * shade), color.a);
}`;

/** Lets an open mouth close, whatever is seen in it. */
export function closeMouth(
	photo: ImageBitmap,
	frame: FaceFrame,
): Promise<ImageBitmap> {
	const { part, rows, half, toChin, edges } = mouthPlace(photo, frame);
	const gaps = edges.numbers.map((edge, at) =>
		at % 2 ? edge - (edges.numbers[at - 1] as number) : 0,
	);
	return redrawPart(photo, {
		part,
		reach: Math.ceil((Math.max(...gaps) + 0.02) * frame.width),
		shader,
		layers: { uEdges: edges },
		values: { uX: rows[0], uY: rows[1], uMouth: [half, toChin] },
	});
}
