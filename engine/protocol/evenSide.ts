/** Encoders take even sides only: films store colours for two pixels each way. */
export const evenSide = (side: number, round = Math.round) =>
	Math.max(2, 2 * round(side / 2));
