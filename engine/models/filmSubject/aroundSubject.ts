import { liftSubject, redrawSubject } from "../../mask/lift/liftSubject.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";

/** What can be drawn around the subject of a film: a line, or where it was just before. */
export type Around = "outline" | "trail";

/** A white line with a soft light, a little away from the subject. */
const outlineShader = `
float shapeAt(vec2 place) { return smoothstep(0.35, 0.65, texture(uMask, place).a); }
vec4 redraw(vec2 place) {
	vec2 size = vec2(textureSize(uMask, 0));
	vec2 reach = min(size.x, size.y) / size;
	float near = 0.0;
	float far = 0.0;
	for (int i = 0; i < 48; i++) {
		vec2 way = reach * sqrt((float(i) + 0.5) / 48.0) * vec2(cos(float(i) * 2.39996), sin(float(i) * 2.39996));
		near += shapeAt(place + way * 0.018) / 48.0;
		far += shapeAt(place + way * 0.045) / 48.0;
	}
	float light = max(smoothstep(0.06, 0.14, near), 0.5 * far);
	vec4 subject = subjectAt(place);
	vec4 behind = mix(photoAt(place), vec4(1.0), light);
	return subject + behind * (1.0 - subject.a);
}`;

const trailShader = `
uniform sampler2D uTrail;
vec4 redraw(vec2 place) {
	vec4 subject = subjectAt(place);
	vec4 trail = texture(uTrail, place);
	vec4 behind = trail + photoAt(place) * (1.0 - trail.a);
	return subject + behind * (1.0 - subject.a);
}`;

/** So long a trail is, and so far apart its pictures are, in seconds. */
export const trailSec = 0.6;
export const trailStepSec = 0.12;
/** From the newest to the oldest. */
const trailColors = ["#ff3d8b", "#b04bff", "#5a6bff", "#2fb4ff", "#35e0d0"];
/** A trail has no details. */
const trailSide = 640;

interface Trace {
	timeSec: number;
	shape: ImageBitmap;
}

/** Draws around the subject of a film, whose pictures come in their order. */
export class AroundSubject {
	#traces: Trace[] = [];

	async draw(
		picture: ImageBitmap,
		mask: OffscreenCanvas,
		around: Around,
		timeSec: number,
	): Promise<ImageBitmap> {
		if (around === "outline")
			return redrawSubject(picture, mask, outlineShader);
		const isKept = (trace: Trace) =>
			trace.timeSec < timeSec && trace.timeSec > timeSec - trailSec - 0.01;
		for (const { shape } of this.#traces.filter((trace) => !isKept(trace)))
			shape.close();
		this.#traces = this.#traces.filter(isKept);
		const uTrail = this.#drawTrail(picture, timeSec);
		const newest = this.#traces.at(-1)?.timeSec ?? Number.NEGATIVE_INFINITY;
		if (timeSec - newest > trailStepSec - 0.01)
			this.#traces.push({ timeSec, shape: await smallSubject(picture, mask) });
		return redrawSubject(picture, mask, trailShader, { uTrail });
	}

	#drawTrail({ width, height }: ImageBitmap, timeSec: number): OffscreenCanvas {
		const size = smallSize(width, height);
		const trail = readableCanvas(size);
		const single = readableCanvas(size);
		for (const trace of this.#traces) {
			const age = (timeSec - trace.timeSec) / trailSec;
			const color = Math.min(
				Math.floor(age * trailColors.length),
				trailColors.length - 1,
			);
			single.context.globalCompositeOperation = "copy";
			single.context.globalAlpha = 1;
			single.context.drawImage(trace.shape, 0, 0);
			single.context.globalCompositeOperation = "source-atop";
			single.context.globalAlpha = 0.7;
			single.context.fillStyle = trailColors[color] as string;
			single.context.fillRect(0, 0, size.width, size.height);
			trail.context.globalAlpha = 0.85 * (1 - 0.8 * age);
			trail.context.drawImage(single.canvas, 0, 0);
		}
		return trail.canvas;
	}
}

function smallSize(width: number, height: number) {
	const scale = Math.min(1, trailSide / Math.max(width, height));
	return {
		width: Math.max(1, Math.round(width * scale)),
		height: Math.max(1, Math.round(height * scale)),
	};
}

async function smallSubject(
	picture: ImageBitmap,
	mask: OffscreenCanvas,
): Promise<ImageBitmap> {
	const subject = await liftSubject(picture, mask);
	const { width, height } = smallSize(picture.width, picture.height);
	const small = await createImageBitmap(subject, {
		resizeWidth: width,
		resizeHeight: height,
	});
	subject.close();
	return small;
}
