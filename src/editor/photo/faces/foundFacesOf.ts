import type { FoundFace } from "../../../../engine/models/faces/findFaces.ts";
import { asMap, required } from "../../../project/storedFields.ts";

/** Those of the surface, and five for each iris. */
const pointsOfFace = 478;

/** The faces of a photo, as they were stored; it fails for anything else. */
export function foundFacesOf(stored: unknown): FoundFace[] {
	if (!Array.isArray(stored)) throw new TypeError("Faces must be a list");
	return stored.map((face) => {
		const number = (of: unknown) => (key: string) =>
			required(asMap(of), key, "number");
		const side = number(asMap(face).box);
		const points = required(asMap(face), "points", "list").map((point) => {
			const part = number(point);
			return { x: part("x"), y: part("y"), z: part("z") };
		});
		if (points.length !== pointsOfFace)
			throw new TypeError("A face has other points");
		return {
			box: {
				x: side("x"),
				y: side("y"),
				width: side("width"),
				height: side("height"),
			},
			points,
		};
	});
}
