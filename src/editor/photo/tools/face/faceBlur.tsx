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
	return (
		<HeadPicker>
			{(chosen) => (
				<Amount
					label={appStrings.blur}
					first={60}
					onValue={(value) =>
						chosen.length > 0 &&
						session.tryRetouch(
							value > 0 && {
								kind: "faceBlur",
								value,
								faces: chosen,
							},
						)
					}
				/>
			)}
		</HeadPicker>
	);
}
