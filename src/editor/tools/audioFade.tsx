import { appStrings } from "../../l10n/appStrings.ts";
import { changeItem } from "../../project/projectDocument.ts";
import { useEditorSession } from "../useEditorSession.ts";
import type { PanelTool } from "./tool.ts";
import { useItemValue } from "./useItemValue.ts";
import { ValueSlider } from "./ValueSlider.tsx";

/** Lets a sound grow out of silence, and end in it. */
export const audioFade: PanelTool = {
	name: "audioFade",
	icon: "fade",
	Panel: () => (
		<>
			<FadeSlider label={appStrings.fadeIn} end="audioFadeInSec" />
			<FadeSlider label={appStrings.fadeOut} end="audioFadeOutSec" />
		</>
	),
};

interface FadeSliderProps {
	label: string;
	end: "audioFadeInSec" | "audioFadeOutSec";
}

function FadeSlider({ label, end }: FadeSliderProps) {
	const session = useEditorSession();
	const value = useItemValue((item) => item[end]);
	return (
		<ValueSlider
			label={label}
			value={value}
			max={5}
			step={0.1}
			resetValue={0}
			format={(seconds) => `${seconds.toFixed(1)} s`}
			onInput={(seconds) => {
				const id = session.selectedId.value;
				const tenths = Math.round(seconds * 10) / 10;
				if (id)
					session.change((project) =>
						changeItem(project, id, (item) =>
							item[end] === tenths ? item : { ...item, [end]: tenths },
						),
					);
			}}
		/>
	);
}
