/*
 * Checks in a real browser what is left of a photo after it went through a whole session: size,
 * colours, upright position and notes. Each test builds a picture on a canvas or takes a fixture,
 * makes a project of it, opens a `PhotoSession`, exports and then reads the written file back as
 * any other program would. Two of the tests also keep an edit and run twice, once exporting
 * straight away and once after waiting until the step is stored. Sessions are closed before the
 * saved file is read.
 */
import { beforeAll, expect, test } from "vitest";
import lyingPhoto from "../../../../engine/media/fixtures/lying.avif?url";
import { cameraNotes } from "../../../../engine/photo/file/cameraNotes.testing.ts";
import { cameraProfile } from "../../../../engine/photo/file/cameraProfile.testing.ts";
import { tellAbout } from "../../../../engine/photo/file/photoFile.ts";
import { adjustmentsOf } from "../../../../engine/render/adjustments.ts";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { tune } from "../tools/adjustments.tsx";
import { createPhotoProject } from "./createPhotoProject.testing.ts";
import { PhotoSession } from "./photoSession.ts";

beforeAll(loadLocalFiles);

/** Full red of new screens on the left, white on the right, lying on its side. */
async function phonePhoto(): Promise<File> {
	const canvas = new OffscreenCanvas(200, 100);
	const context = canvas.getContext("2d", { colorSpace: "display-p3" });
	if (!context) throw new Error("No canvas to draw on");
	context.fillStyle = "color(display-p3 1 0 0)";
	context.fillRect(0, 0, 100, 100);
	context.fillStyle = "#fff";
	context.fillRect(100, 0, 100, 100);
	const picture = await canvas.convertToBlob({ type: "image/jpeg" });
	const photo = await tellAbout(picture, { notes: cameraNotes() });
	return new File([photo], "IMG_1.JPG", { type: "image/jpeg" });
}

test.each([
	["from the photo itself", 0],
	["from a stored step", 1],
])(
	"%s, a saved photo keeps its size, colours and day, but not its place",
	async (_, isStored) => {
		const picked = await phonePhoto();
		// Without this the last check would also pass for a photo that never had a place in its
		// notes.
		expect(await picked.text()).toContain("THE PLACE");
		const session = await PhotoSession.open(await createPhotoProject(picked));
		expect(session.size.value).toEqual({ width: 100, height: 200 });
		// A tool has to be open first: the session ignores what is tried without one, and there
		// would be no step to keep.
		session.toolbox.toggle(tune);
		const values = adjustmentsOf({ sharpness: 1 }, 1) as never;
		session.tryLooks([{ kind: "adjust", values }]);
		session.toolbox.keep();
		if (isStored) await session.history.whenStored();
		const path = await session.exportPhoto();
		await session.close();

		const saved = await openLocalFile(path);
		const image = await createImageBitmap(saved);
		expect([image.width, image.height]).toEqual([100, 200]);
		// Read in the wide colour space, since a red cut down to sRGB would show here as about
		// 234, 51, 35 and fail all three limits.
		const context = new OffscreenCanvas(100, 200).getContext("2d", {
			colorSpace: "display-p3",
		});
		context?.drawImage(image, 0, 0);
		// The left half of the 200 by 100 picture is the upper half of the upright one, so row 20
		// of 200 is well inside the red.
		const [red, green, blue] = context?.getImageData(50, 20, 1, 1).data ?? [];
		expect(red).toBeGreaterThan(250);
		expect(green).toBeLessThan(6);
		expect(blue).toBeLessThan(6);

		const text = await saved.text();
		expect(text).toContain("2026:05:04 10:20:30");
		expect(text).not.toContain("THE PLACE");
	},
);

