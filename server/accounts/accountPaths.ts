/** All that the app asks of the accounts. What else their library offers is closed. */
const paths = new Set([
	...["get-session", "sign-out", "delete-user", "error"],
	...["sign-in/anonymous", "sign-in/magic-link", "sign-in/email"],
	...["sign-in/social", "callback/google", "callback/facebook"],
	...["sign-up/email", "verify-email", "send-verification-email"],
	...["request-password-reset", "reset-password"],
	...["magic-link/verify", "mailed-link"],
]);

/** No address, name or password needs more, and some of it is stored. */
const longestBody = 4000;

/** What to answer instead, as a status; nothing for what the app may have sent. */
export function refusalOf(
	path: string,
	type: string | undefined,
	body: string,
): number | undefined {
	const [name = "", query = ""] = path.split("?");
	if (!paths.has(name)) return 404;
	// No database takes such a letter.
	if (query.includes("%00")) return 403;
	if (body.length > longestBody) return 413;
	if (body && type !== "application/json") return 415;
	return undefined;
}
