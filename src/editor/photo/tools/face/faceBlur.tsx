/*
 * Blurs the heads that the user chooses, all with the same strength. Amount reports a value as
 * soon as it appears, so the blur is seen before the slider is moved.
 */
import { useRef } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { HeadPicker } from "../../faces/HeadPicker.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { Amount } from "./Amount.tsx";

/** Makes the faces of people unrecognisable who don't want to be seen. */
export const faceBlur: PhotoTool = {
	name: "faceBlur",
	icon: "faceBlur",
	remoteFlag: "face_blur",
	Panel: FaceBlurPanel,
};

function FaceBlurPanel() {
	const session = usePhotoSession();
	/** Stays while others are chosen. */
	const strength = useRef(60);
	return (
		<HeadPicker>
			{(chosen) => (
				<Amount
					label={appStrings.blur}
					first={strength.current}
					onValue={(value) => {
						if (!chosen.length) return;
						// A strength of 0 removes the blur but is not remembered: an Amount that
						// begins anew would otherwise start without any.
						if (value > 0) strength.current = value;
						session.tryRetouch(
							value > 0 && {
								kind: "faceBlur",
								value,
								faces: chosen,
							},
						);
					}}
				/>
			)}
		</HeadPicker>
	);
}
