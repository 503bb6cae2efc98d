import { appStrings } from "../../../../l10n/appStrings.ts";
import { withClipInSight } from "../controls/clipInSight.tsx";
import { ValueSlider } from "../controls/ValueSlider.tsx";
import type { PanelTool } from "../tool.ts";

/** How much of what lies below shines through a clip or overlay. */
export const opacity: PanelTool = {
	name: "opacity",
	icon: "opacity",
	keyframedProperties: ["opacity"],
	Panel: withClipInSight(() => (
		<ValueSlider label={appStrings.opacity} property="opacity" />
	)),
};
