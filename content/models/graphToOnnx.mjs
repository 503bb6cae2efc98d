import { readFileSync } from "node:fs";
import { constant, node, onnxFile } from "./onnxFile.mjs";

/**
 * Turns a small convolutional network in TensorFlow.js' graph format (a JSON file with
 * its weights beside it) into an ONNX file, so that one runtime serves all models. It
 * takes a "picture" as planes instead of pixels, of any size where it is convolutional to
 * the end; everything else stays as it was.
 *
 * @param {string} path
 * @param {Record<string, string>} outputs New names, and which node gives each.
 * @param {readonly string[]} [halved] What is made half as large; all else that changes its size is doubled.
 */
export function graphToOnnx(path, outputs, halved = []) {
	const model = JSON.parse(readFileSync(path, "utf8"));
	const weights = readWeights(path, model.weightsManifest);
	/** @type {Buffer[]} */
	const nodes = [];
	/** @type {Buffer[]} */
	const constants = [];
	/** @type {Record<string, (number | string)[]>} */
	const inputs = {};
	/** Which values are pictures, whose colours stand apart here. @type {Set<string>} */
	const planes = new Set();

	/** Adds weights in another order of their axes. */
	const weight = (name, order, reshape = (shape) => shape) => {
		const { shape, data } = weights.get(name);
		const turned = reorder(data, shape, order);
		const target = `${name}/${order.join("")}`;
		constants.push(
			constant(target, "float", reshape(turned.shape), turned.data),
		);
		return target;
	};
	const numbers = (name, values) => {
		constants.push(
			constant(
				name,
				"int64",
				[values.length],
				BigInt64Array.from(values, BigInt),
			),
		);
		return name;
	};

	for (const { name, op, input = [], attr = {} } of needed(
		model.modelTopology.node,
		Object.values(outputs),
	)) {
		const from = input.filter((each) => !each.startsWith("^"));
		const add = (type, ins, attributes, out = name) => {
			nodes.push(node(type, ins, out, attributes));
		};
		const step = attr.strides?.list.i.slice(1, 3).map(Number);
		const padding = text(attr.padding?.s) === "SAME" ? "SAME_UPPER" : "VALID";
		if (op === "Const") continue;
		if (op === "Placeholder") {
			inputs.picture = [1, 3, "height", "width"];
			nodes.push(node("Identity", ["picture"], name));
			const colours = attr.shape.shape.dim.at(-1).size;
			if (colours === "3") planes.add(name);
		} else if (op === "Conv2DBackpropInput") {
			const [height, width] = weights.get(from[1]).shape;
			add("ConvTranspose", [from[2], weight(from[1], [3, 2, 0, 1])], {
				kernel_shape: [height, width],
				strides: step,
				auto_pad: padding,
			});
			planes.add(name);
		} else if (/Conv2D|DepthwiseConv2d/i.test(op)) {
			const depthwise = /depthwise/i.test(op);
			const [height, width, colours] = weights.get(from[1]).shape;
			const kernel = weight(
				from[1],
				depthwise ? [2, 3, 0, 1] : [3, 2, 0, 1],
				([a, b, ...size]) =>
					depthwise ? [a * b, 1, ...size] : [a, b, ...size],
			);
			const after = (attr.fused_ops?.list.s ?? []).map(text);
			const bias = after[0] === "BiasAdd" ? [weight(from[2], [0])] : [];
			const activation = after.find((each) => each !== "BiasAdd");
			add(
				"Conv",
				[from[0], kernel, ...bias],
				{
					kernel_shape: [height, width],
					strides: step,
					auto_pad: padding,
					group: depthwise ? colours : 1,
				},
				activation ? `${name}/plain` : name,
			);
			if (activation === "Prelu")
				add("PRelu", [`${name}/plain`, weight(from.at(-1), [2, 0, 1])]);
			else if (activation) add(activation, [`${name}/plain`]);
			planes.add(name);
		} else if (op === "Prelu") {
			add("PRelu", [from[0], weight(from[1], [2, 0, 1])]);
			planes.add(name);
		} else if (op === "MaxPool" || op === "AvgPool") {
			const size = attr.ksize.list.i.slice(1, 3).map(Number);
			add(op === "MaxPool" ? op : "AveragePool", from, {
				kernel_shape: size,
				strides: step,
				auto_pad: padding,
			});
			planes.add(name);
		} else if (op === "Pad" || op === "PadV2") {
			const { data } = weights.get(from[1]);
			const isPicture = planes.has(from[0]);
			const [pictures, rows, columns, colours] = [0, 2, 4, 6];
			const order = isPicture
				? [pictures, colours, rows, columns]
				: [0, 2, 4, 6];
			const around = [...order, ...order.map((at) => at + 1)];
			const pads = numbers(
				`${name}/pads`,
				around.map((at) => data[at]),
			);
			const filling = from[2] ? [weight(from[2], [])] : [];
			add("Pad", [from[0], pads, ...filling]);
			if (isPicture) planes.add(name);
		} else if (op === "Reshape") {
			const sizes = [...weights.get(from[1]).data];
			// As many answers as the picture has room for.
			if (!sizes.includes(-1)) sizes[1] = -1;
			const shape = numbers(`${name}/shape`, sizes);
			let source = from[0];
			if (planes.has(source)) {
				source = `${name}/pixels`;
				add("Transpose", from.slice(0, 1), { perm: [0, 2, 3, 1] }, source);
			}
			add("Reshape", [source, shape]);
		} else if (op === "ResizeBilinear") {
			const scale = halved.includes(name) ? 0.5 : 2;
			constants.push(
				constant(`${name}/none`, "float", [0], new Float32Array()),
				constant(
					`${name}/scales`,
					"float",
					[4],
					Float32Array.of(1, 1, scale, scale),
				),
			);
			add("Resize", [from[0], `${name}/none`, `${name}/scales`], {
				mode: "linear",
			});
			planes.add(name);
		} else if (op === "Relu6") {
			for (const [end, value] of [0, 6].entries())
				constants.push(
					constant(`${name}/${end}`, "float", [], Float32Array.of(value)),
				);
			add("Clip", [from[0], `${name}/0`, `${name}/1`]);
			planes.add(name);
		} else if (op === "Transpose") {
			// Networks that came from elsewhere turn each picture for each step; here it stays as it is.
			const order = [...weights.get(from[1]).data].join("");
			if (order !== (planes.has(from[0]) ? "0312" : "0231"))
				throw new Error(`${name} turns ${from[0]} to ${order}`);
			add("Identity", from.slice(0, 1));
			if (!planes.has(from[0])) planes.add(name);
		} else if (op === "ConcatV2") {
			const axis = Number(weights.get(from.pop()).data[0]);
			const isPicture = planes.has(from[0]);
			add("Concat", from, { axis: isPicture ? [0, 2, 3, 1].at(axis) : axis });
			if (isPicture) planes.add(name);
		} else if (op === "LeakyRelu") {
			add("LeakyRelu", from, { alpha: attr.alpha.f });
			if (planes.has(from[0])) planes.add(name);
		} else if (op in elementwise) {
			const isPicture = from.some((each) => planes.has(each));
			for (const [at, each] of from.entries())
				if (weights.has(each))
					from[at] = weight(
						each,
						weights.get(each).shape.map((_, axis) => axis),
						(shape) => (isPicture && shape.length ? [...shape, 1, 1] : shape),
					);
			add(elementwise[op], from);
			if (isPicture) planes.add(name);
		} else throw new Error(`${name} is a ${op}`);
	}

	for (const [name, source] of Object.entries(outputs))
		nodes.push(node("Identity", [source], name));
	return onnxFile({ nodes, constants, inputs, outputs: Object.keys(outputs) });
}

