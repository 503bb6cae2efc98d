/*
 * Keeps a PNG, a HEIC photo and a piece of text beside the same open photo. The pictures must come
 * back with a path and their size, and the text must be refused.
 */
import { expect, test } from "vitest";
import heicPhoto from "../../../../engine/media/fixtures/green.heic?url";
import {
	loadLocalFiles,
	localBase,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { createPhotoProject } from "../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../session/photoSession.ts";
import { keepOtherPhoto } from "./keepOtherPhoto.ts";

test("only what can be read comes beside a photo", async () => {
	await loadLocalFiles();
	const canvas = new OffscreenCanvas(8, 8);
	// Some browsers won't make a blob of an OffscreenCanvas that never had a context.
	canvas.getContext("2d");
	const photo = new File([await canvas.convertToBlob()], "photo.png");
	const session = await PhotoSession.open(await createPhotoProject(photo));
	const { path, size } = await keepOtherPhoto(session, photo, "beside");
	// The returned path begins with localBase, which openLocalFile does without.
	const kept = await openLocalFile(path.slice(localBase.length));
	expect(kept.size).toBe(photo.size);
	expect(size).toEqual({ width: 8, height: 8 });
	// Read once and for all: it would take seconds for each drawing and save.
	const heic = await (await fetch(heicPhoto)).blob();
	const quick = await keepOtherPhoto(session, heic, "heic");
	const copy = await openLocalFile(quick.path.slice(localBase.length));
	const start = new Uint8Array(await copy.slice(0, 2).arrayBuffer());
	// A JPEG starts with these two bytes, so the copy was converted and not stored as the HEIC
	// that came in.
	expect([...start]).toEqual([0xff, 0xd8]);
	const picture = await createImageBitmap(copy);
	const { width, height } = picture;
	expect(quick.size).toEqual({ width, height });
	const letter = new Blob(["Dear Ann,"]);
	await expect(keepOtherPhoto(session, letter, "letter")).rejects.toThrow(
		"can't be opened here",
	);
	await session.close();
});
