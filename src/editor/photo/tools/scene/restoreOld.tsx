import type { PhotoTool } from "../../session/photoSession.ts";
import { WholePhotoPanel } from "../ai/WholePhotoPanel.tsx";

const route = "/image/restoreOld";

/** Mends the scan of an old print. */
export const restoreOld: PhotoTool = {
	name: "restoreOld",
	icon: "restore",
	remoteFlag: "is_restore_old",
	route,
	Panel: () => <WholePhotoPanel feature="restoreOld" route={route} />,
};
