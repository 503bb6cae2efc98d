/*
 * Offers the panel that hides faces in a clip: faces are shown on the picture for tapping, with a
 * slider for the strength and one for the part of the clip. The blur's settings live in the
 * project's clip and not in the panel; each tap or slider builds a changed config, which is
 * written back and then read again on the next render. Choices the panel makes by itself go
 * through keep, those of the user through choose, and two refs remember which kind came last.
 */
import { useEffect, useMemo, useRef, useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import {
	type FaceBlurConfig,
	faceBlurConfigOf,
	isEverybody,
} from "../../../project/clips/faceBlurConfig.ts";
import {
	changeItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import { isPicture, type TimelineItem } from "../../../project/timelineItem.ts";
import { AutoFitText } from "../../../ui/components/AutoFitText.tsx";
import { Button } from "../../../ui/components/Button.tsx";
import type { Range } from "../../../ui/components/RangeSlider.tsx";
import { SliderRow } from "../../../ui/components/SliderRow.tsx";
import { formatMinutesSeconds } from "../../../ui/formatMinutesSeconds.ts";
import { amount } from "../../../ui/valueRange.ts";
import { FacesOnPicture } from "../../faces/FacesOnPicture.tsx";
import { useKeepsOnLeave } from "../../tools/useKeepsOnLeave.ts";
import { type FaceInSight, pointAtFace } from "../faces/faceChoice.ts";
import {
	hiddenFacesPart,
	turnsForFaces,
} from "../timeline/goesAlong/hiddenFaces.ts";
import { playedSecAt } from "../timeline/times/filmPart.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { useClipRange } from "./controls/useClipRange.tsx";
import { useFacesInSight } from "./controls/useFacesInSight.ts";
import styles from "./faceBlur.module.css";
import type { PanelTool } from "./tool.ts";

/** Makes chosen faces unrecognisable for as long as the clip shows them. */
export const faceBlur: PanelTool = {
	name: "faceBlur",
	editName: "face blur",
	icon: "faceBlur",
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	isolatesItem: true,
	hidesTimeline: true,
	Panel: () => {
		const { selectedItem } = useEditorSession();
		// Holds on to the clip that was selected at the start, so a later change of selection
		// doesn't swap it under the open panel.
		const [clip] = useState(selectedItem);
		return clip ? <FaceBlurPanel opened={clip} /> : null;
	},
};

function FaceBlurPanel({ opened }: { opened: TimelineItem }) {
	const session = useEditorSession();
	const before = hiddenFacesPart(opened);
	// Kept in state for its identity as much as its value: comparing range with it later tells
	// whether the slider was moved.
	const [known] = useState<Range>(before ?? [0, opened.durationSec]);
	const { clip, range, slider } = useClipRange(known);
	const shown = clip ?? opened;
	const { faces, areAll, isLooking, timeSec, headAt, retry, ...doubts } =
		useFacesInSight(shown);
	// Undefined while nothing is hidden, and the panel then shows a hint in place of the strength
	// slider.
	const config = hiddenFacesPart(shown) && faceBlurConfigOf(shown);
	const strength = useMemo(() => new ValueNotifier(0), []);
	strength.value = config?.blurRadius ?? 0;

	// The only face is chosen by itself.
	const isOwnChoice = useRef(false);
	// Read through a function, so that leaving sees the ref as it is then and not as it was when
	// rendered.
	useKeepsOnLeave(session.toolbox, () => isOwnChoice.current);

	const [from, to] = range;
	// An end within 0.01 seconds of the clip's own is left open: in a clip of 10 seconds, 0.005 to
	// 9.995 sets neither time.
	const chosenPart = {
		startTime: from > 0.01 ? from : undefined,
		endTime: to < shown.durationSec - 0.01 ? to : undefined,
	};
	// One that nobody moves may reach beyond the clip's ends.
	const part = config && range === known ? {} : chosenPart;
	// The part is spread after the config, so a moved slider replaces stored times while an empty
	// part leaves them alone. Passing undefined takes the blur off the clip. The turns are read
	// from the clip as it is in the project at that moment.
	const changeTo =
		(changed: FaceBlurConfig | undefined) => (project: ProjectState) =>
			changeItem(project, opened.clipId, (clip) => ({
				...clip,
				faceBlurConfig: changed && {
					...changed,
					...part,
					turns: turnsForFaces(clip) || undefined,
				},
			}));
	const keep = (changed: FaceBlurConfig | undefined) => {
		session.change(changeTo(changed));
		void session.sync.scheduleTimelineSync();
	};
	// The flag is set before the change, and it stays set for as long as the panel is open.
	const choose = (changed: FaceBlurConfig | undefined) => {
		isOwnChoice.current = true;
		keep(changed);
	};

	// Nobody else can be meant. Who taps on it then wants it hidden, too: they may not have seen it yet.
	const isOffered = useRef(false);
	const [only, ...others] = faces ?? [];
	// A clip that came with hidden faces is left out, since somebody has already chosen there.
	const isClear = only && !others.length && !before;
	// biome-ignore lint/correctness/useExhaustiveDependencies: once, when all faces are known
	useEffect(() => {
		// Waits until all faces are known: the first one found might not stay the only one. An
		// existing config is left as it is.
		if (!areAll || !isClear || config) return;
		// Goes with keep below and not choose, so this offer doesn't count as the user's own
		// choice.
		isOffered.current = true;
		keep(pointAtFace(config, only, timeSec));
	}, [areAll]);

	// In another photo than before, everything is hidden until somebody has looked for faces.
	const areToBeChosen =
		isPicture(shown) && faces && config?.targetFaces.some(isEverybody);
	// biome-ignore lint/correctness/useExhaustiveDependencies: once, when all faces are known
	useEffect(() => {
		if (!areToBeChosen || !config) return;
		const targetFaces = faces.map(({ box }) => box);
		// Without any face there is nothing to aim at, and the config is removed instead of being
		// kept with an empty list.
		keep(targetFaces.length ? { ...config, targetFaces } : undefined);
	}, [areToBeChosen]);
	const tap = (face: FaceInSight) => {
		// The first tap on a face that was offered keeps the config and makes it the user's own; a
		// second one goes through pointAtFace. Any tap ends the offer, also one on another face.
		const isMeant = isOffered.current && face.isBlurred;
		isOffered.current = false;
		choose(isMeant ? config : pointAtFace(config, face, timeSec));
	};

	// biome-ignore lint/correctness/useExhaustiveDependencies: only another part counts
	useEffect(() => {
		// On the first render the range is still the known one, so opening the panel changes
		// nothing. Afterwards the same config is written again, with the new part.
		if (config && range !== known) choose(config);
	}, [range]);

	// Turns a time in the clip's file into one in the whole film: what plays 2 seconds into a clip
	// that starts at 5 is shown as 00:07.
	const timeAt = (sourceSec: number) =>
		formatMinutesSeconds(shown.startSec + playedSecAt(shown, sourceSec));
	/** What the user had better look at, the worst first. */
	const doubt = () => {
		const { doubt, lostSec, guessedSec, areSomeMissed } = doubts;
		if (doubt) return doubt;
		// Compared with undefined, since a face may be lost at second 0.
		if (lostSec !== undefined)
			return appStrings.faceMayBeSeen({ time: timeAt(lostSec) });
		if (guessedSec !== undefined)
			return appStrings.othersMayBeHidden({ time: timeAt(guessedSec) });
		return areSomeMissed ? appStrings.someMayBeMissed : "";
	};
	// While the strength slider is dragged, its value goes to session.touch; the final one goes
	// through choose. A final strength of zero removes the config, and the hint returns.
	return (
		<div className={styles.panel}>
			{faces && (
				<FacesOnPicture
					toolbox={session.toolbox}
					ratio={shown.sourceWidth / shown.sourceHeight || 1}
					faces={faces.map((face) => ({
						...face,
						box: {
							x: face.box.cx - face.box.w / 2,
							y: face.box.cy - face.box.h / 2,
							width: face.box.w,
							height: face.box.h,
						},
						face,
					}))}
					isChosen={({ isBlurred }) => isBlurred}
					onTap={({ face }) => tap(face)}
					onTapElsewhere={headAt && ((place) => tap(headAt(place)))}
				/>
			)}
			{config ? (
				<SliderRow
					label={appStrings.blurFaces}
					range={amount}
					value={strength}
					onInput={(blurRadius) =>
						session.touch(changeTo({ ...config, blurRadius }))
					}
					onChange={(blurRadius) =>
						choose(blurRadius ? { ...config, blurRadius } : undefined)
					}
				/>
			) : (
				<div className={styles.hint}>
					{!faces && retry ? (
						<Button size="small" kind="tonal" onClick={retry}>
							{appStrings.retry}
						</Button>
					) : (
						hintFor(faces, isLooking)
					)}
				</div>
			)}
			{slider}
			<p className={styles.note}>
				<AutoFitText mode="fit" lines={2}>
					{doubt()}
				</AutoFitText>
			</p>
		</div>
	);
}

function hintFor(
	faces: readonly FaceInSight[] | undefined,
	isLooking: boolean,
): string {
	// An empty list and faces that aren't known yet are treated alike here; isLooking tells which
	// of the two texts fits.
	if (faces?.length) return appStrings.tapOnFace;
	return isLooking ? appStrings.lookingForFaces : appStrings.noFaceFound;
}
