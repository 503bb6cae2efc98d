import { type ReactNode, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { Strip } from "../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import { iconLabelOf } from "../../ui/icons/iconLabels.ts";
import { amount, balance, type ValueRange } from "../../ui/valueRange.ts";
import styles from "./adjustments.module.css";
import { PanelRows } from "./PanelRows.tsx";

/** Light, colour and sharpness, in the order in which they are offered. */
export const tuneRanges = {
	brightness: balance,
	contrast: balance,
	hue: balance,
	saturation: balance,
	warmness: balance,
	blur: amount,
	sharpness: amount,
	vignette: balance,
} as const satisfies Record<string, ValueRange>;

type TuneName = keyof typeof tuneRanges;
export const photoTunes = Object.keys(tuneRanges) as TuneName[];
export const filmTunes = photoTunes.filter((name) => name !== "vignette");

interface TuneControlsProps<Name extends TuneName> {
	names: readonly Name[];
	/** The slider of one adjustment. */
	slider: (name: Name, label: string) => ReactNode;
	/** Marks those that do something. */
	isSet?: (name: Name) => boolean;
}

/** All adjustments in a row, and the slider of the chosen one. */
export function TuneControls<Name extends TuneName>({
	names,
	slider,
	isSet,
}: TuneControlsProps<Name>) {
	const [chosen, setChosen] = useState(names[0] as Name);
	return (
		<PanelRows>
			{slider(chosen, iconLabelOf(chosen))}
			<Strip label={appStrings.tune} selected={chosen}>
				{names.map((name) => (
					<ToolIconButton
						key={name}
						icon={name}
						selected={name === chosen}
						changed={isSet?.(name)}
						onClick={() => setChosen(name)}
					/>
				))}
			</Strip>
		</PanelRows>
	);
}

const channels = {
	colorRed: ["red", "#f44336"],
	colorGreen: ["green", "#4caf50"],
	colorBlue: ["blue", "#2196f3"],
} as const;

type ChannelName = keyof typeof channels;

interface ColorControlsProps {
	slider: (name: ChannelName, label: string, color: string) => ReactNode;
}

/** How much there is of red, green and blue. */
export function ColorControls({ slider }: ColorControlsProps) {
	return (
		<div className={styles.colors}>
			{(Object.keys(channels) as ChannelName[]).map((name) => {
				const [label, color] = channels[name];
				return slider(name, appStrings[label], color);
			})}
		</div>
	);
}
