import { expect, test } from "vitest";
import { cameraNotes } from "./cameraNotes.testing.ts";
import { cameraPreview } from "./cameraPreview.ts";
import { tellAbout } from "./photoFile.ts";

async function drawn(width: number, height: number): Promise<Blob> {
	const canvas = new OffscreenCanvas(width, height);
	canvas.getContext("2d")?.fillRect(0, 0, width, height);
	return canvas.convertToBlob({ type: "image/jpeg" });
}

test("the small picture of a phone's photo is found, and stands upright", async () => {
	const small = new Uint8Array(await (await drawn(16, 12)).arrayBuffer());
	const notes = cameraNotes();
	const withSmall = new Uint8Array(notes.length + 30 + small.length);
	withSmall.set(notes);
	withSmall.set(small, notes.length + 30);
	const view = new DataView(withSmall.buffer);
	// What is told about it lies behind everything else: where it begins, and its length.
	view.setUint32(46, notes.length);
	view.setUint16(notes.length, 2);
	for (const [i, value] of [notes.length + 30, small.length].entries()) {
		const field = notes.length + 2 + 12 * i;
		view.setUint32(field, ((0x201 + i) << 16) | 4);
		view.setUint32(field + 4, 1);
		view.setUint32(field + 8, value);
	}
	const photo = await tellAbout(await drawn(400, 300), { notes: withSmall });
	const found = (await cameraPreview(photo)) as Blob;
	const { width, height } = await createImageBitmap(found);
	expect([width, height]).toEqual([12, 16]);

	const bare = await tellAbout(await drawn(400, 300), { notes });
	expect(await cameraPreview(bare)).toBeUndefined();
});
