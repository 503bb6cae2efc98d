/** Files arrive in parts of this size, the last one smaller. No S3 store takes less. */
export const partSize = 5 * 2 ** 20;

export const largestUpload = 4 * 2 ** 30;

/** So much the server keeps for one account, what its jobs need and make included. */
export const accountShare = { bytes: 10 * 2 ** 30, files: 5000 };

/** All guests of one network have as much as so many accounts: anybody can be many. */
export const guestsShares = 5;

/** The code of the refusal while the server's store lets no page of the app send anything. */
export const storeIsClosed = "store-closed";

/** What the server tells of a file. */
export interface StoredFile {
	path: string;
	size: number;
	/** What its sender called this content of it. */
	version: string;
	/** In milliseconds since 1970. */
	modified_at: number;
}