/** What works on each number for itself is the same in any order of colours. */
const elementwise = {
	...{ Add: "Add", AddV2: "Add", AddN: "Sum", Mul: "Mul" },
	...{ Relu: "Relu", Sigmoid: "Sigmoid", Identity: "Identity" },
};

/** The nodes that lead to the outputs, in their order. */
function needed(nodes, outputs) {
	const names = new Set(outputs);
	const kept = nodes.toReversed().filter(({ name, input = [] }) => {
		if (!names.has(name)) return false;
		for (const each of input) names.add(each);
		return true;
	});
	return kept.reverse();
}

/** @param {string | undefined} base64 */
const text = (base64) => Buffer.from(base64 ?? "", "base64").toString();

/** @param {string} path */
function readWeights(path, manifest) {
	const weights = new Map();
	for (const { paths, weights: entries } of manifest) {
		const folder = path.slice(0, path.lastIndexOf("/") + 1);
		const bytes = Buffer.concat(
			paths.map((file) => readFileSync(folder + file)),
		);
		let at = 0;
		for (const { name, shape, dtype, quantization } of entries) {
			const length = shape.reduce((all, size) => all * size, 1);
			const stored = quantization?.dtype ?? dtype;
			const data = Float32Array.from({ length }, (_, i) => {
				if (stored === "float16") return half(bytes.readUInt16LE(at + i * 2));
				if (stored === "int32") return bytes.readInt32LE(at + i * 4);
				if (stored === "float32") return bytes.readFloatLE(at + i * 4);
				throw new Error(`${name} is stored as ${stored}`);
			});
			at += length * (stored === "float16" ? 2 : 4);
			weights.set(name, { shape, data });
		}
	}
	return weights;
}

/** @param {number} bits */
function half(bits) {
	const sign = bits & 0x8000 ? -1 : 1;
	const exponent = (bits >> 10) & 31;
	const fraction = bits & 1023;
	return exponent
		? sign * 2 ** (exponent - 15) * (1 + fraction / 1024)
		: sign * 2 ** -14 * (fraction / 1024);
}

/**
 * @param {Float32Array} data
 * @param {number[]} shape
 * @param {number[]} order Which of the old axes stands at each place.
 */
function reorder(data, shape, order) {
	const steps = shape.map((_, axis) =>
		shape.slice(axis + 1).reduce((all, size) => all * size, 1),
	);
	const newShape = order.map((axis) => shape[axis]);
	const result = new Float32Array(data.length);
	const at = order.map(() => 0);
	for (let index = 0; index < data.length; index++) {
		result[index] =
			data[order.reduce((sum, axis, i) => sum + at[i] * steps[axis], 0)];
		for (let axis = order.length - 1; axis >= 0; axis--) {
			if (++at[axis] < newShape[axis]) break;
			at[axis] = 0;
		}
	}
	return { shape: newShape, data: result };
}
