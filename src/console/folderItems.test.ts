/*
 * Checks how folderItems turns paths into a folder's sorted rows.
 */
import { expect, test } from "vitest";
import { folderItems } from "./folderItems.ts";

test("a folder shows what lies right in it, folders first and numbers in their order", () => {
	// Both paths under "z/" must merge into one folder, and 2 must come before 10, which plain
	// text order would swap.
	const paths = ["10.txt", "2.txt", "b", "A", "z/deep/x", "z/y"];
	const items = folderItems(
		"p/",
		paths.map((path) => `p/${path}`),
	);
	expect(items.map(({ path }) => path)).toEqual([
		...["p/z/", "p/2.txt", "p/10.txt", "p/A", "p/b"],
	]);
	expect(folderItems("", ["a/b"])).toEqual([
		{ name: "a", path: "a/", isFolder: true },
	]);
});
