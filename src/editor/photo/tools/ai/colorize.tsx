/*
 * Sends the whole photo to the server by way of `WholePhotoPanel`, which is told to take only the
 * colours from what comes back.
 */
import { appStrings } from "../../../../l10n/appStrings.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { WholePhotoPanel } from "./WholePhotoPanel.tsx";

const route = "/image/colorize";

/** Gives a black-and-white photo its colours. */
export const colorize: PhotoTool = {
	name: "colorize",
	icon: "colorize",
	remoteFlag: "is_colorize",
	route,
	Panel: () => (
		<WholePhotoPanel
			feature="colorize"
			route={route}
			hint={appStrings.colorizeHint}
			onlyColors
		/>
	),
};
