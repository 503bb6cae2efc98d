/*
 * Checks in a real browser that Thai lines break between words once `keepWordsWhole` has marked
 * the text, since the result depends on the browser's own line breaking.
 */
import { afterEach, expect, it } from "vitest";
import { setAppLocale } from "./appLocale.ts";
import { keepWordsWhole } from "./wholeWords.ts";

afterEach(() => setAppLocale("en"));

/** The lines of a text that has as little room as it can do with. */
function linesOf(text: string): string[] {
	const box = document.createElement("p");
	// Without any width, the text breaks wherever the browser allows it.
	box.style.width = "0";
	box.textContent = text;
	document.body.append(box);
	const range = document.createRange();
	const lines: string[] = [];
	let top = Number.NEGATIVE_INFINITY;
	for (let at = 0; at < text.length; at++) {
		range.setStart(box.firstChild as Text, at);
		range.setEnd(box.firstChild as Text, at + 1);
		const place = range.getBoundingClientRect();
		// A character more than 5 pixels below the lowest one so far opens a line; minus infinity
		// makes the first one do so.
		if (place.top > top + 5) lines.push("");
		top = Math.max(top, place.top);
		lines.push(`${lines.pop()}${text[at]}`);
	}
	box.remove();
	return lines.map((line) => line.replace(/[\u200b\u2060]/g, ""));
}

it.each([
	["ยกเลิกแพ็กเกจ", "ยกเลิก แพ็กเกจ"],
	["ปิดแท็บนี้", "ปิด แท็บ นี้"],
	["“โปรเจกต์”", "“โปรเจกต์”"],
	["ลบโปรเจกต์สติกเกอร์", "ลบ โปรเจกต์ สติกเกอร์"],
])("lines of %s end between its words", async (text, lines) => {
	await setAppLocale("th");
	expect(linesOf(keepWordsWhole(text)).join(" ")).toBe(lines);
});
