import { useState } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { Expression } from "../../../../../engine/photo/retouch/face/expression.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { Strip } from "../../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../../ui/components/ToolIconButton.tsx";
import { amount } from "../../../../ui/valueRange.ts";
import {
	expressionIcons,
	expressionNames,
	usualStrength,
} from "../../../faces/expressions.ts";
import { PanelRows } from "../../../tools/PanelRows.tsx";
import { FacePicker } from "../../faces/FacePicker.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/** Gives a face another expression. */
export const emotions: PhotoTool = {
	name: "emotions",
	icon: "emotion",
	remoteFlag: "is_facial",
	Panel: () => (
		<FacePicker>{([face]) => <EmotionsPanel face={face} />}</FacePicker>
	),
};

function EmotionsPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	const [chosen, setChosen] = useState<Expression>();
	const [value] = useState(() => new ValueNotifier<number>(usualStrength));
	const show = (expression = chosen) =>
		face &&
		session.tryRetouch(
			expression !== undefined &&
				value.value > 0 && {
					kind: "expression",
					mesh: face.points,
					expression,
					value: value.value,
				},
		);
	const set = (to: number) => {
		value.value = to;
		show();
	};
	return (
		<PanelRows>
			<SliderRow
				label={appStrings.intensity}
				range={amount}
				value={value}
				disabled={!chosen}
				onInput={set}
				onChange={set}
			/>
			<Strip label={appStrings.emotion} selected={chosen}>
				{expressionNames.map((name) => (
					<ToolIconButton
						key={name}
						icon={expressionIcons[name]}
						selected={name === chosen}
						onClick={() => {
							setChosen(name);
							show(name);
						}}
					/>
				))}
			</Strip>
		</PanelRows>
	);
}
