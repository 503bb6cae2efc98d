/** How long an address works where one file can be read. */
export const addressLifeSec = 2 * 3600;
/** And one where a part can be put: so long the room for it is held. Phones ask for new ones. */
export const uploadLifeSec = 1800;

/** Contents by a key such as "jobs/4/result", each written once. A key that leads elsewhere is refused. */
export interface FileStore {
	/** Where anybody can read this one file for two hours. */
	addressOf(key: string): Promise<string>;
	/**
	 * Where the parts that have not arrived yet can be put for half an hour, by their number. Of a new key nothing
	 * can be there: the store need not be asked.
	 */
	missingParts(
		key: string,
		size: number,
		isNew?: boolean,
	): Promise<Record<number, string>>;
	/** How much has come of a file that is not whole. */
	arrivedBytes(key: string): Promise<number>;
	/** Makes one file of the parts; false when some are missing. */
	joinParts(key: string, size: number): Promise<boolean>;
	/** The file's beginning, up to so many bytes. */
	read(key: string, mostBytes: number): Promise<Buffer>;
	/** The path of the file for programs, put into the folder unless it is at hand. */
	openIn(folder: string, key: string): Promise<string>;
	/** Takes a file that a program has written. */
	keep(path: string, key: string): Promise<void>;
	/** Also what has arrived of it; nothing more can arrive then. */
	delete(key: string): Promise<void>;
	/** Fails with what is wrong when it can't be used now. */
	check(): Promise<void>;
	/** Fails when pages at this address can't send files there, nor fetch them. */
	checkPages?(address: string): Promise<void>;
}
