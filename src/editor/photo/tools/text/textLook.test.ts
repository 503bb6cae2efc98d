import { expect, test } from "vitest";
import { textLook } from "./textLook.ts";

const yellow = {
	id: 1,
	name: "Anton",
	fontName: "Anton",
	primaryColour: "&H0000FFFF",
	outlineColour: "&H00400000",
};

test("letters take their style's colours, and an effect's instead where it has some", () => {
	const plain = textLook(undefined);
	expect(plain.color).toBe("#ffffffff");
	// It has to be read on a bright sky, too.
	expect(plain.shadow?.blur).toBeGreaterThan(0);
	expect(textLook(yellow)).toEqual({
		color: "#ffff00ff",
		outline: { color: "#000040ff", width: 0.05 },
	});
	expect(
		textLook(yellow, "{\\bord5\\3c&HFF0000&\\shad3\\4c&H000000&\\blur4}"),
	).toEqual({
		color: "#ffff00ff",
		outline: { color: "#0000ffff", width: 0.05 },
		shadow: { color: "#000000ff", away: 0.03, blur: 0.04 },
	});
	expect(textLook(yellow, "{\\1a&HFF&\\bord2}").color).toBe("transparent");
});
