/**
 * How the engine reaches the app's files. Whoever starts the engine answers its
 * requests; a path it hands over is always a local absolute path.
 */
export interface EngineFiles {
	/** The file's content; bytes are read from it only when they are needed. */
	open(path: string): Promise<File>;
	/** Names the file's bytes, which copies share; undefined for files that have none. */
	contentOf?(path: string): Promise<string | undefined>;
	/** A new, empty file that takes `path`'s place only once it is committed. */
	create(path: string): Promise<StagedFile>;
}

export interface StagedFile {
	/** Where the engine's worker writes it: its path among the site's private files. */
	place: string;
	commit(): Promise<void>;
	discard(): Promise<void>;
}
