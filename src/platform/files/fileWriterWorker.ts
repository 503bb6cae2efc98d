import { openFileAccess } from "../../../engine/files/fileAccess.ts";
import { directWritable } from "../../../engine/files/openWritable.ts";
import { connect } from "../../../engine/worker/calls.ts";

/** Writes files for a page, each by its place. */
export class FileWriter {
	readonly #open = new Map<string, WritableStreamDefaultWriter>();

	async open(place: string): Promise<void> {
		const writable = directWritable(await openFileAccess(place));
		this.#open.set(place, writable.getWriter());
	}

	async write(place: string, part: Blob): Promise<void> {
		await this.#open.get(place)?.write(part);
	}

	async close(place: string): Promise<void> {
		await this.#take(place)?.close();
	}

	async abort(place: string): Promise<void> {
		await this.#take(place)?.abort();
	}

	#take(place: string) {
		const writer = this.#open.get(place);
		this.#open.delete(place);
		return writer;
	}
}

connect(self as unknown as Worker, () => new FileWriter());
