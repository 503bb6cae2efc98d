import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";

/** One field of a protocol buffer: a number, or bytes with their length. */
function field(id: number, value: number | string | Uint8Array): Buffer {
	if (typeof value === "number")
		return Buffer.concat([varint(id << 3), varint(value)]);
	const bytes = Buffer.from(value);
	return Buffer.concat([varint((id << 3) | 2), varint(bytes.length), bytes]);
}

function varint(value: number): Buffer {
	const bytes: number[] = [];
	for (let left = value; ; left = Math.floor(left / 128)) {
		if (left < 128) return Buffer.from([...bytes, left]);
		bytes.push((left % 128) + 128);
	}
}

const message = (...fields: Buffer[]) => Buffer.concat(fields);

const node = (
	type: string,
	inputs: string[],
	output: string,
	...attributes: Buffer[]
) =>
	message(
		...inputs.map((name) => field(1, name)),
		field(2, output),
		field(4, type),
		...attributes.map((attribute) => field(5, attribute)),
	);

/** A list of whole numbers, or a single one. */
const ints = (name: string, values: number[]) =>
	message(
		field(1, name),
		...values.map((value) => field(8, value)),
		field(20, 7),
	);
const int = (name: string, value: number) =>
	message(field(1, name), field(3, value), field(20, 2));

const constant = (name: string, type: number, data: Uint8Array, size: number) =>
	message(field(1, size), field(2, type), field(8, name), field(9, data));

const tensor = (name: string, type: number, sides: string[]) => {
	const shape = sides.map((side) => field(1, field(2, side)));
	const described = message(field(1, type), field(2, message(...shape)));
	return message(field(1, name), field(2, field(1, described)));
};

const float32 = (value: number) =>
	new Uint8Array(Float32Array.of(value).buffer);
const int64 = (value: number) =>
	new Uint8Array(BigInt64Array.of(BigInt(value)).buffer);
const [float, long] = [1, 7];

/** Writes a speech model for which every loud moment says "hello". */
export function writeSpeechModel(folder: string): void {
	const graph = message(
		field(
			1,
			node(
				"ReduceMean",
				["sound"],
				"loudness",
				ints("axes", [1]),
				int("keepdims", 0),
			),
		),
		field(1, node("Sub", ["loudness", "threshold"], "hello")),
		field(1, node("Neg", ["hello"], "nothing")),
		field(1, node("Unsqueeze", ["hello", "last"], "first")),
		field(1, node("Unsqueeze", ["nothing", "last"], "second")),
		field(1, node("Concat", ["first", "second"], "said", int("axis", 2))),
		field(2, "ear"),
		field(5, constant("threshold", float, float32(-8), 1)),
		field(5, constant("last", long, int64(2), 1)),
		field(11, tensor("sound", float, ["N", "C", "T"])),
		field(11, tensor("length", long, ["N"])),
		field(12, tensor("said", float, ["N", "T", "V"])),
	);
	const notes = {
		vocab_size: "1",
		subsampling_factor: "1",
		normalize_type: "",
		model_type: "EncDecCTCModelBPE",
	};
	const model = message(
		field(1, 8),
		field(7, graph),
		field(8, field(2, 13)),
		...Object.entries(notes).map(([name, value]) =>
			field(14, message(field(1, name), field(2, value))),
		),
	);
	mkdirSync(folder, { recursive: true });
	writeFileSync(join(folder, "model.onnx"), model);
	writeFileSync(join(folder, "tokens.txt"), "▁hello 0\n<blk> 1\n");
}
