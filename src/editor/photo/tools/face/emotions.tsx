/*
 * Retouches one picked face with an expression from a strip, at the strength of a slider. Which
 * expressions fit is worked out from the photo and the points of the face. Choosing and sliding
 * both end in show(), which replaces what is being tried out.
 */
import { useEffect, useState } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import {
	type Expression,
	expressionsFor,
} from "../../../../../engine/photo/retouch/face/expression.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { amount } from "../../../../ui/valueRange.ts";
import { ExpressionStrip } from "../../../faces/ExpressionStrip.tsx";
import { usualStrength } from "../../../faces/expressions.ts";
import { PanelRows } from "../../../tools/PanelRows.tsx";
import { FacePicker } from "../../faces/FacePicker.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/** Gives a face another expression. */
export const emotions: PhotoTool = {
	name: "emotions",
	icon: "emotion",
	remoteFlag: "is_facial",
	// Of the picked faces only the first is used; without one, the panel still shows, but does
	// nothing.
	Panel: () => (
		<FacePicker>{([face]) => <EmotionsPanel face={face} />}</FacePicker>
	),
};

function EmotionsPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	const fitting = useFittingExpressions(face);
	const [chosen, setChosen] = useState<Expression>();
	const [value] = useState(() => new ValueNotifier<number>(usualStrength));
	// The slider calls this without an argument and so keeps the chosen expression. Without an
	// expression, or at strength 0, the session gets false instead of a retouch.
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
			<ExpressionStrip
				fitting={fitting}
				chosen={chosen}
				onChoose={(name) => {
					setChosen(name);
					// Passes the name along, because `chosen` still holds the former one until the
					// next render.
					show(name);
				}}
			/>
		</PanelRows>
	);
}

/**
 * Undefined until the photo has been looked at.
 */
function useFittingExpressions(face: FoundFace | undefined) {
	const session = usePhotoSession();
	const [fitting, setFitting] = useState<readonly Expression[]>();
	useEffect(() => {
		if (!face) return;
		// Turns false when the face changes or the panel closes, so that a late result for the
		// former face is dropped.
		let isWanted = true;
		const look = async () => {
			const photo = await session.picture();
			const found = expressionsFor(photo, face.points);
			// The picture is needed for the measuring only; closing it frees its pixels without
			// waiting for garbage collection.
			photo.close();
			if (isWanted) setFitting(found);
		};
		look().catch(handleProcessUiError);
		return () => {
			isWanted = false;
		};
	}, [session, face]);
	return fitting;
}
