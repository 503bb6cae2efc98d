import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { withStrength } from "../../serverJobs/resultEdit.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { OneTapPanel } from "../ai/OneTapPanel.tsx";

const route = "/image/restoreOld";

/** Mends the scan of an old print. */
export const restoreOld: PhotoTool = {
	name: "restoreOld",
	icon: "restore",
	remoteFlag: "is_restore_old",
	route,
	Panel: RestoreOldPanel,
};

function RestoreOldPanel() {
	const session = usePhotoSession();
	return (
		<OneTapPanel
			route={route}
			make={async () => {
				const edit = await askForPhoto(session, {
					feature: "restoreOld",
					route,
					options: {},
				});
				return edit && ((share) => withStrength(edit, share));
			}}
		/>
	);
}
