import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { withStrength } from "../../serverJobs/resultEdit.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { OneTapPanel } from "../ai/OneTapPanel.tsx";

const route = "/image/enhance";

/** Makes a photo sharper, and a small one larger. */
export const enhance: PhotoTool = {
	name: "enhance",
	icon: "enhance2",
	remoteFlag: "is_enhance",
	route,
	Panel: EnhancePanel,
};

function EnhancePanel() {
	const session = usePhotoSession();
	return (
		<OneTapPanel
			route={route}
			make={async () => {
				const edit = await askForPhoto(session, {
					feature: "enhance",
					route,
					options: {},
				});
				return edit && ((share) => withStrength(edit, share));
			}}
		/>
	);
}
