/*
 * Puts a face from a picked photo onto a face of the open one. `useFitFace` checks whether the
 * face in this photo can be replaced at all. The button leads through picking a file, finding its
 * faces, choosing one and comparing the two, and ends in a `faceSwap` retouch that the session
 * tries. Both checks speak in terms of `SwapProblem`, which one table turns into texts.
 */
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { FaceMesh } from "../../../../../engine/photo/retouch/face/faceFrame.ts";
import {
	placeProblem,
	type SwapProblem,
	swapProblem,
} from "../../../../../engine/photo/retouch/swap/swapProblem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { pickMedia } from "../../../../media/gallery/pickMedia.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import { openLocalFile } from "../../../../platform/files/localFiles.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { chooseFace } from "../../../faces/chooseFace.tsx";
import { FacePicker } from "../../faces/FacePicker.tsx";
import type { PhotoSession, PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { keepOtherPhoto } from "../keepOtherPhoto.ts";
import styles from "./faceSwap.module.css";
import { useFitFace } from "./useFitFace.ts";

/** Gives somebody the face of another photo. */
export const faceSwap: PhotoTool = {
	name: "faceSwap",
	icon: "faceSwap",
	remoteFlag: "face_swap",
	Panel: () => <FacePicker>{([face]) => <SwapPanel face={face} />}</FacePicker>,
};

/**
 * The type check asks for an entry for each `SwapProblem`, so a new one does not compile until it
 * has a text here.
 */
const problems = {
	turned: "faceTurnedAway",
	apart: "facesLookApart",
	small: "faceTooSmall",
	glasses: "wearsGlassesAlready",
	covered: "faceCovered",
	light: "photosLitDifferently",
} as const satisfies Record<SwapProblem, keyof typeof appStrings>;

/**
 * Stands outside the component to stay the same function from render to render; `useFitFace` looks
 * again whenever it gets another one.
 */
const whyItStays = (photo: ImageBitmap, mesh: FaceMesh) => {
	const problem = placeProblem(photo, mesh);
	return problem && appStrings[problems[problem]];
};

function SwapPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	useFitFace(face, whyItStays);
	const choose = async () => {
		const [photo] = await pickMedia("image/*");
		// Without a picked file or a face, nothing happens.
		if (photo && face) await takeFace(session, face, photo);
	};
	return (
		<div className={styles.panel}>
			<p>{appStrings.faceSwapHint}</p>
			<Button onClick={() => choose().catch(handleProcessUiError)}>
				{appStrings.choosePhoto}
			</Button>
		</div>
	);
}

/** Shows a face of another photo in place of one of this photo. */
async function takeFace(
	session: PhotoSession,
	face: FoundFace,
	file: File,
): Promise<void> {
	const found = await session.work(
		appStrings.lookingForFaces,
		async ({ onProgress }) => {
			const { path } = await keepOtherPhoto(session, file, "face");
			// Decoded from the kept copy rather than from `file`, so the points found belong to
			// the picture that `path` names in the retouch.
			const other = await createImageBitmap(await openLocalFile(path));
			// The finder gets a bitmap of its own, because `other` is still needed for the choice
			// and the comparison.
			const faces = await modelEngine.calls.findFaces(
				await createImageBitmap(other),
				onProgress,
			);
			if (faces.length) return { path, other, faces };
			// This way out does not pass the `finally` below, so the bitmap is closed here.
			other.close();
			throw new UserMessageError(
				`${appStrings.noFaceFound}\n${appStrings.tryAnotherPhoto}`,
			);
		},
	);
	if (!found) return;
	const { path, other, faces } = found;
	const photo = await session.picture();
	try {
		const chosen = await chooseFace(other, faces);
		if (!chosen) return;
		const problem = swapProblem(photo, face.points, other, chosen.points);
		if (problem)
			throw new UserMessageError(
				`${appStrings[problems[problem]]}\n${appStrings.tryAnotherPhoto}`,
			);
		// The retouch carries a path and points, not pixels, so both bitmaps can be closed as soon
		// as it is handed over.
		session.tryRetouch({
			kind: "faceSwap",
			mesh: face.points,
			path,
			face: chosen.points,
		});
	} finally {
		photo.close();
		other.close();
	}
}
