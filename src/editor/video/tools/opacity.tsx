import { appStrings } from "../../../l10n/appStrings.ts";
import { itemValueAt, setItemValues } from "../session/itemValues.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { percent } from "./percent.ts";
import type { PanelTool } from "./tool.ts";
import { useItemValue } from "./useItemValue.ts";
import { ValueSlider } from "./ValueSlider.tsx";

/** How much of what lies below shines through a clip or overlay. */
export const opacity: PanelTool = {
	name: "opacity",
	icon: "opacity",
	keyframedProperties: ["opacity"],
	Panel: OpacityPanel,
};

function OpacityPanel() {
	const session = useEditorSession();
	const value = useItemValue((item, timeSec) =>
		itemValueAt(item, "opacity", timeSec),
	);
	return (
		<ValueSlider
			label={appStrings.opacity}
			value={value}
			resetValue={100}
			format={percent}
			change={(project, id, opacity) =>
				setItemValues(project, id, { opacity }, session.view)
			}
		/>
	);
}
