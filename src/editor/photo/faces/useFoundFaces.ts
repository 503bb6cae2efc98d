import { useEffect, useEffectEvent } from "react";
import type { FoundFace } from "../../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { UserMessageError } from "../../../ui/process/uiErrors.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import { facesOf } from "./facesOf.ts";

/** Looks for faces when a tool opens; without any, the tool says so and ends. */
export function useFoundFaces(
	onFound: (faces: readonly FoundFace[]) => void,
): void {
	const session = usePhotoSession();
	const found = useEffectEvent(onFound);
	useEffect(() => {
		let isOpen = true;
		void session
			.work(appStrings.lookingForFaces, async ({ onProgress }) => {
				const faces = await facesOf(session, onProgress);
				if (faces.length) return faces;
				throw new UserMessageError(
					`${appStrings.noFaceFound}\n${appStrings.tryAnotherPhoto}`,
				);
			})
			.then((faces) => {
				// The same tool may be open again: that is none of this search's business.
				if (!isOpen) return;
				if (faces) found(faces);
				else session.toolbox.drop();
			});
		return () => {
			isOpen = false;
		};
	}, [session]);
}
