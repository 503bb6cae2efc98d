import createFFmpegCore, { type FFmpegCore } from "@ffmpeg/core";
import {
	type FileAccess,
	openFileAccess,
} from "../../../engine/files/fileAccess.ts";
import type { EngineFiles } from "../../../engine/protocol/files.ts";
import { addInput, addOutput } from "./deviceFiles.ts";

interface FfmpegOrder {
	module: WebAssembly.Module;
	program: "ffmpeg" | "ffprobe";
	args: string[];
	/** The files among the arguments that are read, and those that are written. */
	inputs: string[];
	outputs: string[];
}

/** The return code when the outputs did not find room. */
const noRoomCode = 28;

/** Runs one command line; its memory is only given back when its thread ends. */
export class FfmpegProgram {
	constructor(private readonly files: EngineFiles) {}

	/** The return code; outputs take their places only when it is 0. */
	async run(
		order: FfmpegOrder,
		log: (line: string) => void,
		progress: (fraction: number) => void,
	): Promise<number> {
		const inputs = await Promise.all(
			order.inputs.map((path) => this.files.open(path)),
		);
		const core = await start(order.module);
		core.setLogger(({ message }) => log(message));
		core.setProgress(({ progress: fraction }) =>
			progress(Math.min(1, Math.max(0, fraction))),
		);
		for (const [index, file] of inputs.entries())
			addInput(core, order.inputs[index] as string, file);
		const outputs = await Promise.all(
			order.outputs.map((path) => this.files.create(path)),
		);
		const accesses: FileAccess[] = [];
		let isWhole = false;
		let hasRoom = true;
		try {
			for (const [index, { place }] of outputs.entries()) {
				const access = await openFileAccess(place);
				accesses.push(access);
				addOutput(core, order.outputs[index] as string, access, () => {
					hasRoom = false;
				});
			}
			const returnCode =
				order.program === "ffmpeg"
					? core.exec(...order.args)
					: core.ffprobe(...order.args);
			for (const access of accesses) access.flush();
			isWhole = returnCode === 0 && hasRoom;
			return hasRoom ? returnCode : noRoomCode;
		} finally {
			for (const access of accesses) access.close();
			for (const file of outputs)
				await (isWhole ? file.commit() : file.discard());
		}
	}
}

/** Phones may lack the memory for it; the program itself would wait for ever then. */
function start(module: WebAssembly.Module): Promise<FFmpegCore> {
	return new Promise((resolve, reject) => {
		createFFmpegCore({
			instantiateWasm(imports, done) {
				WebAssembly.instantiate(module, imports).then(done, reject);
				return {};
			},
		}).then(resolve, reject);
	});
}
