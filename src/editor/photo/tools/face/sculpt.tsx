/*
 * Reshapes a face feature by feature. Tabs choose a group, the strip a feature in it, and the
 * slider a value for that feature. The values gather in one map that lasts as long as the panel,
 * and a move of the slider sends those that differ from 0 together as a single `sculpt` retouch.
 * That way earlier features stay in effect while another one is being changed.
 */
import { useState } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { FaceCode } from "../../../../../engine/photo/retouch/face/sculpt.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { Strip } from "../../../../ui/components/Strip.tsx";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import { ToolIconButton } from "../../../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../../../ui/icons/drawings.ts";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { balance } from "../../../../ui/valueRange.ts";
import { PanelRows } from "../../../tools/PanelRows.tsx";
import { FacePicker } from "../../faces/FacePicker.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/** Other proportions of a face. */
export const sculpt: PhotoTool = {
	name: "sculpt",
	icon: "sculpt",
	remoteFlag: "is_facial",
	keepsOnLeave: true,
	Panel: () => <FacePicker>{(face) => <SculptPanel face={face} />}</FacePicker>,
};

/**
 * Group, then the code of a feature, then its icon, which often has another name than the code.
 * The order here is the order on the screen, and the first feature of a group is the one selected
 * when its tab is opened. Group names are also keys of `appStrings`, so a new group needs a text
 * of the same name.
 */
const groups = {
	face: {
		faceHorSize: "faceHorSize",
		faceChinSize: "faceChinHorSize",
		faceChinVerSize: "faceChinVerSize",
		faceCheekboneSize: "faceCheekboneSize",
		faceForeheadSize: "faceForeheadVerSize",
	},
	eyes: {
		eyesSize: "eyesSize",
		eyesVerSize: "eyesVerSize",
		eyesSeperation: "eyesSeperation",
		eyesAngle: "eyesAngle",
		eyesBallHor: "irisHorizontal",
		eyesBallVer: "irisVertical",
	},
	nose: {
		noseHorSize: "noseHorSize",
		noseVerSize: "noseVerSize",
		noseBridgeHorSize: "noseBridge",
		noseTipHorSize: "noseCartilageSize",
		noseTipVerSize: "noseTipVerSize",
		noseHoleSize: "noseHoleSize",
	},
	lips: {
		lipsSize: "lipsSize",
		lipsSmile: "lipsSmile",
		lipsUpperSize: "lipsUpperSize",
		lipsLowerSize: "lipsLowerSize",
		lipsVerPos: "lipsVerPos",
	},
	eyebrows: {
		eyebrowVerPos: "eyebrowVerPos",
		eyebrowMidPos: "eyebrowMidPos",
		eyebrowAngle: "eyebrowAngle",
		eyebrowVerSize: "eyebrowVerSize",
		eyebrowSeperation: "eyebrowSeperation",
	},
	ears: { earsSize: "earSize", earsRotation: "earRotate" },
	headRotation: {
		rotationHorizontal: "rotationHorizontal",
		rotationVertical: "rotationVertical",
	},
} as const satisfies Record<string, Partial<Record<FaceCode, IconName>>>;

type GroupName = keyof typeof groups;
const groupNames = Object.keys(groups) as GroupName[];

function SculptPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	const [group, setGroup] = useState<GroupName>("face");
	// Has to be a feature of the group above; otherwise no icon is found for it, and the slider
	// stands there without a label.
	const [feature, setFeature] = useState<FaceCode>("faceHorSize");
	const [values] = useState(() => new Map<FaceCode, ValueNotifier<number>>());
	// A feature gets its notifier when it is first selected. It goes into the map during the same
	// render, so later renders hand the slider the same one, with its value.
	const value = values.get(feature) ?? new ValueNotifier(0);
	values.set(feature, value);
	const set = (to: number) => {
		if (!face) return;
		value.value = to;
		// The inner `value` is a number and hides the notifier outside. With `faceHorSize` at 20,
		// `eyesSize` at 0 and `lipsSmile` at -10, just the first and the last are sent.
		const changed = [...values].flatMap(([name, { value }]) =>
			value ? [[name, value]] : [],
		);
		// Once everything is back at 0, the session gets false rather than an empty retouch.
		session.tryRetouch(
			changed.length > 0 && {
				kind: "sculpt",
				mesh: face.points,
				values: Object.fromEntries(changed),
			},
		);
	};
	// `Object.entries` knows its keys as plain strings; the cast gives them back the types that
	// `groups` was checked against.
	const features = Object.entries(groups[group]) as [FaceCode, IconName][];
	const icon = features.find(([name]) => name === feature)?.[1];
	return (
		<PanelRows>
			<SliderRow
				label={icon ? iconLabelOf(icon) : ""}
				range={balance}
				value={value}
				onInput={set}
				onChange={set}
			/>
			<Strip label={appStrings[group]} selected={feature}>
				{features.map(([name, icon]) => (
					<ToolIconButton
						key={name}
						icon={icon}
						selected={name === feature}
						changed={!!values.get(name)?.value}
						onClick={() => setFeature(name)}
					/>
				))}
			</Strip>
			<Tabs
				label={appStrings.faceSculpt}
				tabs={groupNames.map((id) => ({ id, label: appStrings[id] }))}
				selected={group}
				onSelect={(id) => {
					setGroup(id);
					// Goes together with the group, so that the slider does not stay on a feature
					// the strip no longer shows. Coming back to a group starts at its first
					// feature again, but the values set there are still in the map.
					setFeature(Object.keys(groups[id])[0] as FaceCode);
				}}
			/>
		</PanelRows>
	);
}
