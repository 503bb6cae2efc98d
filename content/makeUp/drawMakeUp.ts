/*
 * Makes the sample tiles for the make-up catalog: it finds one face in a photo, puts every item on
 * it and cuts out the part that the item's section is about. It needs a browser, since it fetches
 * the photo and the models and draws on a canvas.
 */
import { findFaces } from "../../engine/models/faces/findFaces.ts";
import { Models } from "../../engine/models/models.ts";
import { makeUp } from "../../engine/photo/retouch/face/makeUp/makeUp.ts";
import { makeUpItems } from "./looks.ts";

/** What a tile shows of the face: its middle and its side, in heights of the face. */
const views = {
	whole: { at: [10, 152], side: 1.25 },
	lips: { at: [13, 14], side: 0.55 },
	eye: { at: [159, 105], side: 0.42 },
} as const;

/**
 * Sections that are missing here, such as `sets` or `blush`, show the whole face.
 */
const viewOf: Partial<Record<string, keyof typeof views>> = {
	lips: "lips",
	...{ eyeShadow: "eye", eyeliner: "eye", eyelashes: "eye", eyebrows: "eye" },
};

/** Draws each make-up on the face of a picture, as WebP files in base64 by their names. */
export async function drawMakeUp(
	address: string,
	size: number,
): Promise<Record<string, string>> {
	const photo = await createImageBitmap(await (await fetch(address)).blob());
	const models = new Models({
		async openModelFile(path) {
			const file = await (await fetch(`/${path}`)).blob();
			return new File([file], path);
		},
		threads: async () => 1,
		goesOn: async () => {},
	});
	const [face] = await findFaces(photo, models);
	if (!face) throw new Error("There is no face in the picture.");
	const canvas = new OffscreenCanvas(size, size);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	const drawn: Record<string, string> = {};
	for (const [section, items] of Object.entries(makeUpItems))
		for (const [id, { looks }] of Object.entries(items)) {
			const worn = looks.map((look) => ({ look, value: 75 }));
			const result = await makeUp(
				photo,
				{ mesh: face.points, looks: worn },
				() => Promise.reject(new Error("Make-up needs no files")),
				false,
			);
			const { at, side } = views[viewOf[section] ?? "whole"];
			// `at` names two points of the face's mesh; the tile's middle lies halfway between
			// them.
			const [one, two] = at.map((index) => face.points[index]);
			const x = ((one?.x ?? 0) + (two?.x ?? 0)) / 2;
			const y = ((one?.y ?? 0) + (two?.y ?? 0)) / 2;
			// Points and box are fractions of the photo, so they become pixels here. A face of 0.5
			// in a photo 1000 pixels high gives the lips a square of 275.
			const length = face.box.height * photo.height * side;
			context.drawImage(
				result,
				x * photo.width - length / 2,
				y * photo.height - length / 2,
				...([length, length, 0, 0, size, size] as const),
			);
			const blob = await canvas.convertToBlob({
				type: "image/webp",
				quality: 0.8,
			});
			const bytes = Array.from(new Uint8Array(await blob.arrayBuffer()));
			// Names from all sections share this record, so an id used in two sections would keep
			// only its last tile.
			drawn[id] = btoa(bytes.map((byte) => String.fromCharCode(byte)).join(""));
		}
	return drawn;
}
