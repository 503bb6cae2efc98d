import { appStrings } from "../../../l10n/appStrings.ts";
import { changeItem } from "../../../project/projectDocument.ts";
import type { PanelTool } from "./tool.ts";
import { useItemValue } from "./useItemValue.ts";
import { ValueSlider } from "./ValueSlider.tsx";

/** Lets a sound grow out of silence, and end in it. */
export const audioFade: PanelTool = {
	name: "audioFade",
	editName: "audio fade",
	icon: "fade",
	worksOn: ["videoOverlay", "audio"],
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
	const value = useItemValue((item) => item[end]);
	return (
		<ValueSlider
			label={label}
			value={value}
			max={5}
			step={0.1}
			resetValue={0}
			format={(seconds) => `${seconds.toFixed(1)} s`}
			change={(project, id, seconds) =>
				changeItem(project, id, (item) => ({ ...item, [end]: seconds }))
			}
			isSound
		/>
	);
}
