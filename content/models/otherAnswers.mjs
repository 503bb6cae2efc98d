import { node, value } from "./onnxFile.mjs";
import { block, fields, read, textOf } from "./onnxParts.mjs";

/**
 * Makes a model answer what it only works out on the way, and leaves out all that nobody needs
 * then. `answers` are the new names of what is called so within the model.
 *
 * @param {Buffer} file @param {Record<string, string>} answers
 */
export function otherAnswers(file, answers) {
	const model = read(file);
	const graphField = model.find(({ field }) => field === fields.graph);
	const graph = read(graphField.data);
	const needed = new Set(Object.values(answers));
	// Each node comes after those that it needs.
	const parts = graph
		.toReversed()
		.filter(({ field, data }) => {
			if (field === fields.output) return false;
			if (field !== fields.node) return true;
			const isNeeded = namesIn(data, 2).some((name) => needed.has(name));
			if (isNeeded) for (const name of namesIn(data, 1)) needed.add(name);
			return isNeeded;
		})
		.toReversed()
		.filter(
			({ field, data }) =>
				(field !== fields.input || needed.has(textOf(read(data), 1))) &&
				(field !== fields.initializer || needed.has(textOf(read(data), 8))),
		);
	const content = Buffer.concat([
		...parts.map(({ whole }) => whole),
		...Object.entries(answers).flatMap(([name, inner]) => [
			block(fields.node, node("Identity", [inner], name)),
			block(fields.output, value(name)),
		]),
	]);
	return Buffer.concat(
		model.map((part) =>
			part === graphField ? block(fields.graph, content) : part.whole,
		),
	);
}

/** @param {Buffer} data @param {number} wanted */
const namesIn = (data, wanted) =>
	read(data)
		.filter(({ field }) => field === wanted)
		.map(({ data }) => `${data}`);
