/*
 * Checks that hairMask reaches hair far longer than the head. A portrait is redrawn with its hair
 * stretched downwards, opened as a photo project, and the mask for its first face is sampled at
 * four points.
 */
import "../../../../../test/twoCores.ts";
import { expect, test } from "vitest";
import portrait from "../../../../../engine/models/fixtures/astronaut.jpg?url";
import { loadLocalFiles } from "../../../../platform/files/localFiles.ts";
import { facesOf } from "../../faces/facesOf.ts";
import { createPhotoProject } from "../../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../../session/photoSession.ts";
import { hairMask } from "./personMasks.ts";

const side = 512;
/** Somebody with hair down to the hips. */
async function withLongHair(): Promise<File> {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const canvas = new OffscreenCanvas(side, side);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0, side, side);
	// Her own hair, drawn long, falls behind her face and before her shoulders.
	context.drawImage(canvas, 190, 35, 80, 30, 150, 60, 150, 410);
	// Covers x 184 to 268 and y 63 to 187, so drawing the photo again within it brings the face
	// back over the stretched hair.
	context.ellipse(226, 125, 42, 62, 0, 0, 2 * Math.PI);
	context.clip();
	context.drawImage(photo, 0, 0, side, side);
	return new File([await canvas.convertToBlob()], "photo.png");
}

test("new hair may take the place of all that somebody has, however long", async () => {
	await loadLocalFiles();
	const folder = await createPhotoProject(await withLongHair());
	const session = await PhotoSession.open(folder);
	const [face] = await facesOf(session);
	const mask = await hairMask(session, face as NonNullable<typeof face>, {
		onProgress: () => {},
		signal: new AbortController().signal,
	});
	await session.close();
	const context = mask.getContext("2d");
	const isCovered = (x: number, y: number) => {
		// Points are given on the 512 square and scaled, since the mask has a size of its own.
		const [column, row] = [(x / side) * mask.width, (y / side) * mask.height];
		// Covered means more than half opaque; without a context the alpha counts as 0.
		return (context?.getImageData(column, row, 1, 1).data[3] ?? 0) > 127;
	};
	// The stretched strip ends at 60 + 410 = 470, so y 440 still lies on hair.
	expect({
		crown: isCovered(220, 25),
		"ends of the hair": isCovered(226, 440),
		nose: isCovered(225, 125),
		flag: isCovered(20, 200),
	}).toEqual({
		crown: true,
		"ends of the hair": true,
		nose: false,
		flag: false,
	});
});
