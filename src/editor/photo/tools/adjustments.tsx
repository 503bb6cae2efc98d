import { useState } from "react";
import { adjustmentsOf } from "../../../../engine/render/adjustments.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../../ui/icons/drawings.ts";
import { iconLabelOf } from "../../../ui/icons/iconLabels.ts";
import { SliderRow } from "../../tools/SliderRow.tsx";
import type { ValueRange } from "../../valueRange.ts";
import type { PhotoTool } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import styles from "./adjustments.module.css";

/** Light, colour and sharpness of the photo. */
export const tune: PhotoTool = {
	name: "tune",
	icon: "tune",
	remoteFlag: "is_basic_edits",
	Panel: TunePanel,
};

/** How much red, green and blue there is in it. */
export const colorsBend: PhotoTool = {
	name: "colorsBend",
	icon: "colors",
	remoteFlag: "is_basic_edits",
	Panel: ColorsPanel,
};

const balance: ValueRange = { min: -50, max: 50, neutral: 0 };
const amount: ValueRange = { min: 0, max: 100, neutral: 0 };

const tuneValues: readonly [IconName, ValueRange][] = [
	["brightness", balance],
	["contrast", balance],
	["saturation", balance],
	["warmness", balance],
	["hue", balance],
	["blur", amount],
	["sharpness", amount],
];

/** Values by name, each with a holder that its slider follows. */
function useAdjustments(names: readonly string[]) {
	const session = usePhotoSession();
	const [values] = useState(
		() => new Map(names.map((name) => [name, new ValueNotifier(0)])),
	);
	const show = () => {
		const adjusted = adjustmentsOf(
			Object.fromEntries([...values].map(([name, { value }]) => [name, value])),
			1,
		);
		session.tryLooks(adjusted ? [{ kind: "adjust", values: adjusted }] : []);
	};
	return (name: string) => {
		const value = values.get(name) as ValueNotifier<number>;
		const set = (to: number) => {
			value.value = to;
			show();
		};
		return { value, onInput: set, onChange: set };
	};
}

function TunePanel() {
	const slider = useAdjustments(tuneValues.map(([name]) => name));
	const [chosen, setChosen] = useState(tuneValues[0] as [IconName, ValueRange]);
	const [name, range] = chosen;
	return (
		<div className={styles.tune}>
			<SliderRow
				key={name}
				label={iconLabelOf(name)}
				range={range}
				{...slider(name)}
			/>
			<Strip label={appStrings.tune} selected={name}>
				{tuneValues.map((entry) => (
					<ToolIconButton
						key={entry[0]}
						icon={entry[0]}
						selected={entry[0] === name}
						onClick={() => setChosen(entry as [IconName, ValueRange])}
					/>
				))}
			</Strip>
		</div>
	);
}

const channels = {
	colorRed: ["red", "#f44336"],
	colorGreen: ["green", "#4caf50"],
	colorBlue: ["blue", "#2196f3"],
} as const;

function ColorsPanel() {
	const slider = useAdjustments(Object.keys(channels));
	return (
		<div className={styles.colors}>
			{Object.entries(channels).map(([name, [label, color]]) => (
				<SliderRow
					key={name}
					label={appStrings[label]}
					range={balance}
					color={color}
					{...slider(name)}
				/>
			))}
		</div>
	);
}
