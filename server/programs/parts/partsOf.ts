/** What hangs together of the pixels that are 1. They are 0 afterwards. */
export function partsOf(isOpen: Uint8Array, width: number): number[][] {
	const parts: number[][] = [];
	for (const start of isOpen.keys()) {
		if (!isOpen[start]) continue;
		const part = [start];
		isOpen[start] = 0;
		for (const at of part)
			for (const away of [1, width - 1, width, width + 1])
				for (const to of [at - away, at + away]) {
					// Not around the picture's edge.
					if (Math.abs((to % width) - (at % width)) > 1 || !isOpen[to])
						continue;
					isOpen[to] = 0;
					part.push(to);
				}
		parts.push(part);
	}
	return parts;
}
