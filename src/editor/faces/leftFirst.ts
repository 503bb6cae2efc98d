/** The order in which a photo's faces are numbered for whoever can only hear of them. */
export const leftFirst = <F extends { box: { x: number } }>(
	faces: readonly F[],
): F[] => [...faces].sort((one, other) => one.box.x - other.box.x);
