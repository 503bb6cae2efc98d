import { useState } from "react";
import { findItem } from "../../../../project/projectDocument.ts";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import {
	ColorControls,
	filmTunes,
	TuneControls,
} from "../../../tools/adjustments.tsx";
import {
	colorProperties,
	tuneProperties,
} from "../../timeline/keyframes/itemProperties.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useAdjustedItem } from "../controls/useAdjustedItem.ts";
import { ValueSlider } from "../controls/ValueSlider.tsx";
import type { PanelTool } from "../tool.ts";
import { FilterPanel } from "./filters.tsx";

/** Light, colour and sharpness of the clip at the playhead. */
export const videoTune: PanelTool = {
	name: "videoTune",
	editName: "tune clip",
	icon: "tune",
	worksUnselected: true,
	hidesTimeline: true,
	Panel: TunePanel,
};

/** How much red, green and blue there is in it. */
export const videoColorsBend: PanelTool = {
	name: "videoColorsBend",
	editName: "colors clip",
	icon: "colors",
	worksUnselected: true,
	hidesTimeline: true,
	Panel: ColorsPanel,
};

/** What the selected filter or adjustment can be changed by. */
export const adjustFilter: PanelTool = {
	name: "adjustFilter",
	editName: "filter intensity",
	icon: "groupAdjust",
	keyframedProperties: ["intensity", ...tuneProperties, ...colorProperties],
	Panel: AdjustPanel,
};

function AdjustPanel() {
	const { selectedItem } = useEditorSession();
	const [item] = useState(selectedItem);
	if (item?.effectFilePath) return <FilterPanel />;
	const values = Object.keys({ ...item?.tuneValues, ...item?.keyframes });
	const isColors = values.some((name) =>
		colorProperties.some((color) => color === name),
	);
	return isColors ? <ColorsPanel /> : <TunePanel />;
}

function TunePanel() {
	const session = useEditorSession();
	const subject = useAdjustedItem("Tune");
	const values = useValueOf(
		session.project,
		(project) => subject && findItem(project, subject.clipId)?.item.tuneValues,
	);
	if (!subject) return null;
	return (
		<TuneControls
			names={filmTunes}
			isSet={(name) => !!values?.[name]}
			slider={(name, label) => (
				<ValueSlider
					key={name}
					label={label}
					property={name === "warmness" ? "warmth" : name}
					subject={subject}
				/>
			)}
		/>
	);
}

function ColorsPanel() {
	const subject = useAdjustedItem("Colors");
	if (!subject) return null;
	return (
		<ColorControls
			slider={(name, label, color) => (
				<ValueSlider
					key={name}
					label={label}
					property={name}
					subject={subject}
					color={color}
				/>
			)}
		/>
	);
}
