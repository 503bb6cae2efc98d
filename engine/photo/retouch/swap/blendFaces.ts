import { boxBlur } from "../../../mask/boxBlur.ts";
import { between } from "./between.ts";
import type { FaceMap } from "./faceMap.ts";
import { type MappedFace, mappedFace, type SeenFace } from "./mappedFace.ts";
import { farLight, nearLight, skinTones, type Tones } from "./skinTones.ts";

/** For each cell: where the other face is seen, in which light, and how much of it. */
export function blendFaces(other: SeenFace, here: SeenFace, map: FaceMap) {
	const { width, height, places, covered } = map;
	const below = mappedFace(here, map, "wideMiddle");
	const above = mappedFace(other, map, "middle", (values) =>
		covered.map((is, at) => is * (values[cellAt(map, at)] as number)),
	);
	const features = below.part("features");
	const middle = soft(features, map, width * 0.05).map((share) =>
		between(share, 0.5, 1),
	);
	const [light, wanted] = [above, below].map((face) =>
		lightOn(face, middle, map),
	) as [Tones, Tones];
	const { foreign, replaced } = sharesOf(above, below, map);

	const pairs = (
		of: (at: number) => readonly [number | undefined, number | undefined],
	) => {
		const numbers = new Float32Array(width * height * 2);
		for (let at = 0; at < width * height; at++)
			numbers.set(of(at) as [number, number], at * 2);
		return { width, height, numbers };
	};
	return {
		layers: {
			uWay: pairs((at) => {
				if (!covered[at]) return [0, 0];
				const [x, y] = [places[at * 2], places[at * 2 + 1]] as [number, number];
				const [column, row] = [at % width, Math.floor(at / width)];
				return [x - (column + 0.5) / width, y - (row + 0.5) / height];
			}),
			uLight: pairs((at) => [light[0][at], wanted[0][at]]),
			uOtherHue: pairs((at) => [light[1][at], light[2][at]]),
			uHue: pairs((at) => [wanted[1][at], wanted[2][at]]),
			uShare: pairs((at) => [replaced[at], foreign[at]]),
		},
		values: {
			uDark: [darkest(above, features), darkest(below, features)],
		},
	};
}

/**
 * In the middle a face keeps its own shades, and only the light from afar counts; towards
 * the edge one face has to lead over to the other.
 */
function lightOn(
	{ tones, skin, bare }: MappedFace,
	middle: Float32Array,
	map: FaceMap,
): Tones {
	const told = skin.map(
		(share, at) => share * (0.01 + between(bare[at] as number, 0.5, 1)),
	);
	const far = skinTones(tones, told, map, farLight);
	const near = skinTones(tones, told, map, nearLight);
	return far.map((values, axis) =>
		values.map((value, at) => {
			const own = (near[axis] as Float32Array)[at] as number;
			return own + (value - own) * (middle[at] as number);
		}),
	) as [...[Float32Array, Float32Array, Float32Array]];
}

/** How much of each cell is replaced, and how much of that isn't skin of the other face. */
function sharesOf(above: MappedFace, below: MappedFace, map: FaceMap) {
	const { width } = map;
	// A beard comes along with its face, and stays where there is one.
	const otherHair = soft(
		above.hair.map((is, at) => is * (1 - (above.beard[at] as number))),
		map,
		2,
	);
	const covered = soft(map.covered, map, 3);
	// What hangs before the other face, lies beside it, or beyond its photo.
	const foreign = above
		.part("whole")
		.map((own, at) =>
			Math.max(
				between(otherHair[at] as number, 0, 0.5),
				1 - between(own, 0.5, 1),
				1 - between(covered[at] as number, 0.7, 1),
			),
		);
	const free = soft(below.bare, map, 3).map((share) => between(share, 0.85, 1));
	const ownHair = below.hair.map((is, at) =>
		Math.max(is, below.beard[at] as number),
	);
	const hair = soft(ownHair, map, 1);
	const besideHair = soft(ownHair, map, 3);
	const within = soft(below.part("face"), map, 3);
	// Brows may be higher in one face than in the other one.
	const brows = above.part("features");
	const whole = below
		.part("whole")
		.map((share, at) => Math.max(share, brows[at] as number));
	const around = soft(whole, map, width * 0.04);
	const replaced = whole.map((share, at) => {
		// What is left of the old brows beside the new face would be seen twice.
		const rest =
			(1 - (free[at] as number)) *
			(1 - between(besideHair[at] as number, 0, 0.2)) *
			between(within[at] as number, 0.9, 1) *
			between(around[at] as number, 0.05, 0.3);
		return (
			Math.max(share * (1 - (hair[at] as number)), rest) *
			// Skin that is there already needs none in its place.
			(1 - (foreign[at] as number) * (free[at] as number))
		);
	});
	return { foreign, replaced };
}

function soft(
	shares: Float32Array,
	{ width, height }: FaceMap,
	radius: number,
): Float32Array {
	const far = Math.round(radius);
	return boxBlur(boxBlur(shares, width, height, far), width, height, far);
}

/** How dark pupils, lashes and nostrils are. */
function darkest(
	{ tones: [lights] }: MappedFace,
	features: Float32Array,
): number {
	const seen = lights.filter((_, at) => (features[at] as number) > 0.9).sort();
	return seen[Math.floor(seen.length * 0.02)] ?? 0;
}

/** The cell of the other picture that is seen in a cell of this one. */
function cellAt({ width, height, places }: FaceMap, cell: number): number {
	const column = Math.floor((places[cell * 2] as number) * width);
	const row = Math.floor((places[cell * 2 + 1] as number) * height);
	return (
		Math.max(0, Math.min(height - 1, row)) * width +
		Math.max(0, Math.min(width - 1, column))
	);
}
