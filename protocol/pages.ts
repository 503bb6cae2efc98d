/** What the operator tells people in pages of their own. */
export const pageNames = [
	"help",
	"terms-of-use",
	"privacy-policy",
	"refund-policy",
] as const;

export type PageName = (typeof pageNames)[number];

export const pagesPath = "/api/pages/";
