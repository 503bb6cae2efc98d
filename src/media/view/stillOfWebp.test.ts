import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { stillOfWebp } from "./stillOfWebp.ts";

const previews = "content/shipped/packages/gui_editor_video/assets";
const read = (name: string) =>
	new Uint8Array(readFileSync(`${previews}/${name}`)).buffer;

test("a moving picture gives one of its pictures, whole", async () => {
	const moving = read("text_styles/previews/caption.webp");
	const still = stillOfWebp(moving);
	const bytes = Buffer.from((await still?.arrayBuffer()) ?? new ArrayBuffer(0));
	expect(bytes.toString("latin1", 0, 4)).toBe("RIFF");
	expect(bytes.readUInt32LE(4)).toBe(bytes.length - 8);
	expect(bytes.toString("latin1", 8, 15)).toBe("WEBPVP8");
	expect(bytes.readUInt32LE(16) + 20).toBeLessThanOrEqual(bytes.length);
	expect(bytes.length).toBeLessThan(moving.byteLength / 5);
	// That one does not move.
	expect(stillOfWebp(new Uint8Array(bytes).buffer)).toBeUndefined();
});
