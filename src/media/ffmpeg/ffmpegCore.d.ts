/**
 * Types what is called of FFmpeg's WebAssembly build: a core is created, gets its logger, progress
 * report and files, and then runs a command line, blocking its thread until the return code is
 * there.
 */
declare module "@ffmpeg/core" {
	/** A file of the program's own file system; its operations may be replaced. */
	export interface FileNode {
		node_ops: { getattr(node: FileNode): object };
		stream_ops: object;
	}

	export interface FFmpegCore {
		exec(...args: string[]): number;
		ffprobe(...args: string[]): number;
		setLogger(log: (line: { type: string; message: string }) => void): void;
		setProgress(report: (state: { progress: number }) => void): void;
		FS: {
			mkdirTree(path: string): void;
			create(path: string): FileNode;
			ErrnoError: new (code: number) => Error;
		};
	}

	export default function createFFmpegCore(options: {
		/**
		 * The empty object returned tells the loader that the instance comes later, through
		 * `done`.
		 */
		instantiateWasm(
			imports: WebAssembly.Imports,
			done: (instance: WebAssembly.Instance) => void,
		): object;
	}): Promise<FFmpegCore>;
}
