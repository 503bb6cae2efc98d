/*
 * Two panels of sliders that change the photo through one hook. Each slider writes to a holder
 * kept by name in a map; each change then gathers all the values into a new list of passes and
 * hands it to `session.tryLooks`. Each panel calls the hook for itself, so the two share no
 * values.
 */
import { useState } from "react";
import { vignette } from "../../../../engine/photo/vignette.ts";
import { adjustmentsOf } from "../../../../engine/render/adjustments.ts";
import type { Pass } from "../../../../engine/render/framePlan.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { SliderRow } from "../../../ui/components/SliderRow.tsx";
import { balance } from "../../../ui/valueRange.ts";
import {
	ColorControls,
	photoTunes,
	TuneControls,
	tuneRanges,
} from "../../tools/adjustments.tsx";
import type { PhotoTool } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";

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

/** Values by name, each with a holder that its slider follows. */
function useAdjustments() {
	const session = usePhotoSession();
	// Changed in place, which React doesn't notice: a new value reaches its slider through the
	// holder, not through a render of the panel.
	const [values] = useState(() => new Map<string, ValueNotifier<number>>());
	const show = () => {
		const adjusted = adjustmentsOf(
			Object.fromEntries([...values].map(([name, { value }]) => [name, value])),
			1,
		);
		// The vignette is a pass of its own, after the adjusting one. At 0, or before its slider
		// exists, there is none; at `balance.max` its strength is 1.
		const corners = values.get("vignette")?.value;
		const looks: Pass[] = [];
		if (adjusted) looks.push({ kind: "adjust", values: adjusted });
		if (corners) looks.push(vignette(corners / balance.max));
		session.tryLooks(looks);
	};
	// Asked twice for a name, it gives the same holder, which starts at 0. So `isSet` and the
	// slider row in `TunePanel` read one value.
	return (name: string) => {
		const value = values.get(name) ?? new ValueNotifier(0);
		values.set(name, value);
		const set = (to: number) => {
			value.value = to;
			show();
		};
		return { value, onInput: set, onChange: set };
	};
}

function TunePanel() {
	const slider = useAdjustments();
	return (
		<TuneControls
			names={photoTunes}
			isSet={(name) => slider(name).value.value !== 0}
			slider={(name, label) => (
				<SliderRow
					key={name}
					label={label}
					range={tuneRanges[name]}
					{...slider(name)}
				/>
			)}
		/>
	);
}

function ColorsPanel() {
	const slider = useAdjustments();
	return (
		<ColorControls
			slider={(name, label, color) => (
				<SliderRow
					key={name}
					label={label}
					range={balance}
					color={color}
					{...slider(name)}
				/>
			)}
		/>
	);
}
