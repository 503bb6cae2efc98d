const restMilliseconds = 150;
let lastMove = Number.NEGATIVE_INFINITY;
let quietUntil = 0;

// A finger that has just come will most likely scroll.
for (const event of ["scroll", "touchstart"])
	addEventListener(
		event,
		() => {
			lastMove = performance.now();
		},
		{ capture: true, passive: true },
	);

/** Whether something is being scrolled, or a finger has just come. */
export const isMoving = () => performance.now() - lastMove < restMilliseconds;

interface Waiting {
	act: () => void;
	notBefore: number;
}

let waiting: readonly Waiting[] = [];
let isLooking = false;

/** Lets all that waits wait for so long, as there is more important work. */
export function keepStill(milliseconds: number): void {
	quietUntil = performance.now() + milliseconds;
}

/**
 * Does something once nothing has moved for a moment, so that it makes no scrolling jerk; one
 * thing after the other, so that a finger can come between them. Gives what calls it off.
 * `delay`: so long a scroll may take to begin.
 */
export function whenStill(
	act: () => void,
	delay = restMilliseconds,
): () => void {
	const one = { act, notBefore: performance.now() + delay };
	waiting = [...waiting, one];
	if (!isLooking) setTimeout(look, delay);
	isLooking = true;
	return () => {
		waiting = waiting.filter((other) => other !== one);
	};
}

function look(): void {
	const [next, ...others] = waiting;
	isLooking = !!next;
	if (!next) return;
	const stillFrom = Math.max(
		lastMove + restMilliseconds,
		quietUntil,
		next.notBefore,
	);
	const left = stillFrom - performance.now();
	setTimeout(look, Math.max(0, left));
	if (left > 0) return;
	waiting = others;
	next.act();
}
