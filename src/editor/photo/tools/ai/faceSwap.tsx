/*
 * Finds the faces in the photo and shows one of two panels. With one face, picking a photo begins
 * the swap at once; with several, the user first collects pairs of a face and a portrait, which go
 * to the server together. Both get the portrait from `chooseFaceFor` and the edit from
 * `askForSwaps`, and show it with `session.tryEdit`.
 */
import { useState } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { PhotoEdit } from "../../../../../engine/photo/photoEdit.ts";
import { PriceButton } from "../../../../jobs/PriceButton.tsx";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { pickPhoto } from "../../../../media/gallery/pickPhoto.ts";
import { useObjectUrl } from "../../../../media/view/useObjectUrl.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { FacesOnPicture } from "../../../faces/FacesOnPicture.tsx";
import { leftFirst } from "../../../faces/leftFirst.ts";
import {
	isTooSmall,
	lookForFaces,
	portraitIn,
} from "../../../faces/portraitIn.ts";
import { ControlsToCome } from "../../../tools/ControlsToCome.tsx";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { CloseView } from "../../faces/CloseView.tsx";
import { facesOf } from "../../faces/facesOf.ts";
import { useFoundFaces } from "../../faces/useFoundFaces.ts";
import type { PhotoSession, PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { useWholeInSight } from "../../useWholeInSight.ts";
import { askForSwaps, type Swap } from "./askForSwaps.ts";
import styles from "./faceSwap.module.css";
import { useAsking } from "./useAsking.ts";

/** Gives people the faces of others, each from a photo of its own. */
export const faceSwap: PhotoTool = {
	name: "faceSwap",
	icon: "faceSwap",
	remoteFlag: "face_swap",
	route: "/image/faceSwap",
	Panel: FaceSwapPanel,
};

function FaceSwapPanel() {
	const [faces, setFaces] = useState<readonly FoundFace[]>();
	useFoundFaces(facesOf, (faces) => {
		setFaces(leftFirst(faces));
		return faces.length > 0;
	});
	// While the search runs there is no list, and when nobody is found it is empty. Both leave
	// `face` undefined and end at the last return, where `SwapOne` has nobody to work on.
	const [face, other] = faces ?? [];
	if (faces && other) return <SwapSeveral faces={faces} />;
	if (face)
		return (
			<>
				<CloseView face={face} />
				<SwapOne face={face} />
			</>
		);
	return (
		<ControlsToCome>
			<SwapOne />
		</ControlsToCome>
	);
}

/** The face that the user chooses for somebody, from a photo that they pick. */
async function chooseFaceFor(
	face: FoundFace,
	session: PhotoSession,
): Promise<File | undefined> {
	// Comes before the gallery opens, so that nobody picks a photo in vain. Both callers pass the
	// error to `handleProcessUiError`.
	if (isTooSmall(face, session.size.value))
		throw new UserMessageError(appStrings.faceTooSmall);
	const photo = await session.toolbox.whileOpen(pickPhoto());
	if (!photo) return undefined;
	const found = await session.work(
		appStrings.lookingForFaces,
		({ onProgress }) => lookForFaces(photo, onProgress),
	);
	// No photo or no face found ends in undefined, which callers take as nothing chosen, not as an
	// error.
	return found && session.toolbox.whileOpen(portraitIn(found));
}

/** Nobody else can be meant: the work begins with the photo. */
function SwapOne({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	const isWorking = useValue(session.toolbox.isWorking);
	const choose = async () => {
		// Each step needs the one before: without a face, a portrait or an edit, the photo stays
		// as it is.
		const other = face && (await chooseFaceFor(face, session));
		const edit = other && (await askForSwaps(session, [{ face, other }]));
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

/** A tap on a face asks for the photo of another one; all are swapped at once. */
function SwapSeveral({ faces }: { faces: readonly FoundFace[] }) {
	const session = usePhotoSession();
	useWholeInSight();
	const { toolbox } = session;
	const { width, height } = useValue(session.size);
	const [swaps, setSwaps] = useState<readonly Swap[]>([]);
	const [made, setMade] = useState<PhotoEdit>();
	// Compares the objects themselves, so the faces must stay the same ones between renders;
	// `FaceSwapPanel` keeps them in its state.
	const swapOf = (face: FoundFace) => swaps.find((swap) => swap.face === face);

	const toggle = async (face: FoundFace) => {
		toolbox.refusal.value = undefined;
		// A tap on a face that already has a portrait takes it away without asking. With A and B
		// chosen, a tap on A leaves B; a tap on C, once a portrait is picked, gives A, B and C.
		const known = swapOf(face);
		const other = known ? undefined : await chooseFaceFor(face, session);
		if (!known && !other) return;
		// Starts from the latest list, not the one of the render that was tapped: picking takes a
		// while, and the list may have changed. Filtering first keeps a face from being in it
		// twice.
		setSwaps((swaps) => [
			...swaps.filter((swap) => swap.face !== face),
			...(other ? [{ face, other }] : []),
		]);
	};
	const swap = async () => {
		const edit = await askForSwaps(session, swaps);
		if (!edit) return;
		session.tryEdit(edit);
		setMade(edit);
	};
	// Nothing can be asked for while no face has a portrait, or once a result is shown.
	const { isAsking, ask } = useAsking(swaps.length && !made ? swap : undefined);
	if (made)
		return (
			<div className={styles.panel}>
				<Button
					kind="tonal"
					tone="neutral"
					onClick={() => {
						// The faces are tapped where they are.
						session.tryEdit(undefined);
						// The pairs stay, so the portraits are over the faces again. Asking for
						// the same ones once more gets the result that `askForSwaps` remembers.
						setMade(undefined);
					}}
				>
					{appStrings.chooseAgain}
				</Button>
			</div>
		);
	return (
		<div className={styles.panel}>
			<FacesOnPicture
				toolbox={toolbox}
				ratio={width / height}
				faces={faces}
				isChosen={(face) => swapOf(face) !== undefined}
				onTap={(face) => toggle(face).catch(handleProcessUiError)}
			/>
			<OnPicture toolbox={toolbox}>
				{swaps.map((swap) => (
					<NewFace key={`${swap.face.box.x} ${swap.face.box.y}`} {...swap} />
				))}
			</OnPicture>
			<p>
				{appStrings.tapOnFace}
				<br />
				{appStrings.faceSwapHint}
			</p>
			<PriceButton
				label={appStrings.faceSwap}
				route="/image/faceSwap"
				disabled={!swaps.length || isAsking}
				onClick={ask}
			/>
		</div>
	);
}

/** Shows over somebody's face which one they get. */
function NewFace({ face: { box }, other }: Swap) {
	const url = useObjectUrl(other);
	// The box is in shares of the photo, and the style places the middle of the face: x 0.4 and
	// width 0.2 give left 50%. The portrait is 1.3 times as wide as the box, here 26%.
	return (
		url && (
			<img
				className={styles.newFace}
				style={{
					left: `${(box.x + box.width / 2) * 100}%`,
					top: `${(box.y + box.height / 2) * 100}%`,
					width: `${box.width * 130}%`,
				}}
				src={url}
				alt=""
			/>
		)
	);
}
