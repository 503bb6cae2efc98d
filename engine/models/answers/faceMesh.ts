import type { InferenceSession } from "onnxruntime-web/wasm";
import { ask } from "../models.ts";
import {
	type Area,
	inPicture,
	ModelEye,
	type Picture,
} from "../pictures/modelPicture.ts";
import type { DetectedFace } from "./detectedFace.ts";

/** In the picture's pixels; the further from the viewer, the larger is `z`. */
export interface MeshPoint {
	x: number;
	y: number;
	z: number;
}

const meshSide = 192;
/** The mesh wants some room around the face. */
const meshMargin = 1.65;
const irisSide = 64;
const irisMargin = 2.3;

/** The corners of both eyes among the points of the mesh, and where their irises follow it. */
const eyes = [
	{ corners: [33, 133], mirrored: true },
	{ corners: [362, 263], mirrored: false },
] as const;

let meshEye: ModelEye | undefined;
let irisEye: ModelEye | undefined;

/** Whether there is a face at all, and the points of its surface. */
export async function meshOf(
	model: InferenceSession,
	picture: Picture,
	{ centre, width, height, angle }: DetectedFace,
): Promise<{ certainty: number; points: MeshPoint[] }> {
	meshEye ??= new ModelEye(meshSide, meshSide, [0, 1]);
	const side = Math.max(width, height) * meshMargin;
	const area = { centre, width: side, height: side, angle };
	const found = await ask(model, await meshEye.look(picture, area));
	const [certainty = 0] = found.presence ?? [];
	return {
		certainty,
		points: pointsOf(found.points, meshSide, area),
	};
}

/** The irises of both eyes, the one on the picture's left first: a centre and four points around it each. */
export async function irisesOf(
	model: InferenceSession,
	picture: Picture,
	mesh: readonly MeshPoint[],
): Promise<MeshPoint[]> {
	irisEye ??= new ModelEye(irisSide, irisSide, [0, 1]);
	const irises: MeshPoint[] = [];
	for (const { corners, mirrored } of eyes) {
		const [from, to] = corners.map((at) => mesh[at]) as [MeshPoint, MeshPoint];
		const across = { x: to.x - from.x, y: to.y - from.y };
		const side = Math.hypot(across.x, across.y) * irisMargin;
		const area = {
			centre: { x: (from.x + to.x) / 2, y: (from.y + to.y) / 2 },
			width: side,
			height: side,
			angle: Math.atan2(across.y, across.x),
			mirrored,
		};
		const found = await ask(model, await irisEye.look(picture, area));
		const depth = (from.z + to.z) / 2;
		for (const point of pointsOf(found.iris, irisSide, area))
			irises.push({ ...point, z: depth });
	}
	return irises;
}

function pointsOf(
	values: Float32Array = new Float32Array(),
	side: number,
	area: Area,
): MeshPoint[] {
	return Array.from({ length: values.length / 3 }, (_, index) => {
		const [x = 0, y = 0, z = 0] = values.subarray(index * 3, index * 3 + 3);
		const depth = (z / side) * area.width;
		return { ...inPicture(area, x / side, y / side), z: depth };
	});
}
