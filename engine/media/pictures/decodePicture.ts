import { decodeTiff } from "./decodeTiff.ts";
import { imageTypeOf } from "./imageType.ts";

/** What a JPEG ends with. */
const jpegEnd = Uint8Array.of(0xff, 0xd9);

/**
 * A photo, upright. Phones store many as HEIC, which most browsers can't read: then a
 * program of its own does, fetched when it is first needed.
 */
export async function decodePicture(
	file: Blob,
	options: ImageBitmapOptions = {},
): Promise<ImageBitmap> {
	const start = new Uint8Array(await file.slice(0, 16).arrayBuffer());
	const type = imageTypeOf(start);
	try {
		// Safari takes a file for what it is called.
		const picture = file.slice(0, file.size, type);
		return await createImageBitmap(picture, options);
	} catch (error) {
		// It was cut short on its way here. What has arrived is shown, as galleries do.
		if (type === "image/jpeg")
			return createImageBitmap(new Blob([file, jpegEnd]), options);
		if (type === "image/tiff")
			return createImageBitmap(await decodeTiff(file), options);
		if (type !== "image/heic") throw error;
		return createImageBitmap(await decodeHeic(file), options);
	}
}

/**
 * A HEIC photo as a JPEG, where the browser can't read it itself: that takes seconds each time.
 * Nothing for any other photo.
 */
export async function quickCopy(file: Blob): Promise<Blob | undefined> {
	const start = new Uint8Array(await file.slice(0, 16).arrayBuffer());
	if (imageTypeOf(start) !== "image/heic") return undefined;
	const typed = file.slice(0, file.size, "image/heic");
	const own = await createImageBitmap(typed).catch(() => undefined);
	own?.close();
	if (own) return undefined;
	const pixels = await decodeHeic(file);
	const canvas = new OffscreenCanvas(pixels.width, pixels.height);
	canvas.getContext("2d")?.putImageData(pixels, 0, 0);
	return canvas.convertToBlob({ type: "image/jpeg", quality: 0.95 });
}

async function decodeHeic(file: Blob): Promise<ImageData> {
	const { default: startLibheif } = await import(
		"libheif-js/libheif-wasm/libheif-bundle.mjs"
	);
	const libheif = await startLibheif();
	const decoder = new libheif.HeifDecoder();
	// Beside the photo itself there may be others, such as a map of its depth.
	const photos = decoder.decode(new Uint8Array(await file.arrayBuffer()));
	const photo = photos.find((each) => each.is_primary()) ?? photos[0];
	if (!photo) throw new Error("There is no photo in this HEIC file.");
	try {
		const pixels = new ImageData(photo.get_width(), photo.get_height());
		await new Promise<void>((done, fail) =>
			photo.display(pixels, (shown) =>
				shown ? done() : fail(new Error("This HEIC photo is damaged.")),
			),
		);
		return pixels;
	} finally {
		photo.free();
	}
}
