import { Duplex } from "node:stream";
import type { PGlite } from "@electric-sql/pglite";

/**
 * What a client takes for its socket to PostgreSQL. Each question goes there in one piece, for
 * which the database's own functions take six.
 */
export class EmbeddedConnection extends Duplex {
	constructor(private readonly database: PGlite) {
		super();
	}

	connect(): void {
		process.nextTick(() => this.emit("connect"));
	}

	setNoDelay(): void {}

	override _read(): void {}

	override _write(
		chunk: Buffer,
		_encoding: string,
		done: (error?: Error) => void,
	): void {
		this._writev([{ chunk }], done);
	}

	override _writev(
		chunks: { chunk: Buffer }[],
		done: (error?: Error) => void,
	): void {
		const question = Buffer.concat(chunks.map(({ chunk }) => chunk));
		this.database.execProtocolRaw(question).then((answer) => {
			if (answer.length) this.push(Buffer.from(answer));
			done();
		}, done);
	}
}
