/** What a mailed link, or the code beside it, is for. */
export const linkModes = ["signIn", "verifyEmail", "resetPassword"] as const;

export type LinkMode = (typeof linkModes)[number];

/**
 * Where the app's requests carry a secret of its browser. Links and codes only work for
 * the one that had them mailed, and no other page can send this.
 */
export const browserHeader = "x-browser-secret";

/** How many digits the code has that may be typed in place of opening the link. */
export const codeLength = 8;

/** What the server says of a link or a code. */
export interface MailedLink {
	mode: LinkMode;
	/** The address of the account that it is about. */
	email: string;
	/** What redeems it, for the browser that had it mailed. */
	token?: string;
	/** For any other: what the user can type there. */
	code?: string;
}
