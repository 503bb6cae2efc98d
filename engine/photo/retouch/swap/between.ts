/** How far a value has come from one to another, from 0 to 1. */
export const between = (value: number, from: number, to: number) =>
	Math.max(0, Math.min(1, (value - from) / (to - from)));
