/*
 * Hands the session's picture and a face's mesh to a check the caller brings along. A text from
 * the check becomes a toast and ends the tool; undefined lets the tool go on.
 */
import { useEffect } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { FaceMesh } from "../../../../../engine/photo/retouch/face/faceFrame.ts";
import { logError } from "../../../../platform/log/appLog.ts";
import { showErrorToast } from "../../../../ui/overlay/toasts.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/** Says why a tool can do nothing for a face, if `problemOf` knows a reason, and ends the tool. */
export function useFitFace(
	face: FoundFace | undefined,
	problemOf: (photo: ImageBitmap, mesh: FaceMesh) => string | undefined,
): void {
	const session = usePhotoSession();
	// `problemOf` is among the dependencies, so pass a function that stays the same: one written
	// inline would fetch the picture again with each render.
	useEffect(() => {
		if (!face) return;
		let isWanted = true;
		const look = async () => {
			const photo = await session.picture();
			const problem = problemOf(photo, face.points);
			photo.close();
			// An answer for a face or a panel that is gone is dropped.
			if (!problem || !isWanted) return;
			void showErrorToast(problem);
			session.toolbox.drop();
		};
		look().catch((error) => logError("No look at whether a face fits", error));
		return () => {
			isWanted = false;
		};
	}, [session, face, problemOf]);
}
