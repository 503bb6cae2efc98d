import { readFileSync } from "node:fs";
import { constant, node, onnxFile } from "./onnxFile.mjs";

/** Marks weights of two bytes each. */
const half = 0x01306b47;

/**
 * Turns a model that ncnn runs into the ONNX format, as far as chains of convolutions go:
 * `path` is its place without ".param" and ".bin".
 * @param {string} path
 */
export function ncnnToOnnx(path) {
	const lines = readFileSync(`${path}.param`, "utf8").trim().split("\n");
	const weights = readFileSync(`${path}.bin`);
	const [nodes, constants] = [[], []];
	let place = 0;
	const take = (bytes) => {
		const part = weights.subarray(place, place + bytes);
		place += Math.ceil(bytes / 4) * 4;
		return part;
	};
	/** What a layer calls its tensors; copies are the same one. */
	const names = new Map();
	const nameOf = (tensor) => names.get(tensor) ?? tensor;
	for (const line of lines.slice(2)) {
		const [type, layer, inputs, outputs, ...rest] = line.trim().split(/\s+/);
		const from = rest.splice(0, Number(inputs)).map(nameOf);
		const to = rest.splice(0, Number(outputs));
		const values = Object.fromEntries(
			rest.map((value) => value.split("=").map(Number)),
		);
		const [output = ""] = to;
		const add = (name, type, shape, data) => {
			constants.push(constant(`${layer}/${name}`, type, shape, data));
			return `${layer}/${name}`;
		};
		if (type === "Split") for (const copy of to) names.set(copy, from[0]);
		else if (type === "Convolution") {
			const { 0: channels, 1: side, 4: margin, 6: count } = values;
			if (take(4).readUInt32LE() !== half)
				throw new Error(`${layer} has weights of an unknown kind`);
			const shape = [channels, count / channels / side ** 2, side, side];
			const small = add("weights", "half", shape, take(2 * count));
			nodes.push(node("Cast", [small], `${layer}/whole`, { to: 1 }));
			const bias = add("bias", "float", [channels], take(4 * channels));
			nodes.push(
				node("Conv", [...from, `${layer}/whole`, bias], output, {
					pads: [margin, margin, margin, margin],
				}),
			);
		} else if (type === "PReLU") {
			const slopes = take(4 * values[0]);
			const shape = [values[0], 1, 1];
			const slope = add("slope", "float", shape, slopes);
			nodes.push(node("PRelu", [...from, slope], output));
		} else if (type === "PixelShuffle")
			nodes.push(
				node("DepthToSpace", from, output, {
					blocksize: values[0],
					mode: "CRD",
				}),
			);
		else if (type === "Interp") {
			const scales = Float32Array.of(1, 1, values[1], values[2]);
			nodes.push(
				node(
					"Resize",
					[...from, "", add("scales", "float", [4], scales)],
					output,
					{
						mode: "nearest",
						coordinate_transformation_mode: "asymmetric",
						nearest_mode: "floor",
					},
				),
			);
		} else if (type === "BinaryOp" && !values[0])
			nodes.push(node("Add", from, output));
		else if (type !== "Input")
			throw new Error(`${layer} is an unknown ${type}`);
	}
	if (place !== weights.length) throw new Error("Some weights were not used");
	return onnxFile({
		nodes,
		constants,
		inputs: { data: [1, 3, "height", "width"] },
		outputs: ["output"],
	});
}
