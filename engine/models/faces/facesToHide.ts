import { shared, sizeOf } from "../../mask/parts/areas.ts";
import type { Area } from "../../render/placement.ts";
import type { DetectedFace } from "../answers/detectedFace.ts";
import { detectFaces } from "../answers/detectFaces.ts";
import { meshOf } from "../answers/faceMesh.ts";
import { findThings } from "../answers/findThings.ts";
import type { Models, OnLoading } from "../models.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import { chooseFaces, type FacesToHide } from "./chooseFaces.ts";
import { withoutPets } from "./withoutPets.ts";

/** How long the detector sees the picture: enlarged a little, it still finds more. */
const detectorSides = [128, 256, 512, 1024, 1536];
const mostEnlarged = 1.6;
const firstSight = 0.3;
/** Two looks that share so much of what either covers saw the same face. */
const sameFaceOverlap = 0.35;

/**
 * All faces that somebody may want to hide, also small ones and profiles: no more is needed of
 * them than their place, but nobody may be overlooked.
 */
export async function facesToHide(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
): Promise<FacesToHide> {
	const [detector, mesh] = await models.open(
		["onnxBlazeFace", "onnxFaceMesh", "onnxKinds"],
		onLoading,
	);
	const { width, height } = picture;
	const whole = { centre: { x: width / 2, y: height / 2 }, width, height };
	const most = mostEnlarged * Math.max(width, height);
	const seen: DetectedFace[] = [];
	for (const side of detectorSides.filter((side) => side <= most))
		seen.push(
			...(await detectFaces(detector, picture, whole, side, firstSight)),
		);
	const sights = [];
	for (const looks of together(seen)) {
		const face = meanOf(looks);
		sights.push({
			area: areaOf(face, picture),
			angle: face.angle,
			certainty: looks.reduce((sum, { certainty }) => sum + certainty, 0),
			mesh: (await meshOf(mesh, picture, face)).certainty,
		});
	}
	const things = await findThings(picture, models);
	return chooseFaces(sights, await withoutPets(picture, things, models));
}

/** What was seen of each face, the surest first. */
function together(seen: readonly DetectedFace[]): DetectedFace[][] {
	const faces: DetectedFace[][] = [];
	const size = { width: 1, height: 1 };
	for (const face of seen.toSorted((a, b) => b.certainty - a.certainty)) {
		const area = areaOf(face, size);
		const known = faces.find(([surest]) => {
			const other = areaOf(surest as DetectedFace, size);
			const both = shared(area, other);
			return both > sameFaceOverlap * (sizeOf(area) + sizeOf(other) - both);
		});
		if (known) known.push(face);
		else faces.push([face]);
	}
	return faces;
}

/** Single looks are wrong about a face's size now and then. */
function meanOf(looks: readonly DetectedFace[]): DetectedFace {
	const [surest] = looks as [DetectedFace];
	const all = looks.reduce((sum, { certainty }) => sum + certainty, 0);
	const mean = (of: (face: DetectedFace) => number) =>
		looks.reduce((sum, face) => sum + of(face) * face.certainty, 0) / all;
	return {
		...surest,
		centre: {
			x: mean(({ centre }) => centre.x),
			y: mean(({ centre }) => centre.y),
		},
		width: mean(({ width }) => width),
		height: mean(({ height }) => height),
	};
}

const areaOf = (
	{ centre, width, height }: DetectedFace,
	picture: { width: number; height: number },
): Area => ({
	left: (centre.x - width / 2) / picture.width,
	top: (centre.y - height / 2) / picture.height,
	width: width / picture.width,
	height: height / picture.height,
});
