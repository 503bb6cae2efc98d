import { decodePicture } from "../../media/pictures/decodePicture.ts";
import { paperOf, pictureOn } from "../paper.ts";
import { mayBeTurned } from "./cameraNotes.ts";
import { takeProfile } from "./colorProfile.ts";

/**
 * Browsers turn a photo as its camera was held only when it is drawn: parts that are taken out
 * of it before come from the wrong places.
 */
export async function readUpright(photo: Blob): Promise<ImageBitmap> {
	const image = await decodePicture(photo);
	if (!(await mayBeTurned(photo))) return image;
	const paper = paperOf(image.width, image.height);
	paper.drawImage(image, 0, 0);
	image.close();
	return pictureOn(paper);
}

/**
 * A photo that is to lie in another one, whose colours may go further than common ones. `read`
 * may give it smaller.
 */
export async function readBeside(
	photo: Blob,
	isWide: boolean,
	read = readUpright,
): Promise<ImageBitmap> {
	if (!isWide) return read(photo);
	const { plain, profile } = await takeProfile(photo);
	const image = await read(plain);
	if (profile) return image;
	const { width, height } = image;
	const colorSpace = "display-p3";
	const context = new OffscreenCanvas(width, height).getContext("2d", {
		colorSpace,
	});
	if (!context) return image;
	context.drawImage(image, 0, 0);
	image.close();
	// The same colours in the other photo's numbers, which nobody translates again.
	const { data } = context.getImageData(0, 0, width, height, { colorSpace });
	return createImageBitmap(new ImageData(data, width, height));
}
