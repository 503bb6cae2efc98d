import { useEffect, useEffectEvent } from "react";
import type { FoundFace } from "../../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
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
			.work(appStrings.lookingForFaces, ({ onProgress }) =>
				facesOf(session, onProgress),
			)
			.then((faces) => {
				// The same tool may be open again: that is none of this search's business.
				if (!isOpen) return;
				if (faces?.length) return found(faces);
				session.toolbox.drop();
				// The panel is gone, which says why other tools refuse.
				if (faces)
					void showErrorToast(
						`${appStrings.noFaceFound}\n${appStrings.tryAnotherPhoto}`,
					);
			});
		return () => {
			isOpen = false;
		};
	}, [session]);
}
