import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import { readUpright } from "../../../../../engine/photo/file/readPhoto.ts";
import { FaceFrame } from "../../../../../engine/photo/retouch/face/faceFrame.ts";
import type { Size } from "../../../../../engine/render/placement.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { pickPhoto } from "../../../../media/gallery/pickPhoto.ts";
import { scaledPicture } from "../../../../media/scaledPicture.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { chooseFace } from "../../../faces/chooseFace.tsx";
import { squareAround } from "../../../faces/squareAround.ts";
import { FacePicker } from "../../faces/FacePicker.tsx";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import type { PhotoSession, PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import styles from "./faceSwap.module.css";
import { faceMask } from "./personMasks.ts";

const route = "/image/faceSwap";

/** Gives somebody the face of another photo. */
export const faceSwap: PhotoTool = {
	name: "faceSwap",
	icon: "faceSwap",
	remoteFlag: "face_swap",
	route,
	Panel: () => <FacePicker>{([face]) => <SwapPanel face={face} />}</FacePicker>,
};

/** In pixels: of a smaller face nobody would know whose it is. */
const leastWidth = 50;
/** Models see no more of a face. */
const mostSent = 1024;

const isTooSmall = ({ points }: FoundFace, photo: Size) =>
	new FaceFrame(points, photo).width < leastWidth;

function SwapPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	const isWorking = useValue(session.toolbox.isWorking);
	const choose = async () => {
		if (!face) return;
		if (isTooSmall(face, session.size.value))
			throw new UserMessageError(appStrings.faceTooSmall);
		const photo = await pickPhoto();
		const other = photo && (await faceOf(session, photo));
		if (!other) return;
		const edit = await askForPhoto(session, {
			feature: "faceSwap",
			route,
			options: {},
			files: { face: other },
			repaint: { mask: faceMask(session, face) },
		});
		if (edit) session.tryEdit(edit);
	};
	return (
		<div className={styles.panel}>
			<p>{appStrings.faceSwapHint}</p>
			<Button
				disabled={isWorking}
				onClick={() => choose().catch(handleProcessUiError)}
			>
				{appStrings.choosePhoto}
			</Button>
		</div>
	);
}

/** The face in a photo, or the one that the user means: nobody else beside it is sent. */
async function faceOf(
	session: PhotoSession,
	file: File,
): Promise<File | undefined> {
	const found = await session.work(
		appStrings.lookingForFaces,
		async ({ onProgress }) => {
			const photo = await readUpright(file);
			const copy = await createImageBitmap(photo);
			const faces = await modelEngine.calls.findFaces(copy, onProgress);
			return { photo, faces };
		},
	);
	if (!found) return undefined;
	const { photo, faces } = found;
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
