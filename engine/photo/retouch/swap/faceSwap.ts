import { readableCanvas } from "../../../media/readableCanvas.ts";
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import type { Area } from "../../../render/placement.ts";
import { readBeside } from "../../file/readPhoto.ts";
import { skinOf, whiteBeside } from "../face/faceColors.ts";
import { FaceFrame, type FaceMesh, outline } from "../face/faceFrame.ts";
import { areaAround } from "../face/softLayer.ts";
import { labColors } from "../labColors.ts";
import type { Retoucher } from "../retoucher.ts";
import { blendFaces } from "./blendFaces.ts";
import { faceMap } from "./faceMap.ts";
import { type FineDetail, fineDetail } from "./fineDetail.ts";
import type { SeenFace } from "./mappedFace.ts";

export interface FaceSwap {
	/** The face that is replaced. */
	mesh: FaceMesh;
	/** A photo with the other one, and where it is there. */
	path: string;
	face: FaceMesh;
}

/** Light and shapes are told for so many cells across a face. */
const cellsAcross = 160;

const shader = `${labColors}
uniform sampler2D uOther, uWay, uLight, uOtherHue, uHue, uShare;
// How dark the darkest of both faces is; how red and yellow white is in both photos.
uniform vec2 uDark;
uniform vec4 uWhites;
uniform vec2 uPixel;
// How much crisper the other face has to be, and how much grain it lacks.
uniform vec2 uFine;
vec3 otherAround(vec2 place, float far) {
	vec2 way = far * uPixel;
	return (texture(uOther, place + way).rgb + texture(uOther, place - way).rgb
		+ texture(uOther, place + way * vec2(1, -1)).rgb
		+ texture(uOther, place + way * vec2(-1, 1)).rgb) / 4.0;
}
vec3 otherAt(vec2 place) {
	vec3 near = otherAround(place, 0.25);
	return toLab(clamp(near + uFine.x * (near - otherAround(place, 1.0)), 0.0, 1.0));
}
float chance(uvec2 pixel) {
	uint number = pixel.x * 1597334677u ^ pixel.y * 3812015801u;
	number = (number ^ number >> 15) * 2246822519u;
	number = (number ^ number >> 13) * 3266489917u;
	return float((number ^ number >> 16) & 65535u) / 32767.5 - 1.0;
}
float grainAt(vec2 place) {
	uvec2 pixel = uvec2(place / uPixel);
	return (chance(pixel) + chance(pixel + uvec2(1, 0))
		+ chance(pixel + uvec2(0, 1)) + chance(pixel + uvec2(1, 1))) / 4.0;
}
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	vec2 share = texture(uShare, place).xy;
	if (share.x <= 0.0 || color.a <= 0.0) return color;
	vec3 lab = otherAt(place + texture(uWay, place).xy);
	// How its skin is lit there, and how that of this photo is.
	vec2 light = texture(uLight, place).xy;
	vec2 tone = texture(uOtherHue, place).xy / light.x, wanted = texture(uHue, place).xy / light.y;
	float ratio = light.y / light.x;
	float gain = clamp((light.y - uDark.y) / max(0.05, light.x - uDark.x), 0.9 * ratio, 1.2 * ratio);
	float away = lab.x - light.x;
	float lit = max(0.0, light.y + away * (away > 0.0 ? min(1.0, gain) : gain));
	// Teeth and eyes take on the colour of the light alone, skin and lips that of the skin.
	vec2 hue = lab.yz / max(lab.x, 0.2), toSkin = tone - uWhites.xy;
	float skin = clamp(dot(hue - uWhites.xy, toSkin) / max(1e-4, dot(toSkin, toSkin)), 0.0, 1.0);
	hue += mix(uWhites.zw - uWhites.xy, wanted - tone, skin);
	lab = mix(vec3(lit, hue * lit), vec3(light.y, wanted * light.y), share.y);
	lab.x += uFine.y * grainAt(place);
	return vec4(mix(color.rgb / color.a, fromLab(lab), share.x) * color.a, color.a);
}`;

/** Gives somebody the face of another photo, in the light of this one. */
export const faceSwap: Retoucher<FaceSwap> = async (
	photo,
	{ mesh, path, face },
	openFile,
	isWide,
) => {
	const here = seenFace(photo, mesh);
	const picture = await readBeside(await openFile(path), isWide);
	const other = seenFace(picture, face, here.frame.width);
	const lacks = missingDetail(
		fineDetail(picture, other.frame, here.frame.width / other.frame.width),
		fineDetail(photo, here.frame, 1),
	);
	picture.close();
	const { part, frame } = here;
	const size = {
		width: cellsAcross,
		height: Math.round((cellsAcross * part.height) / part.width),
	};
	const map = faceMap(other.frame, frame, other.part, part, size);
	const { layers, values } = blendFaces(other, here, map);
	const whites = [other, here].flatMap(({ skin }) =>
		whiteBeside(skin).map((channel) => channel / skin[0]),
	);
	return redrawPart(photo, {
		part,
		shader,
		layers: { uOther: other.picture, ...layers },
		values: {
			...values,
			uWhites: whites,
			uFine: lacks,
			uPixel: [1 / part.width, 1 / part.height],
		},
	});
};

/** Drawn in another place, a face loses so much of its crispness. */
const keptCrispness = 0.85;
/** Grain of the strength 1 makes pixels differ so much from those around them. */
const seenGrain = 0.19;

/** How much crisper a face has to be, and how much grain it lacks, to look like the one below. */
const missingDetail = (own: FineDetail, wanted: FineDetail) =>
	[
		Math.max(
			-0.7,
			Math.min(0.6, wanted.crispness / (own.crispness * keptCrispness) - 1),
		),
		Math.min(0.02, Math.sqrt(Math.max(0, wanted.grain ** 2 - own.grain ** 2))) /
			seenGrain,
	] as const;

/** A face with its surroundings, no larger than it is needed. */
export function seenFace(
	photo: ImageBitmap,
	mesh: FaceMesh,
	neededWidth = 256,
): SeenFace {
	const { width, height } = photo;
	const frame = new FaceFrame(mesh, { width, height });
	const part = areaAround(frame.points(outline), frame.width * 0.08, photo);
	const scale = Math.min(1, (neededWidth / frame.width) * 2);
	return {
		frame,
		part,
		picture: cutOut(photo, part, scale),
		skin: skinOf(frame, photo),
	};
}

function cutOut(
	photo: ImageBitmap,
	{ left, top, width, height }: Area,
	scale: number,
): OffscreenCanvas {
	const size = {
		width: Math.max(2, Math.round(width * scale)),
		height: Math.max(2, Math.round(height * scale)),
	};
	const { canvas, context } = readableCanvas(size, "high");
	context.drawImage(
		photo,
		left,
		top,
		width,
		height,
		0,
		0,
		size.width,
		size.height,
	);
	return canvas;
}
