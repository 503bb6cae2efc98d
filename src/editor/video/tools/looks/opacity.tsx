import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueSlider } from "../controls/ValueSlider.tsx";
import type { PanelTool } from "../tool.ts";

/** How much of what lies below shines through a clip or overlay. */
export const opacity: PanelTool = {
	name: "opacity",
	icon: "opacity",
	keyframedProperties: ["opacity"],
	Panel: () => <ValueSlider label={appStrings.opacity} property="opacity" />,
};
