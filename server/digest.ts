import { createHash } from "node:crypto";

/** Tells a text again without keeping it. */
export const digest = (text: string): string =>
	createHash("sha256").update(text).digest("hex");

/** Remembers who has had something, also after their account has ended. */
export const digestOfAddress = (email: string): string =>
	digest(email.toLowerCase());
