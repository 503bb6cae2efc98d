/*
 * Warps the photo in two ways: a finger pushes it about, or a slider grows what lies in a movable
 * frame. The mode is React state, while the frame and the slider value live in notifiers that
 * gestures write directly. On each change the unfinished stretch is joined to those already done,
 * and the whole list is tried on the session. The history stores complete panel states, so undo
 * and redo bring back mode, frame and slider together with the photo.
 */
import { useEffect, useState } from "react";
import type { Stretch } from "../../../../../engine/photo/retouch/geometry.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { Strip } from "../../../../ui/components/Strip.tsx";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import { ToolIconButton } from "../../../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../../../ui/icons/drawings.ts";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { amount, balance, type ValueRange } from "../../../../ui/valueRange.ts";
import { atRest } from "../../../../ui/zoom/viewTransform.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import styles from "./geometry.module.css";
import { PushLayer } from "./PushLayer.tsx";
import { StretchFrame } from "./StretchFrame.tsx";
import {
	type StretchArea,
	type StretchShape,
	withinPhoto,
} from "./stretchArea.ts";
import { Stretches } from "./stretches.ts";

/** Stretches parts of the photo, or moves them with a finger. */
export const geometry: PhotoTool = {
	name: "geometry",
	icon: "stretch",
	remoteFlag: "is_basic_edits",
	keepsOnLeave: true,
	Panel: GeometryPanel,
};

/** Bands stretch along one direction; no photo is as wide as this. */
const endless = 100;

const modeNames = [
	"stretchVer",
	"stretchHor",
	"stretchCircular",
	"stretchCurvyInwards",
	"stretchCurvyOutwards",
] as const;
type Mode = (typeof modeNames)[number];

interface FramedMode {
	icon: IconName;
	shape: StretchShape;
	range: ValueRange;
	/** Half axes of the frame at first. */
	across: number;
	down: number;
	/** How far it stretches at most. */
	wider: number;
	higher: number;
}

/**
 * The withinPhoto function leaves across alone for rows and down alone for columns, so endless
 * survives there, while other half axes are cut to fit. A zero in wider or higher means no growth
 * that way, and a negative one turns growth into narrowing.
 */
const modes: Readonly<Record<Mode, FramedMode>> = {
	stretchVer: {
		icon: "stretchLinearVer",
		shape: "rows",
		range: balance,
		across: endless,
		down: 0.3,
		wider: 0,
		higher: 0.45,
	},
	stretchHor: {
		icon: "stretchLinearHor",
		shape: "columns",
		range: balance,
		across: 0.3,
		down: endless,
		wider: 0.45,
		higher: 0,
	},
	stretchCircular: {
		icon: "stretchCircular",
		shape: "round",
		range: balance,
		across: 0.25,
		down: 0.25,
		wider: 0.4,
		higher: 0.4,
	},
	stretchCurvyInwards: {
		icon: "curveIn",
		shape: "oval",
		range: amount,
		across: 0.22,
		down: 0.3,
		wider: -0.5,
		higher: 0,
	},
	stretchCurvyOutwards: {
		icon: "curveOut",
		shape: "oval",
		range: amount,
		across: 0.22,
		down: 0.3,
		wider: 0.45,
		higher: 0,
	},
};

const forces = { stretchModerate: 0.6, stretchAggresive: 1 } as const;
type Force = keyof typeof forces;

/** All that the panel shows, and what the photo has got before that. */
interface Stretched {
	done: readonly Stretch[];
	mode: Mode | "stretchDrag";
	area: StretchArea;
	/** Of the slider. */
	value: number;
}

/**
 * Pushing shows no frame, so the half axes are zero here; areaOf puts those of a mode in their
 * place.
 */
const middle: StretchArea = { x: 0.5, y: 0.5, across: 0, down: 0, angle: 0 };

const atFirst: Stretched = {
	done: [],
	mode: "stretchDrag",
	area: middle,
	value: 0,
};

/** Where a frame is at first. */
const areaOf = ({ shape, across, down }: FramedMode, height: number) =>
	withinPhoto({ ...middle, across, down }, shape, height);

/** What the photo gets of all that. */
function stretchesOf({ done, mode, area, value }: Stretched) {
	// At zero the slider adds nothing, not even a stretch of size zero, so a mode that was merely
	// chosen leaves the list as it was.
	if (mode === "stretchDrag" || !value) return done;
	const { range, wider, higher } = modes[mode];
	// Growth follows the slider evenly: in stretchVer, half of range.max gives a share of 0.5, so
	// higher becomes 0.225 and wider stays 0. A value below zero flips the sign.
	const share = value / range.max;
	const size = { wider: wider * share, higher: higher * share };
	return [...done, { kind: "grow", ...area, ...size } as const];
}

