import { constant, node } from "./onnxFile.mjs";
import { block, fields, read, textOf } from "./onnxParts.mjs";

/*
 * Most of a model's file are its weights. Here each takes one byte instead of four, with a
 * scale for each row or column; the runtime works the numbers out when it loads the model, so
 * that it runs as fast as before. "half" keeps two bytes: small models need them.
 */

/** Smaller ones are not worth it, and may be sizes or places. */
const leastValues = 1024;
const float = 1;

/** @param {Buffer} file @param {"byte" | "half"} kind */
export function shrinkModel(file, kind) {
	const model = read(file);
	const graphField = model.find(({ field }) => field === fields.graph);
	const graph = read(graphField.data);
	const nodes = graph
		.filter(({ field }) => field === fields.node)
		.map((each) => ({ ...each, parts: read(each.data) }));
	const columns = new Set(
		nodes
			.filter(({ parts }) => textOf(parts, 4) === "MatMul")
			.flatMap(({ parts }) =>
				parts.filter(({ field }) => field === 1).map(({ data }) => `${data}`),
			),
	);

	/** @type {Buffer[]} */
	const restored = [];
	/** @type {Buffer[]} */
	const weights = [];
	/** Whether a tensor has been taken over in its small form. */
	const shrink = (tensor, name) => {
		const parts = read(tensor);
		const raw = parts.find(({ field }) => field === 9)?.data;
		const shape = shapeOf(parts);
		const isFloat = parts.find(({ field }) => field === 2)?.value === float;
		if (!raw || !isFloat || shape.length < 2 || raw.length < leastValues * 4)
			return false;
		const values = new Float32Array(new Uint8Array(raw).buffer);
		const small = `${name}/small`;
		if (kind === "half") {
			weights.push(
				constant(small, "half", shape, Uint16Array.from(values, half)),
			);
			restored.push(node("Cast", [small], name, { to: float }));
			return true;
		}
		const axis = columns.has(name) ? shape.length - 1 : 0;
		const { bytes, scales } = inBytes(values, shape, axis);
		const scaleShape = shape.map((size, at) => (at === axis ? size : 1));
		weights.push(
			constant(small, "int8", shape, bytes),
			constant(`${name}/scale`, "float", scaleShape, scales),
		);
		restored.push(
			node("Cast", [small], `${name}/whole`, { to: float }),
			node("Mul", [`${name}/whole`, `${name}/scale`], name),
		);
		return true;
	};

	const others = graph.filter(({ field, data }) => {
		if (field === fields.initializer)
			return !shrink(data, textOf(read(data), 8));
		if (field !== fields.node) return true;
		const parts = read(data);
		if (textOf(parts, 4) !== "Constant") return true;
		const attribute = parts.find(({ field }) => field === 5);
		const tensor = read(attribute.data).find(({ field }) => field === 5);
		return !tensor || !shrink(tensor.data, textOf(parts, 2));
	});
	const content = Buffer.concat([
		...restored.map((each) => block(fields.node, each)),
		...others.map(({ whole }) => whole),
		...weights.map((each) => block(fields.initializer, each)),
	]);
	return Buffer.concat(
		model.map((part) =>
			part === graphField ? block(fields.graph, content) : part.whole,
		),
	);
}

/** @param {Float32Array} values @param {number[]} shape @param {number} axis */
function inBytes(values, shape, axis) {
	const step = shape.slice(axis + 1).reduce((all, size) => all * size, 1);
	const scales = new Float32Array(shape[axis]);
	const rowOf = (at) => Math.floor(at / step) % shape[axis];
	for (const [at, value] of values.entries())
		scales[rowOf(at)] = Math.max(scales[rowOf(at)], Math.abs(value) / 127);
	const bytes = Int8Array.from(values, (value, at) =>
		Math.round(value / (scales[rowOf(at)] || 1)),
	);
	return { bytes, scales };
}

const halves = new Float16Array(1);
/** @param {number} value */
function half(value) {
	halves[0] = value;
	return new Uint16Array(halves.buffer)[0];
}

/** Sizes stand one by one, or packed together. */
const shapeOf = (parts) =>
	parts
		.filter(({ field }) => field === 1)
		.flatMap(({ value, data }) => (data.length ? packed(data) : [value]));

function packed(data) {
	const values = [];
	let value = 0;
	let shift = 1;
	for (const byte of data) {
		value += (byte & 127) * shift;
		shift *= 128;
		if (byte < 128) {
			values.push(value);
			value = 0;
			shift = 1;
		}
	}
	return values;
}
