import { readAppFileString } from "../../backend/storage/storageFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { type CubeLut, parseCubeLut } from "./cubeLut.ts";

/**
 * Shader texts, animated texts and colour tables by the path of their file. Each is
 * read once; one that can't be read counts as empty and is tried again.
 */
class EffectContents {
	#texts = new Map<string, string>();
	#luts = new Map<string, CubeLut>();

	/** Empty until the file has been loaded. */
	text(path: string): string {
		return this.#texts.get(path) ?? "";
	}

	lut(path: string): CubeLut | undefined {
		return this.#luts.get(path);
	}

	has(path: string): boolean {
		return this.#texts.has(path) || this.#luts.has(path);
	}

	async load(paths: Iterable<string>): Promise<void> {
		const missing = [...new Set(paths)].filter((path) => !this.has(path));
		await Promise.all(missing.map((path) => this.#read(path)));
	}

	async #read(path: string): Promise<void> {
		try {
			const text = await readAppFileString(path);
			if (!path.endsWith(".cube")) {
				this.#texts.set(path, text);
				return;
			}
			const lut = parseCubeLut(text);
			if (lut) this.#luts.set(path, lut);
			else logWarning(`No colour table in ${path}`);
		} catch (error) {
			logWarning(`No shader asset found: ${path}`, error);
		}
	}
}

export const effectContents = new EffectContents();
