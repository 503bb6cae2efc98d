import { readableCanvas } from "../../../media/readableCanvas.ts";
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import type { Area } from "../../../render/placement.ts";
import { readBeside } from "../../file/readPhoto.ts";
import { skinOf } from "../face/faceColors.ts";
import { FaceFrame, type FaceMesh, outline } from "../face/faceFrame.ts";
import { areaAround } from "../face/softLayer.ts";
import { labColors } from "../labColors.ts";
import type { Retoucher } from "../retoucher.ts";
import { blendFaces, type SeenFace } from "./blendFaces.ts";
import { faceMap } from "./faceMap.ts";
import { hasBeard } from "./faceParts.ts";

export interface FaceSwap {
	/** The face that is replaced. */
	mesh: FaceMesh;
	/** A photo with the other one, and where it is there. */
	path: string;
	face: FaceMesh;
}

/** Light and shapes are told for so many cells across a face. */
const cellsAcross = 256;

const shader = `${labColors}
uniform sampler2D uOther, uWay, uLight, uHue, uShare;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	float share = texture(uShare, place).x;
	if (share <= 0.0 || color.a <= 0.0) return color;
	vec3 lab = toLab(texture(uOther, place + texture(uWay, place).xy).rgb);
	// How its skin is lit there, and how that of this photo is.
	vec2 light = texture(uLight, place).xy;
	// Brows and pupils stay dark, and have little colour to change.
	float skin = min(1.0, lab.x / light.x);
	lab += skin * vec3(light.y - light.x, texture(uHue, place).xy);
	return vec4(mix(color.rgb / color.a, fromLab(lab), share) * color.a, color.a);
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
	picture.close();
	const { part, frame } = here;
	const size = {
		width: cellsAcross,
		height: Math.round((cellsAcross * part.height) / part.width),
	};
	const map = faceMap(other.frame, frame, other.part, part, size);
	return redrawPart(photo, {
		part,
		shader,
		layers: { uOther: other.picture, ...blendFaces(other, here, map) },
	});
};

/** A face with its surroundings, no larger than it is needed. */
function seenFace(
	photo: ImageBitmap,
	mesh: FaceMesh,
	neededWidth = cellsAcross,
): SeenFace {
	const { width, height } = photo;
	const frame = new FaceFrame(mesh, { width, height });
	const part = areaAround(frame.points(outline), frame.width * 0.08, photo);
	// No crisper than what will surround it.
	const scale = Math.min(1, (neededWidth / frame.width) * 1.1);
	return {
		frame,
		part,
		picture: cutOut(photo, part, scale),
		skin: skinOf(frame, photo),
		isBearded: hasBeard(photo, frame),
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
