/*
 * Looks at the session's picture after a render and, if the face wears glasses there, shows a
 * toast and drops the tool. The look is repeated when the session or the face changes.
 */
import { useEffect } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import { wearsGlasses } from "../../../../../engine/photo/retouch/glasses/wearsGlasses.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { logError } from "../../../../platform/log/appLog.ts";
import { showErrorToast } from "../../../../ui/overlay/toasts.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/** For a tool that can do nothing for a face with glasses: says so, and ends it. */
export function useBareFace(face: FoundFace | undefined): void {
	const session = usePhotoSession();
	useEffect(() => {
		if (!face) return;
		// Cleared on cleanup, so a look that ends late neither shows a toast nor drops a tool
		// opened since.
		let isWanted = true;
		const look = async () => {
			const photo = await session.picture();
			const hasGlasses = wearsGlasses(photo, face.points);
			photo.close();
			if (!hasGlasses || !isWanted) return;
			void showErrorToast(appStrings.wearsGlassesAlready);
			session.toolbox.drop();
		};
		// A look that fails is logged, and the tool stays open.
		look().catch((error) => logError("No look at a face's glasses", error));
		return () => {
			isWanted = false;
		};
	}, [session, face]);
}
