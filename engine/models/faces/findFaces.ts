import type { InferenceSession } from "onnxruntime-web/wasm";
import { type DetectedFace, mergeFaces } from "../answers/detectedFace.ts";
import { detectFaces } from "../answers/detectFaces.ts";
import { irisesOf, type MeshPoint, meshOf } from "../answers/faceMesh.ts";
import type { Models, OnLoading } from "../models.ts";
import type { Picture } from "../pictures/modelPicture.ts";

/** A face, in fractions of the picture's width and height. */
export interface FoundFace {
	/** From the forehead to the chin, from ear to ear. */
	box: { x: number; y: number; width: number; height: number };
	/**
	 * 468 points of its surface, always in the same order, then five for the iris on the
	 * picture's left and five for the other: its centre and the ends of its cross. `z`, in
	 * fractions of the width, grows away from the viewer.
	 */
	points: MeshPoint[];
}

/** What the detector takes for a face at first sight; the mesh looks more closely. */
const firstSight = 0.4;
const leastCertainty = 0.7;
/** From its own place a face is beyond doubt; dogs and dishes are less of one than before. */
const beyondDoubt = 0.8;
/** Of a large face the detector is surer than this, or at least the mesh is quite sure: of dogs neither is. */
const surelyLarge = { share: 0.06, firstSight: 0.7, mesh: 0.999 };
/** Without a closer look, less than this may be an animal. */
const sureCertainty = 0.75;

/** All faces of a picture, the largest first, also the small ones of a group. */
export async function findFaces(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
): Promise<FoundFace[]> {
	const [detector, mesh, iris] = await models.open(
		["onnxBlazeFace", "onnxFaceMesh", "onnxIris"],
		onLoading,
	);
	const faces: FoundFace[] = [];
	for (const face of await allFaces(detector, picture)) {
		const first = await meshOf(mesh, picture, face);
		if (first.certainty < leastCertainty) continue;
		// The detector knows a face's place only roughly; from its own one the mesh fits better.
		const { points, certainty } = await meshOf(
			mesh,
			picture,
			placeOf(first.points),
		);
		if (certainty < leastFor(face, picture)) continue;
		points.push(...(await irisesOf(iris, picture, points)));
		faces.push(inFractions(points, picture));
	}
	return distinctFaces(faces);
}

function leastFor(face: DetectedFace, { width, height }: Picture): number {
	const { share, firstSight, mesh } = surelyLarge;
	const isLarge = face.width > share * Math.max(width, height);
	return isLarge && face.certainty < firstSight ? mesh : beyondDoubt;
}

/** People cheek to cheek share less of their faces. */
const mostShared = 0.35;

/** The largest first, without what was seen once more in a part of a face or in its hair. */
export function distinctFaces<Face extends Pick<FoundFace, "box">>(
	faces: readonly Face[],
): Face[] {
	const distinct: Face[] = [];
	for (const face of faces.toSorted((a, b) => b.box.height - a.box.height))
		if (!distinct.some(({ box }) => shareOf(face.box, box) > mostShared))
			distinct.push(face);
	return distinct;
}

/** How much of a box another one covers. */
function shareOf(box: FoundFace["box"], other: FoundFace["box"]): number {
	const shared = (from: "x" | "y", length: "width" | "height") =>
		Math.max(
			0,
			Math.min(box[from] + box[length], other[from] + other[length]) -
				Math.max(box[from], other[from]),
		);
	return (
		(shared("x", "width") * shared("y", "height")) / (box.width * box.height)
	);
}

/** Whether somebody looks out of a picture. */
export async function showsFace(
	picture: Picture,
	models: Models,
): Promise<boolean> {
	return (await glanceAtFaces(picture, models)).length > 0;
}

/** Where a face is, in fractions of the picture's width and height. */
export type FaceArea = FoundFace["box"];

/** Who surely looks out of a picture, the largest first: much quicker than finding all faces. */
export async function glanceAtFaces(
	picture: Picture,
	models: Models,
): Promise<FaceArea[]> {
	const [detector] = await models.open(["onnxBlazeFace"]);
	const { width, height } = picture;
	const whole = { centre: { x: width / 2, y: height / 2 }, width, height };
	for (const side of [128, 256]) {
		const faces = await detectFaces(
			detector,
			picture,
			whole,
			side,
			sureCertainty,
		);
		if (faces.length)
			return faces
				.toSorted((a, b) => b.height - a.height)
				.map((face) => ({
					x: (face.centre.x - face.width / 2) / width,
					y: (face.centre.y - face.height / 2) / height,
					width: face.width / width,
					height: face.height / height,
				}));
	}
	return [];
}

/** How long the detector sees the picture: it overlooks faces that are small or very large. */
const detectorSides = [128, 256, 512, 1024];

async function allFaces(
	detector: InferenceSession,
	picture: Picture,
): Promise<DetectedFace[]> {
	const { width, height } = picture;
	const whole = { centre: { x: width / 2, y: height / 2 }, width, height };
	const faces: DetectedFace[] = [];
	// Enlarged, anything looks like a face.
	const most = 1.3 * Math.max(width, height);
	for (const side of detectorSides.filter((side) => side <= most))
		faces.push(
			...(await detectFaces(detector, picture, whole, side, firstSight)),
		);
	return mergeFaces(faces);
}

function placeOf(points: readonly MeshPoint[]): DetectedFace {
	const middle = (axis: "x" | "y") => {
		const all = points.map((point) => point[axis]);
		const [from, to] = [Math.min(...all), Math.max(...all)];
		return { at: (from + to) / 2, length: to - from };
	};
	const [x, y] = [middle("x"), middle("y")];
	const [left, right] = [points[33], points[263]] as [MeshPoint, MeshPoint];
	return {
		centre: { x: x.at, y: y.at },
		width: x.length,
		height: y.length,
		certainty: 1,
		angle: Math.atan2(right.y - left.y, right.x - left.x),
	};
}

function inFractions(
	points: readonly MeshPoint[],
	{ width, height }: Picture,
): FoundFace {
	const fractions = points.map(({ x, y, z }) => ({
		x: x / width,
		y: y / height,
		z: z / width,
	}));
	const edges = (axis: "x" | "y") => {
		const all = fractions.map((point) => point[axis]);
		return [Math.min(...all), Math.max(...all)] as const;
	};
	const [left, right] = edges("x");
	const [top, bottom] = edges("y");
	const box = { x: left, y: top, width: right - left, height: bottom - top };
	return { box, points: fractions };
}
