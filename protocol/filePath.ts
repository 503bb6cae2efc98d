import { z } from "zod";

/** A file of the caller's, by a path that stays inside their folder. */
export const filePath = z
	.string()
	.max(500)
	.regex(/^(?!\/)(?!.*(^|\/)\.{0,2}(\/|$))[^\\\p{Cc}\p{Cs}]+$/u);
