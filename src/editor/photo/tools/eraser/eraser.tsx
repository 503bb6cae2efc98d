import { appStrings } from "../../../../l10n/appStrings.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { EraseTools, useErasing } from "./EraseTools.tsx";

/** Takes away what the user paints over, circles or taps. */
export const eraser: PhotoTool = {
	name: "eraser",
	icon: "inpaint",
	keepsOnLeave: true,
	paidAs: "eraser",
	Panel: () => (
		<EraseTools
			erasing={useErasing()}
			title={appStrings.eraser}
			hints={{ brush: appStrings.paintOrTouch({ touch: appStrings.touch }) }}
		/>
	),
};