/**
 * Compares what the photo gets, not the panel: two states with different frames are alike as long
 * as both sliders stand at zero.
 */
const looksLike = (one: Stretched, other: Stretched) =>
	JSON.stringify(stretchesOf(one)) === JSON.stringify(stretchesOf(other));

function GeometryPanel() {
	const session = usePhotoSession();
	const [mode, setMode] = useState(atFirst.mode);
	const [force, setForce] = useState<Force>("stretchModerate");
	const [area] = useState(() => new ValueNotifier(atFirst.area));
	const [value] = useState(() => new ValueNotifier(atFirst.value));

	const show = (stretches: readonly Stretch[]) =>
		session.tryRetouch(stretches.length > 0 && { kind: "geometry", stretches });
	// Only undo and redo run this callback; add and replace don't. It is the one from the first
	// render, so it must work from the state it is given and not from mode, which would be
	// outdated.
	const [steps] = useState(
		() =>
			new Stretches(atFirst, (state) => {
				setMode(state.mode);
				area.value = state.area;
				value.value = state.value;
				show(stretchesOf(state));
			}),
	);
	// Finished stretches come from the history, the rest from the panel as it stands now, which
	// may be ahead of the history during a gesture.
	const held = (): Stretched => ({
		done: steps.now.done,
		mode,
		area: area.value,
		value: value.value,
	});
	const follow = () => show(stretchesOf(held()));
	/** The finger is up. */
	const settle = () => {
		const next = held();
		// Moving a frame while the slider is at zero changes no pixel. Replacing the current state
		// then remembers the frame without an undo step that would seem to do nothing, and later
		// states stay there for redo.
		if (looksLike(next, steps.now)) steps.replace(next);
		else steps.add(next);
		follow();
	};
	const choose = (mode: Stretched["mode"]) => {
		// Read before area and value are overwritten: the stretch tried so far joins the finished
		// ones here and would otherwise be lost on changing the mode.
		const done = stretchesOf(held());
		const { width, height } = session.size.value;
		// The height is given by the width: a photo of 3000 by 1000 has 1/3, so the 0.3 of
		// stretchVer is cut to 1/6.
		area.value =
			mode === "stretchDrag" ? middle : areaOf(modes[mode], height / width);
		value.value = 0;
		setMode(mode);
		// The frame stands in the middle of the whole photo.
		if (mode !== "stretchDrag") session.view.value = atRest;
		// With the value at 0 this state yields just done, which is what the photo shows already,
		// so it takes the place of the current step.
		steps.replace({ done, mode, area: area.value, value: 0 });
	};
	const set = (to: number) => {
		value.value = to;
		follow();
	};
	useEffect(() => {
		const { toolbox } = session;
		toolbox.steps.value = steps;
		return () => {
			toolbox.steps.value = undefined;
		};
	}, [session, steps]);

	return (
		<div className={styles.panel}>
			<OnPicture toolbox={session.toolbox}>
				{mode === "stretchDrag" ? (
					<PushLayer
						force={forces[force]}
						onPush={(pushes) => show([...steps.now.done, ...pushes])}
						onEnd={(pushes) => {
							// A touch that pushed nothing must not leave an empty undo step or cut
							// off what could be redone.
							if (!pushes.length) return;
							const done = [...steps.now.done, ...pushes];
							steps.add({ ...steps.now, done });
						}}
					/>
				) : (
					<StretchFrame
						key={mode}
						area={area}
						shape={modes[mode].shape}
						onMove={() => value.value && follow()}
						onEnd={settle}
					/>
				)}
			</OnPicture>
			{mode === "stretchDrag" ? (
				<Tabs
					segmented
					label={appStrings.intensity}
					tabs={[
						{ id: "stretchModerate", label: appStrings.stretchModerate },
						{ id: "stretchAggresive", label: appStrings.stretchStrong },
					]}
					selected={force}
					onSelect={setForce}
				/>
			) : (
				<SliderRow
					label={iconLabelOf(modes[mode].icon)}
					range={modes[mode].range}
					value={value}
					onInput={set}
					onChange={(to) => {
						// Must come before settle, which reads the value back through held.
						value.value = to;
						settle();
					}}
				/>
			)}
			<Strip label={appStrings.stretch} selected={mode}>
				<ToolIconButton
					icon="dragModerate"
					label={appStrings.drag}
					selected={mode === "stretchDrag"}
					onClick={() => choose("stretchDrag")}
				/>
				{modeNames.map((name) => (
					<ToolIconButton
						key={name}
						icon={modes[name].icon}
						selected={name === mode}
						onClick={() => choose(name)}
					/>
				))}
			</Strip>
		</div>
	);
}
