// Writes models in the ONNX format, which is a protocol buffer.

const types = { float: 1, int8: 3, int64: 7, half: 10 };

/** @param {number} value */
function number(value) {
	const bytes = [];
	let left = BigInt.asUintN(64, BigInt(value));
	for (; left > 127n; left >>= 7n) bytes.push(Number(left & 127n) | 128);
	return Buffer.from([...bytes, Number(left)]);
}

/** @param {number} field @param {Buffer | string} content */
function bytes(field, content) {
	const data = Buffer.from(content);
	return Buffer.concat([number((field << 3) | 2), number(data.length), data]);
}

/** @param {number} field @param {number} value */
const integer = (field, value) =>
	Buffer.concat([number(field << 3), number(value)]);

/** @param {number} field @param {number} value */
function real(field, value) {
	const data = Buffer.alloc(4);
	data.writeFloatLE(value);
	return Buffer.concat([number((field << 3) | 5), data]);
}

/** @param {string} name @param {string | number | readonly number[]} value */
function attribute(name, value) {
	const content =
		typeof value === "string"
			? [bytes(4, value), integer(20, 3)]
			: typeof value === "number"
				? Number.isInteger(value)
					? [integer(3, value), integer(20, 2)]
					: [real(2, value), integer(20, 1)]
				: [...value.map((each) => integer(8, each)), integer(20, 7)];
	return bytes(5, Buffer.concat([bytes(1, name), ...content]));
}

/**
 * @param {string} type
 * @param {readonly string[]} inputs
 * @param {string} output
 * @param {Record<string, string | number | readonly number[]>} [attributes]
 */
export const node = (type, inputs, output, attributes = {}) =>
	Buffer.concat([
		...inputs.map((input) => bytes(1, input)),
		bytes(2, output),
		bytes(3, output),
		bytes(4, type),
		...Object.entries(attributes).map(([name, value]) =>
			attribute(name, value),
		),
	]);

/**
 * @param {string} name
 * @param {keyof typeof types} type
 * @param {readonly number[]} shape
 * @param {ArrayBufferView} data
 */
export const constant = (name, type, shape, data) =>
	Buffer.concat([
		...shape.map((size) => integer(1, size)),
		integer(2, types[type]),
		bytes(8, name),
		bytes(9, Buffer.from(data.buffer, data.byteOffset, data.byteLength)),
	]);

/** @param {string} name @param {readonly (number | string)[]} [shape] Names stand for any size. */
export function value(name, shape) {
	const sizes = shape?.map((size) =>
		bytes(1, typeof size === "string" ? bytes(2, size) : integer(1, size)),
	);
	const tensor = [integer(1, types.float)];
	if (sizes) tensor.push(bytes(2, Buffer.concat(sizes)));
	return Buffer.concat([
		bytes(1, name),
		bytes(2, bytes(1, Buffer.concat(tensor))),
	]);
}

/**
 * @param {{
 *   nodes: Buffer[],
 *   constants: Buffer[],
 *   inputs: Record<string, readonly number[]>,
 *   outputs: readonly string[],
 * }} graph
 */
export function onnxFile({ nodes, constants, inputs, outputs }) {
	const graph = Buffer.concat([
		...nodes.map((each) => bytes(1, each)),
		bytes(2, "model"),
		...constants.map((each) => bytes(5, each)),
		...Object.entries(inputs).map((each) => bytes(11, value(...each))),
		...outputs.map((name) => bytes(12, value(name))),
	]);
	const operators = integer(2, 17);
	return Buffer.concat([integer(1, 8), bytes(7, graph), bytes(8, operators)]);
}
