const half = Math.SQRT1_2;

/** How loud a speaker is heard on the left and on the right. */
const speakers: Record<string, readonly [left: number, right: number]> = {
	L: [1, 0],
	R: [0, 1],
	// Centre, in front and behind.
	C: [half, half],
	B: [0.5, 0.5],
	// Beside or behind.
	l: [half, 0],
	r: [0, half],
	// Deep effects, which would only make small speakers rattle.
	"-": [0, 0],
};

/** The speakers of so many channels, in the order in which decoders give them. */
const orders: Record<number, string> = {
	3: "LRC",
	4: "LRlr",
	5: "LRClr",
	6: "LRC-lr",
	7: "LRC-Blr",
	8: "LRC-lrlr",
};

/** Any number of channels as two, as players mix them; mono goes to both sides. */
export function toStereo(
	channels: readonly Float32Array[],
): [Float32Array, Float32Array] {
	const [first = new Float32Array(), second = first] = channels;
	const order = orders[channels.length];
	if (!order) return [first, second];
	const mixed = (side: 0 | 1) => {
		const sum = new Float32Array(first.length);
		for (const [index, samples] of channels.entries()) {
			const gain = speakers[order[index] as string]?.[side];
			if (!gain) continue;
			for (let i = 0; i < sum.length; i++)
				(sum[i] as number) += gain * (samples[i] as number);
		}
		return sum;
	};
	return [mixed(0), mixed(1)];
}
