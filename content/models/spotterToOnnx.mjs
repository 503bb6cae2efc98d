import { readFileSync } from "node:fs";
import { constant, node, onnxFile } from "./onnxFile.mjs";

/** Where the network halves the picture once more. */
const halving = [2, 4, 6, 12];
/** The step after which it also answers, with small faces. */
const early = 11;
/** Each place of a grid answers for so many shapes of faces. */
const shapes = [3, 6, 6];
/** What it tells of each of them: nothing, a face, something else. */
const [kinds, face] = [3, 1];

/**
 * Turns the weights of a face detector, which come without the network that they belong to,
 * into an ONNX file. It takes a "picture" of any size from -1 to 1; `scores0` to `scores2` and
 * `boxes0` to `boxes2` are what it says of smaller and larger faces.
 *
 * @param {string} path Of the list of weights, which lie beside it.
 */
export function spotterToOnnx(path) {
	const weights = readWeights(path);
	/** @type {Buffer[]} */
	const nodes = [];
	const constants = [0, 6].map((end) =>
		constant(`${end}`, "float", [], Float32Array.of(end)),
	);
	const add = (type, from, to, attributes) => {
		nodes.push(node(type, from, to, attributes));
		return to;
	};

	/** Weights stay as small as they came, with what makes them whole again. */
	const restored = (name, places) => {
		const { shape, bytes, scale, min } = weights.get(name);
		const [height, width, colours, results] = shape;
		const kept = places ?? Array.from({ length: results }, (_, at) => at);
		const turned = new Int8Array(kept.length * colours * height * width);
		let to = 0;
		for (const result of kept)
			for (let colour = 0; colour < colours; colour++)
				for (let at = 0; at < height * width; at++)
					turned[to++] =
						bytes[(at * colours + colour) * results + result] - 128;
		constants.push(
			constant(
				`${name}/small`,
				"int8",
				[kept.length, colours, height, width],
				turned,
			),
			constant(`${name}/scale`, "float", [], Float32Array.of(scale)),
			constant(`${name}/min`, "float", [], Float32Array.of(min + 128 * scale)),
		);
		add("Cast", [`${name}/small`], `${name}/whole`, { to: 1 });
		add("Mul", [`${name}/whole`, `${name}/scale`], `${name}/scaled`);
		add("Add", [`${name}/scaled`, `${name}/min`], name);
		return { name, side: height };
	};
	const convolve = (from, weight, side, bias, to, options = {}) => {
		constants.push(
			constant(`${to}/bias`, "float", [bias.length], Float32Array.from(bias)),
		);
		return add("Conv", [from, weight, `${to}/bias`], to, {
			kernel_shape: [side, side],
			auto_pad: "SAME_UPPER",
			strides: [1, 1],
			...options,
		});
	};
	const clip = (from) => add("Clip", [from, "0", "6"], `${from}/clipped`);

	/** All colours of each place together. */
	const mix = (from, part, step, stride = 1) => {
		const layer = `${part}/Conv2d_${step}_pointwise`;
		const { name, side } = restored(`${layer}/weights`);
		const bias = valuesOf(weights.get(`${layer}/convolution_bn_offset`));
		const strides = [stride, stride];
		return clip(convolve(from, name, side, bias, layer, { strides }));
	};
	/** Each colour by itself, with its neighbours. */
	const spread = (from, step) => {
		const layer = `MobilenetV1/Conv2d_${step}_depthwise`;
		const value = (name) => valuesOf(weights.get(`${layer}/${name}`));
		const [gamma, beta, mean, variance] = [
			...["gamma", "beta", "moving_mean", "moving_variance"],
		].map((name) => value(`BatchNorm/${name}`));
		const filters = value("depthwise_weights");
		const colours = gamma.length;
		const scales = gamma.map(
			(each, at) => each / Math.sqrt(variance[at] + 1e-3),
		);
		const scaled = Float32Array.from(
			filters,
			(_, at) =>
				filters[(at % 9) * colours + Math.floor(at / 9)] *
				scales[Math.floor(at / 9)],
		);
		constants.push(
			constant(`${layer}/scaled`, "float", [colours, 1, 3, 3], scaled),
		);
		const bias = beta.map((each, at) => each - mean[at] * scales[at]);
		const stride = halving.includes(step) ? 2 : 1;
		return clip(
			convolve(from, `${layer}/scaled`, 3, bias, layer, {
				strides: [stride, stride],
				group: colours,
			}),
		);
	};

	let seen = mix("picture", "MobilenetV1", 0, 2);
	const grids = [];
	for (let step = 1; step <= 13; step++) {
		seen = mix(spread(seen, step), "MobilenetV1", step);
		if (step === early) grids.push(seen);
	}
	grids.push(seen, mix(mix(seen, "Prediction", 0), "Prediction", 1, 2));

	const outputs = grids.flatMap((grid, at) => {
		const answer = (predictor, to, places) => {
			const layer = `Prediction/BoxPredictor_${at}/${predictor}`;
			const { name, side } = restored(`${layer}/weights`, places);
			const all = valuesOf(weights.get(`${layer}/biases`));
			const bias = places ? places.map((place) => all[place]) : all;
			return convolve(grid, name, side, bias, `${to}${at}`);
		};
		const faces = Array.from(
			{ length: shapes[at] },
			(_, shape) => shape * kinds + face,
		);
		return [
			answer("ClassPredictor", "scores", faces),
			answer("BoxEncodingPredictor", "boxes"),
		];
	});
	const inputs = { picture: [1, 3, "height", "width"] };
	return onnxFile({ nodes, constants, inputs, outputs });
}

const valuesOf = ({ bytes, scale, min }) =>
	Array.from(bytes, (byte) => byte * scale + min);

/** Each weight takes one byte. @param {string} path */
function readWeights(path) {
	const weights = new Map();
	for (const { paths, weights: entries } of JSON.parse(
		readFileSync(path, "utf8"),
	)) {
		const folder = path.slice(0, path.lastIndexOf("/") + 1);
		const all = Buffer.concat(paths.map((file) => readFileSync(folder + file)));
		let at = 0;
		for (const { name, shape, quantization } of entries) {
			const length = shape.reduce((size, each) => size * each, 1);
			const stored = quantization ? 1 : 4;
			const bytes = all.subarray(at, at + length);
			weights.set(name, { shape, bytes, ...quantization });
			at += length * stored;
		}
	}
	return weights;
}
