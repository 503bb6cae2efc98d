/*
 * Repaints the head of a picked face through the server and lets the user set the strength of the
 * result. The picker hands a face to the panel, whose make step first builds the head mask and
 * then sends it with the request.
 */
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import { featureLabel } from "../../../../jobs/featureLabel.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { FacePicker } from "../../faces/FacePicker.tsx";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { withStrength } from "../../serverJobs/resultEdit.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { OneTapPanel } from "./OneTapPanel.tsx";
import { headMask } from "./personMasks.ts";

const route = "/image/retake";

/** Takes a portrait again, on a better day. */
export const retake: PhotoTool = {
	name: "retake",
	icon: "retake",
	remoteFlag: "is_retake",
	route,
	Panel: () => <FacePicker>{(face) => <RetakePanel face={face} />}</FacePicker>,
};

function RetakePanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	return (
		<OneTapPanel
			route={route}
			whom={face && `${face.box.x} ${face.box.y}`}
			hint={appStrings.retakeHint}
			make={async () => {
				// Without a face there is no mask, and without a mask nothing is requested, so
				// make gives undefined.
				const mask =
					face &&
					(await session.work(featureLabel("retake"), (control) =>
						headMask(session, face, control),
					));
				const edit =
					mask &&
					(await askForPhoto(session, {
						feature: "retake",
						route,
						options: {},
						repaint: { mask },
					}));
				// A function of the share rather than a finished edit: one answer serves every
				// strength.
				return edit && ((share) => withStrength(edit, share));
			}}
		/>
	);
}
