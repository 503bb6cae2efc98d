/*
 * Makes a laugh smaller by drawing the lower lip and jaw up over part of the gap between the lips.
 * `mouthPlace` measures the mouth; below the raised edge of the lip the shader then reads each
 * pixel from further down, by a shift that fades out towards the chin.
 */
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import type { FaceFrame } from "./mesh/faceFrame.ts";
import { edgesShader, mouthPlace } from "./mouthPlace.ts";

/** The jaw comes up with all that hangs on it, and its lip lies before the teeth. */
const shader = `${edgesShader}
// Half the mouth's width, the way to the chin, and how soft the edge of the lip is.
uniform vec3 uMouth;
uniform float uShare;
vec4 redraw(vec2 place) {
	vec3 at = vec3(place, 1.0);
	float x = dot(uX, at);
	float y = dot(uY, at);
	vec2 edges = edgesAt(x, uMouth.x);
	float gap = max(0.0, edges.y - edges.x);
	float lip = edges.y - uShare * gap;
	float below = y - lip;
	// The jaw is wider than the mouth.
	vec2 over = edgesAt(x / (1.0 + 2.4 * max(0.0, below) / uMouth.y), uMouth.x);
	float way = uShare * max(0.0, over.y - over.x)
		* (1.0 - smoothstep(0.0, 1.7 * uMouth.y, below));
	// Teeth are seen up to the very edge of the lip: it begins a little beyond.
	way += min(0.012, 0.3 * gap) * (1.0 - smoothstep(0.0, 0.06, below));
	float cross = uX.x * uY.y - uX.y * uY.x;
	vec4 lower = sharpPhotoAt(place + vec2(-uX.y, uX.x) / cross * way);
	float soft = uMouth.z;
	return mix(photoAt(place), lower, smoothstep(-soft, soft, below));
}`;

/** Lets somebody laugh less: the lower lip covers a share of what is seen between the lips. */
export function laughLess(
	photo: ImageBitmap,
	frame: FaceFrame,
	share: number,
): Promise<ImageBitmap> {
	const { part, rows, half, toChin, edges } = mouthPlace(photo, frame);
	// Edges come in pairs, upper before lower, so only odd places yield a gap: 0.01 and 0.05 give
	// 0.04.
	const gaps = edges.numbers.map((edge, at) =>
		at % 2 ? edge - (edges.numbers[at - 1] as number) : 0,
	);
	// The reach covers the widest gap at full share, plus a little for the lip's overlap. The edge
	// stays at least 0.7 pixels soft, which matters on faces narrower than 175 pixels.
	return redrawPart(photo, {
		part,
		reach: Math.ceil((Math.max(...gaps) + 0.02) * frame.width),
		shader,
		layers: { uEdges: edges },
		values: {
			uX: rows[0],
			uY: rows[1],
			uMouth: [half, toChin, Math.max(0.004, 0.7 / frame.width)],
			uShare: [share],
		},
	});
}
