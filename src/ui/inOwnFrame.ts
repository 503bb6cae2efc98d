import { isMoving } from "./whenStill.ts";

/** So much fits between two frames where nothing moves. */
const actsAtRest = 4;

let waiting: readonly (() => void)[] = [];
let frame = 0;

/**
 * Does something small in one of the next frames, of which none gets a second such thing while
 * something is being scrolled: two take a cheap phone longer than it has. Gives what calls it
 * off.
 */
export function inOwnFrame(act: () => void): () => void {
	const one = () => act();
	waiting = [...waiting, one];
	if (!frame) frame = requestAnimationFrame(next);
	return () => {
		waiting = waiting.filter((other) => other !== one);
	};
}

function next(): void {
	const count = isMoving() ? 1 : actsAtRest;
	const due = waiting.slice(0, count);
	waiting = waiting.slice(count);
	frame = waiting.length ? requestAnimationFrame(next) : 0;
	for (const act of due) act();
}
