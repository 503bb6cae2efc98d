/*
 * Looks for heads in the photo, lets the user choose among them, then renders the tool's controls
 * for the chosen ones. While `found` is undefined, the controls are shown as still to come; after
 * that, `isDone` decides between the question and the controls. Next and ✓ both lead from the
 * question to the controls, and choosing again leads back with the choice intact.
 */
import { type ReactNode, useState } from "react";
import type { FacesToHide } from "../../../../engine/models/faces/chooseFaces.ts";
import type { FaceArea } from "../../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { modelEngine } from "../../../native/modelEngine.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { useValue } from "../../../ui/useNotifier.ts";
import { doubtInHeads, pixelsForHeads } from "../../faces/doubtInHeads.ts";
import { FacesOnPicture } from "../../faces/FacesOnPicture.tsx";
import { headAt } from "../../faces/headAt.ts";
import { leftFirst } from "../../faces/leftFirst.ts";
import { ControlsToCome } from "../../tools/ControlsToCome.tsx";
import { PanelRows } from "../../tools/PanelRows.tsx";
import { useHint } from "../../tools/ToolWords.tsx";
import { useBeforeKeep } from "../../tools/useBeforeKeep.ts";
import { oncePerStep } from "../session/oncePerStep.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import { useWholeInSight } from "../useWholeInSight.ts";
import styles from "./FacePicker.module.css";
import { useFoundFaces } from "./useFoundFaces.ts";

/**
 * In shares of the photo's width and height, so this is all of it.
 */
const whole = { x: 0, y: 0, width: 1, height: 1 };

const facesToHide = oncePerStep(async ({ history, size }, onLoading) => {
	const { picture } = await history.detail(whole, pixelsForHeads, size.value);
	return modelEngine.calls.facesToHide(picture, onLoading);
});

interface HeadPickerProps {
	/** The tool's controls for the chosen heads; there are none while they are looked for. */
	children: (heads: readonly FaceArea[]) => ReactNode;
}

/** Asks who shall be hidden; a tap beside all faces means somebody who wasn't found. */
export function HeadPicker({ children }: HeadPickerProps) {
	const session = usePhotoSession();
	useWholeInSight();
	const size = useValue(session.size);
	const [found, setFound] = useState<FacesToHide>();
	const [chosen, setChosen] = useState<readonly FaceArea[]>([]);
	const [isDone, setDone] = useState(false);
	useFoundFaces(facesToHide, (found) => {
		const { faces, faceless } = found;
		// Without faces, entries in `faceless` are enough to go on, as the user can still tap
		// those people.
		if (!faces.length && !faceless.length) return false;
		setFound(found);
		if (faces.length === 1) setChosen(faces);
		// One face and one faceless entry still bring up the question, with the face already
		// chosen; one face alone goes straight to the controls.
		setDone(faces.length === 1 && !faceless.length);
		return true;
	});
	const { toolbox } = session;
	const [isCorrected, setCorrected] = useState(false);
	// A doubt about what was found comes first. The general hint is for users who came back to
	// choose again.
	const doubt =
		(found && doubtInHeads(found)) ??
		(isCorrected ? appStrings.othersMayBeMissed : undefined);
	useHint(toolbox, isDone ? undefined : doubt);
	// ✓ goes on, too: whoever has chosen somebody would else believe them hidden.
	useBeforeKeep(toolbox, async () => {
		// True lets the toolbox go on with keeping, false holds it back. Before anything is found,
		// there is no choice to wait for.
		if (isDone || !found) return true;
		if (chosen.length) setDone(true);
		else toolbox.refuse(appStrings.tapOnFace);
		return false;
	});

	const choose = (heads: readonly FaceArea[]) => {
		// A new choice answers the refusal, which would otherwise stay in sight.
		toolbox.refusal.value = undefined;
		setChosen(heads);
	};

	const chooseAgain = () => {
		// People are tapped where they are seen.
		session.tryEdit(undefined);
		setCorrected(true);
		// `chosen` is left as it is, so the user corrects the choice instead of starting over.
		setDone(false);
	};
	// Made ahead of the returns below because two of them use it; while heads are looked for,
	// `chosen` is still empty.
	const controls = (
		<PanelRows>
			{children(chosen)}
			<Button
				size="small"
				kind="tonal"
				tone="neutral"
				className={styles.again}
				onClick={chooseAgain}
			>
				{appStrings.chooseAgain}
			</Button>
		</PanelRows>
	);
	if (isDone) return controls;
	if (!found) return <ControlsToCome>{controls}</ControlsToCome>;
	const ratio = size.width / size.height;
	const { faces } = found;
	return (
		<div className={styles.panel}>
			<FacesOnPicture
				toolbox={toolbox}
				ratio={ratio}
				faces={leftFirst(faces.map((box) => ({ box })))}
				isChosen={({ box }) => chosen.includes(box)}
				onTap={({ box }) =>
					choose(
						chosen.includes(box)
							? chosen.filter((other) => other !== box)
							: [...chosen, box],
					)
				}
				onTapElsewhere={(place) => {
					const head = headAt(place, found, ratio);
					// The same object goes into both lists, since `includes` compares by identity:
					// a copy would be drawn as not chosen, and a tap on it would add it twice.
					// Being among the faces, the new head can also be tapped out again.
					setFound({ ...found, faces: [...faces, head] });
					choose([...chosen, head]);
				}}
			/>
			<p>{appStrings.tapOnFace}</p>
			{faces.length > 1 && (
				<Button
					size="small"
					kind="tonal"
					tone="neutral"
					disabled={chosen.length === faces.length}
					onClick={() => choose(faces)}
				>
					{appStrings.all}
				</Button>
			)}
			<Button
				size="small"
				disabled={!chosen.length}
				onClick={() => setDone(true)}
			>
				{appStrings.next}
			</Button>
		</div>
	);
}
