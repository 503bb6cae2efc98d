import { createHash } from "node:crypto";
import { readdirSync } from "node:fs";
import { join, relative, sep } from "node:path";
import { root } from "./install.mjs";

/** The folder whose files the app ships under their own paths. */
export const shipped = join(root, "content", "shipped");

export function listShipped() {
	return readdirSync(shipped, { recursive: true, withFileTypes: true })
		.filter((entry) => entry.isFile())
		.map((entry) => relative(shipped, join(entry.parentPath, entry.name)))
		.map((path) => path.split(sep).join("/"))
		.sort();
}

/** Tells the versions of a file apart. */
export function versionOf(content) {
	return createHash("sha256").update(content).digest("hex").slice(0, 10);
}
