import { appStrings } from "../../../l10n/appStrings.ts";
import type { PanelTool } from "./tool.ts";
import { ValueSlider } from "./ValueSlider.tsx";

/** How much of what lies below shines through a clip or overlay. */
export const opacity: PanelTool = {
	name: "opacity",
	icon: "opacity",
	keyframedProperties: ["opacity"],
	Panel: () => <ValueSlider label={appStrings.opacity} property="opacity" />,
};
