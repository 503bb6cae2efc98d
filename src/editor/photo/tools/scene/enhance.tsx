import type { PhotoTool } from "../../session/photoSession.ts";
import { WholePhotoPanel } from "../ai/WholePhotoPanel.tsx";

const route = "/image/enhance";

/** Makes a photo sharper, and a small one larger. */
export const enhance: PhotoTool = {
	name: "enhance",
	icon: "enhance2",
	remoteFlag: "is_enhance",
	route,
	Panel: () => <WholePhotoPanel feature="enhance" route={route} />,
};
