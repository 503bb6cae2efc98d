import type { FFmpegCore, FileNode } from "@ffmpeg/core";
import type { FileAccess } from "../../../engine/files/fileAccess.ts";

/** Workers have it; the page's types leave it out. */
declare const FileReaderSync: new () => {
	readAsArrayBuffer(blob: Blob): ArrayBuffer;
};

/** Bytes of a file on the device, by position. */
interface Bytes {
	readonly size: number;
	read(target: Uint8Array, at: number): number;
	write(data: Uint8Array, at: number): number;
	truncate(size: number): void;
}

interface Stream {
	position: number;
}

const errors = { notAllowed: 63, noSpace: 51, invalid: 28 };

/**
 * Puts a file of the device under `path` into the program's file system. Its bytes are
 * read and written where they are; they never lie in memory as a whole.
 */
function addFile({ FS }: FFmpegCore, path: string, bytes: Bytes): void {
	FS.mkdirTree(path.slice(0, path.lastIndexOf("/")) || "/");
	const node = FS.create(path);
	const { node_ops } = node;
	const attempt = <T>(step: () => T, error: number): T => {
		try {
			return step();
		} catch {
			throw new FS.ErrnoError(error);
		}
	};
	node.node_ops = {
		...node_ops,
		getattr: (node: FileNode) => ({
			...node_ops.getattr(node),
			size: bytes.size,
		}),
		setattr: (_: FileNode, { size }: { size?: number }) => {
			if (size !== undefined)
				attempt(() => bytes.truncate(size), errors.notAllowed);
		},
	} as FileNode["node_ops"];
	node.stream_ops = {
		read: (
			_: Stream,
			memory: Uint8Array,
			offset: number,
			length: number,
			position: number,
		) => bytes.read(memory.subarray(offset, offset + length), position),
		write: (
			_: Stream,
			memory: Uint8Array,
			offset: number,
			length: number,
			position: number,
		) =>
			attempt(
				() => bytes.write(memory.subarray(offset, offset + length), position),
				errors.noSpace,
			),
		llseek: (stream: Stream, offset: number, whence: number) => {
			const from = [0, stream.position, bytes.size][whence] ?? 0;
			if (from + offset < 0) throw new FS.ErrnoError(errors.invalid);
			return from + offset;
		},
	};
}

/** The program reads in small steps; fetching more at once saves most of the time. */
const readAhead = 2 << 20;

export function addInput(core: FFmpegCore, path: string, file: Blob): void {
	const reader = new FileReaderSync();
	let held = new Uint8Array();
	let heldFrom = 0;
	const refuse = () => {
		throw new Error("This file is only read.");
	};
	addFile(core, path, {
		size: file.size,
		read(target, at) {
			if (at < heldFrom || at >= heldFrom + held.length) {
				const end = at + Math.max(readAhead, target.length);
				held = new Uint8Array(reader.readAsArrayBuffer(file.slice(at, end)));
				heldFrom = at;
			}
			const from = at - heldFrom;
			const part = held.subarray(from, from + target.length);
			target.set(part);
			return part.length;
		},
		write: refuse,
		truncate: refuse,
	});
}

/** `failed` hears of bytes that found no room: the program may end as if all were well. */
export function addOutput(
	core: FFmpegCore,
	path: string,
	access: FileAccess,
	failed: () => void,
): void {
	addFile(core, path, {
		get size() {
			return access.getSize();
		},
		read: (target, at) => access.read(target, { at }),
		write(data, at) {
			try {
				const written = access.write(data, { at });
				if (written === data.length) return written;
			} catch {
				// Browsers refuse it, or write a part.
			}
			failed();
			throw new Error("No space is left.");
		},
		truncate: (size) => access.truncate(size),
	});
}
