/*
 * Whitens the teeth of a face by an amount the user sets. On opening, the panel looks at the
 * session's picture, and if the face shows no teeth it says so and drops the tool. Otherwise each
 * amount goes to the session as a `teethWhiten` retouch, or as false at 0.
 */
import { useEffect } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import { showsTeeth } from "../../../../../engine/photo/retouch/face/teeth.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { showErrorToast } from "../../../../ui/overlay/toasts.ts";
import { FacePicker } from "../../faces/FacePicker.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { Amount } from "./Amount.tsx";

/** Whiter teeth. */
export const teethWhiten: PhotoTool = {
	name: "teethWhiten",
	icon: "teethWhiten",
	remoteFlag: "is_facial",
	Panel: () => <FacePicker>{(face) => <TeethPanel face={face} />}</FacePicker>,
};

function TeethPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	useEffect(() => {
		if (!face) return;
		// The picture arrives later. If the panel has closed or has another face by then, the
		// answer must not drop the tool that is open now.
		let isWanted = true;
		void session.picture().then((photo) => {
			const isShown = showsTeeth(photo, face.points);
			photo.close();
			if (isShown || !isWanted) return;
			void showErrorToast(appStrings.noTeethSeen);
			session.toolbox.drop();
		});
		return () => {
			isWanted = false;
		};
	}, [session, face]);
	return (
		<Amount
			label={appStrings.whiten}
			onValue={(value) =>
				face &&
				session.tryRetouch(
					value > 0 && { kind: "teethWhiten", mesh: face.points, value },
				)
			}
		/>
	);
}
