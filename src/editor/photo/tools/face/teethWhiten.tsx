import { useEffect } from "react";
import type { FoundFace } from "../../../../../engine/models/findFaces.ts";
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
	coversBar: true,
	Panel: () => (
		<FacePicker>{([face]) => face && <TeethPanel face={face} />}</FacePicker>
	),
};

function TeethPanel({ face }: { face: FoundFace }) {
	const session = usePhotoSession();
	const isClosed = isMouthClosed(face);
	useEffect(() => {
		if (!isClosed) return;
		void showErrorToast(appStrings.noTeethSeen);
		session.toolbox.drop();
	}, [session, isClosed]);
	return (
		!isClosed && (
			<Amount
				label={appStrings.whiten}
				onValue={(value) =>
					session.tryRetouch(
						value > 0 && { kind: "teethWhiten", mesh: face.points, value },
					)
				}
			/>
		)
	);
}

/** Lips that touch leave nothing to whiten. */
function isMouthClosed({ points }: FoundFace): boolean {
	const far = (one: number, two: number) => {
		const [a, b] = [points[one], points[two]];
		return a && b ? Math.hypot(a.x - b.x, a.y - b.y) : 0;
	};
	return far(13, 14) < far(78, 308) * 0.03;
}
