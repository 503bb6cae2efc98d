import { isIn } from "../../mask/parts/areas.ts";
import { withoutHoles } from "../../mask/parts/withoutHoles.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Area, Size } from "../../render/placement.ts";
import type { NamedThing } from "../answers/findThings.ts";
import type { Piece } from "./pieceAtPlace.ts";

/** Two of the kinds that the model knows. */
const [plant, pot] = [58, 75];

/** Where leaves end is never known for sure. */
const verdictOnLeaves = 0.5;

/** Pots stand out by their plain shape, and leaves don't: a plant belongs to the subject with its pot. */
export function withPottedPlants(
	subject: RoughMask,
	things: readonly (Piece & NamedThing)[],
	size: Size,
): { subject: RoughMask; things: readonly Piece[] } {
	const pots = things.filter(
		({ kind, verdict }) => kind === pot && verdict > 0,
	);
	const isOwn = (thing: NamedThing) =>
		thing.kind === plant && pots.some(({ area }) => isRooted(area, thing.area));
	const plants = things.filter(isOwn).map((thing) => {
		const whole = thing.shares.map((share, at) =>
			Math.round(
				Math.max(share, ...pots.map(({ shares }) => shares[at] as number)),
			),
		);
		const { shares } = withoutHoles(
			{ ...size, shares: whole },
			whole.map(() => 1),
		);
		return { ...thing, shares, verdict: verdictOnLeaves };
	});
	if (!plants.length) return { subject, things };
	const shares = plants.reduce((before, { shares }) => {
		const grown = stretch(shares, size, subject);
		return before.map((share, at) => Math.max(share, grown[at] as number));
	}, subject.shares);
	return {
		subject: { ...subject, shares },
		things: [...things.filter((thing) => !isOwn(thing)), ...plants],
	};
}

/** Whether the middle of a pot's rim lies in a plant's area. */
const isRooted = ({ left, top, width }: Area, plant: Area) =>
	isIn(plant, { x: left + width / 2, y: top });
