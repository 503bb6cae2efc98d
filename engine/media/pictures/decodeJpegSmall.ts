import type { Size } from "../../render/placement.ts";
import { readableCanvas } from "../readableCanvas.ts";
import { headOf, partsOf } from "./fileParts.ts";

interface SmallPicture {
	image: ImageBitmap;
	/** The size that the photo really has, upright. */
	size: Size;
}

/**
 * A JPEG for where it is seen smaller; `scaleOf` gets its size and tells how much smaller. The
 * browser then reads no more detail than that: it takes a third of the time, and never needs
 * memory for the whole photo. Undefined where this is no help, and for all other files.
 */
export async function decodeJpegSmall(
	file: Blob,
	scaleOf: (size: Size) => number,
): Promise<SmallPicture | undefined> {
	// Older browsers can't tell how a photo was held, and would show it lying on its side.
	const canTurn = "rotation" in (globalThis.VideoFrame?.prototype ?? {});
	if (!canTurn || typeof ImageDecoder === "undefined") return undefined;
	const stored = await storedSize(file);
	if (!stored) return undefined;
	const turned = { width: stored.height, height: stored.width };
	// It can be read at any eighth of its size.
	const eighths = Math.ceil(8 * Math.max(scaleOf(stored), scaleOf(turned)));
	if (eighths >= 8) return undefined;
	const decoder = new ImageDecoder({
		data: file.stream(),
		type: "image/jpeg",
		desiredWidth: Math.ceil((stored.width * eighths) / 8),
		desiredHeight: Math.ceil((stored.height * eighths) / 8),
	});
	try {
		const { image: frame } = await decoder.decode();
		const size = (frame.rotation ?? 0) % 180 ? turned : stored;
		return { image: upright(frame, size, scaleOf(size)), size };
	} catch {
		// Whoever reads all of it can say what is wrong with it.
		return undefined;
	} finally {
		decoder.close();
	}
}

/** Photos are turned when they are drawn: parts that are taken out before come from wrong places. */
function upright(frame: VideoFrame, size: Size, scale: number): ImageBitmap {
	const width = Math.max(1, Math.round(size.width * scale));
	const height = Math.max(1, Math.round(size.height * scale));
	const { canvas, context } = readableCanvas({ width, height });
	context.drawImage(frame, 0, 0, width, height);
	// Canvases draw late.
	context.getImageData(0, 0, 1, 1);
	frame.close();
	return canvas.transferToImageBitmap();
}

/** As its pixels lie in the file. */
async function storedSize(file: Blob): Promise<Size | undefined> {
	const head = await headOf(file);
	if (head[0] !== 0xff) return undefined;
	const frame = partsOf(head).find(({ name }) => /^c[0-2]$/.test(name));
	if (!frame || frame.content.length < 5) return undefined;
	const { buffer, byteOffset } = frame.content;
	const view = new DataView(buffer, byteOffset);
	return { width: view.getUint16(3), height: view.getUint16(1) };
}
