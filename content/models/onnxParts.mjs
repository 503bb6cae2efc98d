// Takes models in the ONNX format apart, which is a protocol buffer.

/** Where a model has its graph, and the graph its parts. */
export const fields = {
	graph: 7,
	node: 1,
	initializer: 5,
	input: 11,
	output: 12,
};

/** The fields of a message, each also with all of its bytes. @param {Buffer} message */
export function read(message) {
	const parts = [];
	let at = 0;
	const number = () => {
		let value = 0n;
		for (let shift = 0n; ; shift += 7n) {
			const byte = BigInt(message[at++]);
			value |= (byte & 127n) << shift;
			if (byte < 128n) return Number(BigInt.asIntN(64, value));
		}
	};
	while (at < message.length) {
		const start = at;
		const key = number();
		const [field, type] = [key >> 3, key & 7];
		let value = 0;
		let data = Buffer.alloc(0);
		if (type === 0) value = number();
		else {
			const length = type === 2 ? number() : type === 1 ? 8 : 4;
			data = message.subarray(at, at + length);
			at += length;
		}
		parts.push({ field, value, data, whole: message.subarray(start, at) });
	}
	return parts;
}

/** @param {number} field @param {Buffer} data */
export function block(field, data) {
	const length = [];
	let left = data.length;
	for (; left > 127; left = Math.floor(left / 128))
		length.push((left & 127) | 128);
	return Buffer.concat([
		Buffer.from([(field << 3) | 2, ...length, left]),
		data,
	]);
}

/** @param {ReturnType<typeof read>} parts @param {number} wanted */
export const textOf = (parts, wanted) =>
	`${parts.find(({ field }) => field === wanted)?.data ?? ""}`;
