import { grown, placeAt, shared } from "../../mask/parts/areas.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import type { Area } from "../../render/placement.ts";
import { type NamedThing, person } from "../answers/findThings.ts";

/** One of the kinds that the model knows. */
const ballKind = 32;
/** Whoever plays with a ball is no farther from it than this, by their own size. */
const ballReachHeights = 0.2;

export const isBall = ({ kind }: NamedThing) => kind === ballKind;

/** Adds the balls that people play with: in the air, nobody else sees that they belong to them. */
export function withBalls(
	subject: RoughMask,
	things: readonly NamedThing[],
	size: { width: number; height: number },
): RoughMask {
	const players = things
		.filter(({ kind }) => kind === person)
		.map(({ area }) => around(area, size));
	const balls = things.filter(
		(thing) =>
			isBall(thing) && players.some((area) => shared(area, thing.area) > 0),
	);
	if (!balls.length) return subject;
	return {
		...subject,
		shares: subject.shares.map((share, at) => {
			const { x, y } = placeAt(at, subject);
			const isIn = balls.some(({ area: { left, top, width, height } }) => {
				const across = (x - left) / width - 0.5;
				const down = (y - top) / height - 0.5;
				return Math.hypot(across, down) < 0.5;
			});
			return isIn ? 1 : share;
		}),
	};
}

/** Somebody's area with as much room aside as above. */
function around(
	area: Area,
	{ width, height }: { width: number; height: number },
) {
	const tall = grown(area, ballReachHeights);
	const aside = (ballReachHeights * area.height * height) / width;
	return { ...tall, left: area.left - aside, width: area.width + 2 * aside };
}
