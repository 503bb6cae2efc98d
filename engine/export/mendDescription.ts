/**
 * How a film's pictures are to be decoded, as encoders describe it for H.264. Firefox writes
 * the first byte of each parameter set twice, which players on other systems refuse.
 */
export function mendDescription(description: Uint8Array): Uint8Array {
	const firstSet = description.subarray(8, 10);
	if (firstSet[0] !== firstSet[1]) return description;
	const byte = (at: number) => description[at] as number;
	// All bits that have no meaning are to be set.
	const mended = [...description.subarray(0, 4), byte(4) | 0xfc];
	let at = 5;
	for (const unused of [0xe0, 0]) {
		const sets = byte(at) & 0x1f;
		mended.push(sets | unused);
		at++;
		for (let set = 0; set < sets; set++) {
			const end = at + 2 + byte(at) * 256 + byte(at + 1);
			const mendedSet = description.subarray(at + 3, end);
			mended.push(mendedSet.length >> 8, mendedSet.length & 0xff, ...mendedSet);
			at = end;
		}
	}
	return Uint8Array.from(mended);
}
