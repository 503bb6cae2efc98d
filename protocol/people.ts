export const longestName = 50;
export const longestLine = 200;

/** Templates that come with the app are signed with its name: nobody else's may look the same. */
export const isOwnName = (name: string): boolean =>
	name
		.normalize("NFKD")
		.replace(/[^\p{L}\p{N}]/gu, "")
		.toLowerCase() !== "klipora";

/** Photos of people are so large on each side, and hold so many bytes at most. */
export const photoSide = 200;
export const largestPhoto = 51_200;

/** What everybody may see of somebody who has an account. */
export interface Person {
	/** Empty as long as they have not said how they want to be called. */
	name: string;
	/** What they say of themselves. */
	line: string;
	/** The address of their photo; each photo has its own. */
	photo: string | null;
	/** As milliseconds since 1970. */
	joinedAt: number;
	/** Their templates that everybody sees, and who likes those. */
	templateCount: number;
	likeCount: number;
}
