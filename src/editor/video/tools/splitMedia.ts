import { appStrings } from "../../../l10n/appStrings.ts";
import { hapticLightImpact } from "../../../platform/haptics.ts";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
import { editUi } from "../../editUi.ts";
import type { ActionTool } from "./tool.ts";

/** Cuts the selected sound or overlay, else the clip under the playhead, in two. */
export const splitMedia: ActionTool = {
	name: "splitMedia",
	icon: "splitVideo",
	keys: ["s"],
	worksUnselected: true,
	run: (session) =>
		editUi(async () => {
			const secondPiece = await session.splitAtPlayhead();
			if (secondPiece) hapticLightImpact();
			else void showErrorToast(appStrings.nothingToSplit);
		}),
};
