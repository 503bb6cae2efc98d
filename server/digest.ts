import { createHash } from "node:crypto";

/** Tells a text again without keeping it. */
export const digest = (text: string): string =>
	createHash("sha256").update(text).digest("hex");

/**
 * Remembers who has had something, also after their account has ended. All the addresses
 * that one inbox has by itself are the same person's.
 */
export function digestOfAddress(email: string): string {
	const [name = "", domain = ""] = email.toLowerCase().split("@");
	const inbox = name.replace(/\+.*/, "");
	return /^(gmail|googlemail)\.com$/.test(domain)
		? digest(`${inbox.replaceAll(".", "")}@gmail.com`)
		: digest(`${inbox}@${domain}`);
}
