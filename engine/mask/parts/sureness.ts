/** From far below 0, for surely not, to far above it. */
export const sureness = (share: number) =>
	Math.log((share + 1e-3) / (1.001 - share));

export const shareOf = (sureness: number) => 1 / (1 + Math.exp(-sureness));
