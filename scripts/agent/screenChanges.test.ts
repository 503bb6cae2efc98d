import { expect, test } from "vitest";
import { screenChanges } from "./screenChanges.ts";

const button = (name: string, mark: string, state = "") =>
	`    - button "${name}"${state} [ref=${mark}] [cursor=pointer]`;
const screen = (...lines: string[]) =>
	["- generic [ref=e1]:", ...lines, "    - text: / 00:08"].join("\n");

test("an agent hears what is new and what is gone, and nothing of what has stayed", () => {
	const undo = button("Undo", "e2", " [disabled]");
	const whole = screen(undo, button("Video, 00:08", "e3"));
	expect(screenChanges(whole, whole)).toEqual([]);
	const cut = screen(
		button("Undo", "e2"),
		button("Video, 00:02", "e4"),
		`${button("Video, 00:06", "e5", " [pressed]")}:`,
		"      - generic [ref=e6]: 00:06",
	);
	expect(screenChanges(whole, cut)).toEqual([
		"New on the screen:",
		'- button "Undo" [ref=e2]',
		'- button "Video, 00:02" [ref=e4]',
		'- button "Video, 00:06" [pressed] [ref=e5]',
		'Gone: button "Video, 00:08"',
	]);
	const many = Array.from({ length: 50 }, (_, at) => button("More", `f${at}`));
	expect(screenChanges(whole, many.join("\n")).at(-2)).toBe(
		"… and 10 more: find_controls tells all.",
	);
});
