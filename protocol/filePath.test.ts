import { expect, test } from "vitest";
import { filePath, isPlainPath } from "./filePath.ts";

test("no character there is makes a path lead elsewhere", () => {
	const leading: string[] = [];
	for (let code = 0; code <= 0x10ffff; code++) {
		const character = String.fromCodePoint(code);
		for (const path of [
			`a${character}/../../x`,
			`..${character}/x`,
			`a/${character}/x`,
		]) {
			if (!isPlainPath(path)) continue;
			// A letter by itself is a name like any other.
			const isName = /^[\p{L}\p{M}\p{N}\p{P}\p{S}]$/u.test(character);
			if (path !== `a/${character}/x` || !isName)
				leading.push(`${code.toString(16)}: ${path}`);
		}
	}
	expect(leading).toEqual([]);
});

test.each([
	[true, "remote/film.mp4"],
	[true, "remote/Été (1) & more, 映画.final.mp4"],
	[false, ""],
	[false, "/a"],
	[false, "a/"],
	[false, "a//b"],
	[false, "."],
	[false, "a/./b"],
	[false, "a/.../b"],
	[false, "a/.hidden"],
	[false, "a. /b"],
	[false, "a./b"],
	[false, " a"],
	[false, "a\\..\\b"],
	[false, "a%2f..%2fb"],
	[false, "a%252fb"],
	[false, "C:/a"],
	[false, "a\n"],
	[false, "a\ud800"],
	[false, "a".repeat(201)],
	[false, "映".repeat(100)],
])("%s for %j", (expected, path) => {
	expect(filePath.safeParse(path).success).toBe(expected);
});
