import { createHash } from "node:crypto";

/** Tells a text again without keeping it. */
export const digest = (text: string): string =>
	createHash("sha256").update(text).digest("hex");
