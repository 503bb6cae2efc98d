import { valueAt } from "../../../engine/keyframes/evaluateKeyframes.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";

/** From one second of an item to another. */
type HeardPart = readonly [fromSec: number, toSec: number];

/** When an item's volume lets anybody hear it, in seconds since its start. */
export function heardParts({
	keyframes,
	audioVolume,
	durationSec,
}: Pick<
	TimelineItem,
	"keyframes" | "audioVolume" | "durationSec"
>): HeardPart[] {
	const points = keyframes.audioVolume ?? [];
	const volumeAt = (sec: number) => valueAt(points, sec) ?? audioVolume;
	const turns = points
		.map(({ t }) => t)
		.filter((t) => t > 0 && t < durationSec)
		.sort((a, b) => a - b);
	const parts: HeardPart[] = [];
	let fromSec = 0;
	for (const toSec of [...turns, durationSec]) {
		// Between two keyframes, only those that are both silent keep it so.
		if (toSec > fromSec && volumeAt((fromSec + toSec) / 2)) {
			const before = parts.at(-1);
			if (before?.[1] === fromSec) parts.splice(-1, 1, [before[0], toSec]);
			else parts.push([fromSec, toSec]);
		}
		fromSec = toSec;
	}
	return parts;
}
