import { readdir } from "node:fs/promises";
import { join } from "node:path";

/** The files of a speech model, by what they are for. */
export interface SpeechModel {
	kind: "transducer" | "whisper" | "senseVoice" | "zipformerCtc" | "nemoCtc";
	files: Record<string, string>;
	tokens: string;
}

/**
 * Looks for a model of the kinds that tell when each word is said, as they are unpacked: in
 * the folder itself, or in one of its own.
 */
export async function findSpeechModel(
	folder: string,
): Promise<SpeechModel | undefined> {
	const entries = await readdir(folder, { withFileTypes: true }).catch(
		() => [],
	);
	const folders = entries.filter((entry) => entry.isDirectory());
	for (const path of [
		folder,
		...folders.map(({ name }) => join(folder, name)),
	]) {
		const model = modelIn(path, await readdir(path).catch(() => []));
		if (model) return model;
	}
	return undefined;
}

function modelIn(
	folder: string,
	names: readonly string[],
): SpeechModel | undefined {
	const find = (part: RegExp) => {
		const found = names.filter((name) => part.test(name)).sort();
		// Small numbers do as well, in a fraction of the time.
		const name = found.find((name) => name.includes("int8")) ?? found[0];
		return name && join(folder, name);
	};
	const tokens = find(/tokens\.txt$/);
	const [encoder, decoder] = [
		find(/encoder.*\.onnx$/),
		find(/decoder.*\.onnx$/),
	];
	const joiner = find(/joiner.*\.onnx$/);
	const model = find(/model.*\.onnx$/);
	if (!tokens) return undefined;
	if (encoder && decoder)
		return joiner
			? { kind: "transducer", files: { encoder, decoder, joiner }, tokens }
			: { kind: "whisper", files: { encoder, decoder }, tokens };
	if (!model) return undefined;
	const kind = /sense-?voice/i.test(folder)
		? "senseVoice"
		: /zipformer/i.test(folder)
			? "zipformerCtc"
			: "nemoCtc";
	return { kind, files: { model }, tokens };
}
