/** What the server sends to a phone whose app may be closed. */
export interface PushedNotice {
	text: string;
	/** The app's address for what it tells of; a later notice of the same takes its place. */
	opens: string;
}

/** The parameter of that address, which says what to open. */
export const noticeParameter = "notice";

export type NoticeSubject = "job" | "template" | "friends";

/** What it tells of, mostly one of many, by its id. */
export type NoticeTarget = NoticeSubject | `${NoticeSubject}.${string}`;
