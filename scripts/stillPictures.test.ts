import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { stillOfWebp } from "./stillPictures.mjs";

const previews = "content/shipped/packages/gui_editor_video/assets";

test("a moving picture gives one of its pictures, whole", () => {
	const moving = readFileSync(`${previews}/text_styles/previews/caption.webp`);
	const still = stillOfWebp(moving) ?? Buffer.alloc(0);
	expect(still.toString("latin1", 0, 4)).toBe("RIFF");
	expect(still.readUInt32LE(4)).toBe(still.length - 8);
	expect(still.toString("latin1", 8, 15)).toBe("WEBPVP8");
	expect(still.readUInt32LE(16) + 20).toBeLessThanOrEqual(still.length);
	expect(still.length).toBeLessThan(moving.length / 5);
	// That one does not move.
	expect(stillOfWebp(still)).toBeUndefined();
});
