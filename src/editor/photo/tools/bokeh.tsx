import { useState } from "react";
import {
	type LensShape,
	lensShapes,
} from "../../../../engine/photo/retouch/lensShapes.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { SliderRow } from "../../../ui/components/SliderRow.tsx";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../../ui/icons/drawings.ts";
import { useValue } from "../../../ui/useNotifier.ts";
import type { ValueRange } from "../../../ui/valueRange.ts";
import { SubjectTabs } from "../mask/SubjectTabs.tsx";
import { Subject } from "../mask/subject.ts";
import type { PhotoTool } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";

/** Lets what lies behind the subject go out of focus; its lights take the shape of the lens. */
export const bokeh: PhotoTool = {
	name: "bokeh",
	icon: "bokeh",
	remoteFlag: "is_basic_edits",
	Panel: BokehPanel,
};

const icons: Record<LensShape, IconName> = {
	circle: "bokehCircle",
	triangle: "bokehTriangle",
	rectangle: "bokehRectangle",
	hexagon: "bokehHexagon",
	heart: "bokehHeart",
};

const strengths: ValueRange = { min: 1, max: 100, neutral: 50 };

function BokehPanel() {
	const session = usePhotoSession();
	const [{ shape, strength, subject }] = useState(() => {
		const shape = new ValueNotifier<LensShape>("circle");
		const strength = new ValueNotifier(strengths.neutral);
		const subject = new Subject(
			session,
			(mask) => ({
				kind: "bokeh",
				mask,
				shape: shape.value,
				strength: strength.value / 100,
			}),
			{ standsOut: true },
		);
		return { shape, strength, subject };
	});
	const chosen = useValue(shape);
	const settle = (value: number) => {
		strength.value = value;
		subject.show();
	};
	return (
		<SubjectTabs
			subject={subject}
			title={appStrings.bokeh}
			label={appStrings.bokeh}
		>
			<SliderRow
				label={appStrings.intensity}
				range={strengths}
				value={strength}
				onInput={settle}
				onChange={settle}
			/>
			<Strip label={appStrings.bokeh} selected={chosen}>
				{lensShapes.map((name) => (
					<ToolIconButton
						key={name}
						icon={icons[name]}
						selected={name === chosen}
						onClick={() => {
							shape.value = name;
							subject.show();
						}}
					/>
				))}
			</Strip>
		</SubjectTabs>
	);
}
