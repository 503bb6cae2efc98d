import { useEffect, useEffectEvent } from "react";
import type { OnLoading } from "../../../../engine/models/models.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
import type { PhotoSession } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";

/** Looks for faces when a tool opens; without any, the tool says so and ends. */
export function useFoundFaces<Found>(
	look: (session: PhotoSession, onLoading: OnLoading) => Promise<Found>,
	/** Tells whether there are any. */
	onFound: (found: Found) => boolean,
): void {
	const session = usePhotoSession();
	const isAny = useEffectEvent(onFound);
	useEffect(() => {
		let isOpen = true;
		void session
			.work(appStrings.lookingForFaces, ({ onProgress }) =>
				look(session, onProgress),
			)
			.then((found) => {
				// The same tool may be open again: that is none of this search's business.
				if (!isOpen) return;
				if (found && isAny(found)) return;
				session.toolbox.drop();
				// The panel is gone, which says why other tools refuse.
				if (found)
					void showErrorToast(
						`${appStrings.noFaceFound}\n${appStrings.tryAnotherPhoto}`,
					);
			});
		return () => {
			isOpen = false;
		};
	}, [session, look]);
}