/** Full green of a large camera, whose numbers mean other colours than those of screens. */
async function cameraPhoto(): Promise<File> {
	const canvas = new OffscreenCanvas(1200, 900);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#0f0";
	context.fillRect(0, 0, 1200, 900);
	const picture = await canvas.convertToBlob({ type: "image/jpeg" });
	const photo = await tellAbout(picture, {
		profile: cameraProfile(),
		notes: cameraNotes(),
	});
	return new File([photo], "DSC_1.JPG", { type: "image/jpeg" });
}

test.each([
	["from the photo itself", 0],
	["from a stored step", 1],
])(
	"%s, a large camera's strongest colours are seen and saved",
	async (_, isStored) => {
		const session = await PhotoSession.open(
			await createPhotoProject(await cameraPhoto()),
		);
		// Draws without scaling, so the pixel comes from the picture's upper left corner; that is
		// enough, as the whole photo has one colour.
		const colorOf = (image: ImageBitmap, colorSpace: PredefinedColorSpace) => {
			const context = new OffscreenCanvas(9, 9).getContext("2d", {
				colorSpace,
			});
			context?.drawImage(image, 0, 0);
			return context?.getImageData(4, 4, 1, 1).data;
		};
		// Screens are told that its numbers are theirs.
		const seen = colorOf(await session.picture(), "srgb");
		session.toolbox.toggle(tune);
		const values = adjustmentsOf({ sharpness: 1 }, 1) as never;
		session.tryLooks([{ kind: "adjust", values }]);
		session.toolbox.keep();
		if (isStored) await session.history.whenStored();
		const path = await session.exportPhoto();
		await session.close();
		const saved = await createImageBitmap(await openLocalFile(path));
		expect([saved.width, saved.height]).toEqual([900, 1200]);
		// Both are held to the same limits although they are read in different colour spaces: the
		// shown picture as sRGB, the saved one as Display P3.
		for (const color of [seen, colorOf(saved, "display-p3")]) {
			// Common colours end at 117, 251, 76.
			expect(color?.[0]).toBeLessThan(12);
			// Green alone would not tell the two apart, as 251 passes as well; the limits for red
			// and blue do.
			expect(color?.[1]).toBeGreaterThan(244);
			expect(color?.[2]).toBeLessThan(56);
		}
	},
);

/** More of what nobody reads than cameras usually note, before the rest. */
async function withLongNotes(photo: Blob): Promise<Blob> {
	const note = new Uint8Array(65537).fill(32);
	// A JPEG segment starts with a two-byte marker and a two-byte length that counts itself but
	// not the marker: 65535 and 2 make the 65537 bytes of the array.
	note.set([0xff, 0xee, 0xff, 0xff]);
	const notes = Array.from({ length: 20 }, () => note);
	// The segments go right behind the two bytes that start every JPEG, which pushes the photo's
	// own notes back by 20 × 65537 bytes, more than a megabyte.
	return new Blob([photo.slice(0, 2), ...notes, photo.slice(2)]);
}

test.each<[string, () => Promise<Blob>]>([
	["as its format tells it", async () => (await fetch(lyingPhoto)).blob()],
	["behind long notes", async () => withLongNotes(await phonePhoto())],
])("a photo that lies on its side is saved upright: %s", async (_, photo) => {
	// Neither the name nor a type says what format this is, so only the content can tell.
	const picked = new File([await photo()], "photo");
	const session = await PhotoSession.open(await createPhotoProject(picked));
	const path = await session.exportPhoto();
	await session.close();
	const image = await createImageBitmap(await openLocalFile(path));
	expect(image.height).toBe(2 * image.width);
	const context = new OffscreenCanvas(1, 10).getContext("2d");
	// The whole picture is squeezed into ten rows: row 1 lies in the upper half and row 8 in the
	// lower. Blue tells them apart, being low in red and high in white.
	context?.drawImage(image, 0, 0, 1, 10);
	const blueAt = (y: number) => context?.getImageData(0, y, 1, 1).data[2];
	expect([blueAt(1), blueAt(8)]).toEqual([
		expect.toSatisfy((blue) => blue < 60),
		expect.toSatisfy((blue) => blue > 180),
	]);
});
