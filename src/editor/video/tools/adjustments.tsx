import { useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { findItem } from "../../../project/projectDocument.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { iconLabelOf } from "../../../ui/icons/iconLabels.ts";
import { useValueOf } from "../../../ui/useNotifier.ts";
import { tuneValueName } from "../timeline/itemProperties.ts";
import {
	colorProperties,
	tuneProperties,
} from "../timeline/keyframeProperties.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./adjustments.module.css";
import { FilterPanel } from "./filters.tsx";
import type { PanelTool } from "./tool.ts";
import { useAdjustedItem } from "./useAdjustedItem.ts";
import { ValueSlider } from "./ValueSlider.tsx";

/** Light, colour and sharpness of the clip at the playhead. */
export const videoTune: PanelTool = {
	name: "videoTune",
	editName: "tune clip",
	icon: "tune",
	worksUnselected: true,
	Panel: TunePanel,
};

/** How much red, green and blue there is in it. */
export const videoColorsBend: PanelTool = {
	name: "videoColorsBend",
	editName: "colors clip",
	icon: "colors",
	worksUnselected: true,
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
	const [chosen, setChosen] =
		useState<(typeof tuneProperties)[number]>("brightness");
	const values = useValueOf(
		session.project,
		(project) => subject && findItem(project, subject.clipId)?.item.tuneValues,
	);
	if (!subject) return null;
	return (
		<div className={styles.tune}>
			<ValueSlider
				key={chosen}
				label={iconLabelOf(iconOf(chosen))}
				property={chosen}
				subject={subject}
			/>
			<Strip label={appStrings.tune} selected={chosen}>
				{tuneProperties.map((name) => (
					<ToolIconButton
						key={name}
						icon={iconOf(name)}
						selected={name === chosen}
						badge={
							!!values?.[tuneValueName(name)] && <span className={styles.set} />
						}
						onClick={() => setChosen(name)}
					/>
				))}
			</Strip>
		</div>
	);
}

const iconOf = (name: (typeof tuneProperties)[number]) =>
	name === "warmth" ? "warmness" : name;

function ColorsPanel() {
	const subject = useAdjustedItem("Colors");
	if (!subject) return null;
	const channels = {
		colorRed: [appStrings.red, "#f44336"],
		colorGreen: [appStrings.green, "#4caf50"],
		colorBlue: [appStrings.blue, "#2196f3"],
	} as const;
	return (
		<div className={styles.colors}>
			{colorProperties.map((name) => (
				<ValueSlider
					key={name}
					label={channels[name][0]}
					property={name}
					subject={subject}
					color={channels[name][1]}
				/>
			))}
		</div>
	);
}
