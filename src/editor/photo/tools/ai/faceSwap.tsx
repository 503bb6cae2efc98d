import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { pickPhoto } from "../../../../media/gallery/pickPhoto.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import {
	isTooSmall,
	lookForFaces,
	portraitIn,
} from "../../../faces/portraitIn.ts";
import { FacePicker } from "../../faces/FacePicker.tsx";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { madeResults } from "../../serverJobs/madeResults.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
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
	Panel: () => <FacePicker>{(face) => <SwapPanel face={face} />}</FacePicker>,
};

function SwapPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	const isWorking = useValue(session.toolbox.isWorking);
	const choose = async () => {
		if (!face) return;
		if (isTooSmall(face, session.size.value))
			throw new UserMessageError(appStrings.faceTooSmall);
		const photo = await session.toolbox.whileOpen(pickPhoto());
		if (!photo) return;
		const found = await session.work(
			appStrings.lookingForFaces,
			({ onProgress }) => lookForFaces(photo, onProgress),
		);
		const other = found && (await portraitIn(found));
		if (!other) return;
		// Whoever has tried others and comes back to one has paid for it.
		const { x, y } = face.box;
		const made = madeResults(session, route, `${x} ${y}`);
		const id = await digestOf(other);
		const known = made.get(id);
		if (known) return session.tryEdit(known);
		const edit = await askForPhoto(session, {
			feature: "faceSwap",
			route,
			options: {},
			files: { face: other },
			repaint: { mask: faceMask(session, face) },
		});
		if (!edit) return;
		made.set(id, edit);
		session.tryEdit(edit);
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

/** The same for the same picture, however a phone names it. */
async function digestOf(picture: File): Promise<string> {
	const digest = await crypto.subtle.digest("SHA-256", await picture.bytes());
	return new Uint8Array(digest).join();
}
