import type { FoundFace } from "../../../engine/models/faces/findFaces.ts";
import { readUpright } from "../../../engine/photo/file/readPhoto.ts";
import { FaceFrame } from "../../../engine/photo/retouch/face/mesh/faceFrame.ts";
import type { Size } from "../../../engine/render/placement.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { scaledPicture } from "../../media/scaledPicture.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { chooseFace } from "./chooseFace.tsx";
import { squareAround } from "./squareAround.ts";

/** In pixels: of a smaller face nobody would know whose it is. */
const leastWidth = 50;
/** Models see no more of a face. */
const mostSent = 1024;

export const isTooSmall = ({ points }: FoundFace, photo: Size) =>
	new FaceFrame(points, photo).width < leastWidth;

interface PhotoOfPeople {
	photo: ImageBitmap;
	faces: readonly FoundFace[];
}

/** Looks for the faces in a photo that somebody has picked. */
export async function lookForFaces(
	file: File,
	onProgress: (share: number) => void,
): Promise<PhotoOfPeople> {
	const photo = await readUpright(file);
	const copy = await createImageBitmap(photo);
	return { photo, faces: await modelEngine.calls.findFaces(copy, onProgress) };
}

/**
 * The face in a photo, or the one that the user means: nobody else beside it is to be seen, or
 * sent. The photo is used up.
 */
export async function portraitIn({
	photo,
	faces,
}: PhotoOfPeople): Promise<File | undefined> {
	try {
		if (!faces.length) throw unfit(appStrings.noFaceFound);
		const face = await chooseFace(photo, faces);
		if (!face) return undefined;
		if (isTooSmall(face, photo)) throw unfit(appStrings.faceTooSmall);
		const { x, y, width, height } = squareAround(face, photo);
		const part = await createImageBitmap(
			photo,
			Math.round(x * photo.width),
			Math.round(y * photo.height),
			Math.round(width * photo.width),
			Math.round(height * photo.height),
		);
		const type = "image/jpeg";
		const picture = await scaledPicture(part, mostSent, type);
		return new File([picture], "face.jpeg", { type });
	} finally {
		photo.close();
	}
}

const unfit = (reason: string) =>
	new UserMessageError(`${reason}\n${appStrings.tryAnotherPhoto}`);
