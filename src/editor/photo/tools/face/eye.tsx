/*
 * Changes the eyes of a picked face in three ways that share one slider: whiteness, size and
 * colour. Each way keeps its own value, and the selected mode only decides which of them the
 * slider moves. Every change goes through show(), which puts all three into a single retouch, so
 * that none replaces another.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { Strip } from "../../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../../ui/components/ToolIconButton.tsx";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { amount, balance } from "../../../../ui/valueRange.ts";
import { ColorStrip } from "../../../tools/ColorStrip.tsx";
import { PanelRows } from "../../../tools/PanelRows.tsx";
import { FacePicker } from "../../faces/FacePicker.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/** Whiter, larger or differently coloured eyes. */
export const eye: PhotoTool = {
	name: "eye",
	icon: "eye",
	remoteFlag: "is_facial",
	Panel: () => <FacePicker>{(face) => <EyePanel face={face} />}</FacePicker>,
};

/**
 * Where each slider begins. The 66 has no effect until a colour is chosen, so a fresh panel
 * whitens by 50 and changes nothing else.
 */
const modes = {
	whiten: { icon: "eyesWhiten", range: amount, first: 50 },
	size: { icon: "eyeBallSize", range: balance, first: 0 },
	opacity: { icon: "eyeColor", range: amount, first: 66 },
} as const;

type Mode = keyof typeof modes;
/**
 * Also the order of the buttons in the strip.
 */
const names = Object.keys(modes) as Mode[];

function EyePanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	const [mode, setMode] = useState<Mode>("whiten");
	const [color, setColor] = useState<string>();
	// Made once and kept while the panel is open, so switching modes loses no value.
	const [values] = useState(
		() =>
			Object.fromEntries(
				names.map((name) => [
					name,
					new ValueNotifier<number>(modes[name].first),
				]),
			) as Record<Mode, ValueNotifier<number>>,
	);
	const show = (shown = color) => {
		if (!face) return;
		const [whiten, size] = [values.whiten.value, values.size.value];
		// Without a colour the opacity counts as 0, whatever its slider holds. If whiteness and
		// size are 0 too, the session gets false instead of a retouch.
		const opacity = shown ? values.opacity.value : 0;
		session.tryRetouch(
			(whiten || size || opacity) !== 0 && {
				kind: "eye",
				mesh: face.points,
				whiten,
				size,
				opacity,
				color: shown,
			},
		);
	};
	// Tries out the first values when the panel opens, before a slider is touched.
	const begin = useEffectEvent(show);
	useEffect(() => begin(), []);
	const { icon, range } = modes[mode];
	const set = (to: number) => {
		// Has to come before show(), which reads the values from the notifiers.
		values[mode].value = to;
		show();
	};
	return (
		<PanelRows>
			<SliderRow
				label={mode === "opacity" ? appStrings.opacity : iconLabelOf(icon)}
				range={range}
				value={values[mode]}
				disabled={mode === "opacity" && !color}
				onInput={set}
				onChange={set}
			/>
			{mode === "opacity" && (
				<ColorStrip
					label={appStrings.color}
					chosen={color}
					onChoose={(chosen) => {
						const next = chosen === color ? undefined : chosen;
						setColor(next);
						show(next);
					}}
				/>
			)}
			<Strip label={appStrings.eyes} selected={mode}>
				{names.map((name) => (
					<ToolIconButton
						key={name}
						icon={modes[name].icon}
						selected={name === mode}
						changed={
							name === "opacity"
								? color !== undefined
								: values[name].value !== 0
						}
						onClick={() => setMode(name)}
					/>
				))}
			</Strip>
		</PanelRows>
	);
}
