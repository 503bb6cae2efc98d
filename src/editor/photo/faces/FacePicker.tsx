import { type ReactNode, useState } from "react";
import type { FoundFace } from "../../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { useValue } from "../../../ui/useNotifier.ts";
import { FacesOnPicture } from "../../faces/FacesOnPicture.tsx";
import { leftFirst } from "../../faces/leftFirst.ts";
import { ControlsToCome } from "../../tools/ControlsToCome.tsx";
import { useBeforeKeep } from "../../tools/useBeforeKeep.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import { useWholeInSight } from "../useWholeInSight.ts";
import { CloseView } from "./CloseView.tsx";
import styles from "./FacePicker.module.css";
import { facesOf } from "./facesOf.ts";
import { useFoundFaces } from "./useFoundFaces.ts";

interface FacePickerProps {
	/** The tool works on more than the face: the whole photo stays in sight. */
	staysAway?: boolean;
	/** The tool's controls for the chosen face; there is none while they are looked for. */
	children: (face?: FoundFace) => ReactNode;
}

/** Asks which face a tool is for, where there are several; without any, the tool ends. */
export function FacePicker({ staysAway = false, children }: FacePickerProps) {
	const session = usePhotoSession();
	const size = useValue(session.size);
	const [faces, setFaces] = useState<readonly FoundFace[]>();
	const [chosen, setChosen] = useState<FoundFace>();
	useFoundFaces(facesOf, (faces) => {
		setFaces(leftFirst(faces));
		if (faces.length === 1) setChosen(faces[0]);
		return faces.length > 0;
	});

	if (chosen)
		return (
			<>
				{!staysAway && <CloseView face={chosen} />}
				{children(chosen)}
			</>
		);
	if (!faces) return <ControlsToCome>{children()}</ControlsToCome>;
	return (
		<div className={styles.panel}>
			{faces.length > 1 && (
				<FaceQuestion
					ratio={size.width / size.height}
					faces={faces}
					onChoose={setChosen}
				/>
			)}
		</div>
	);
}

interface FaceQuestionProps {
	ratio: number;
	faces: readonly FoundFace[];
	onChoose: (face: FoundFace) => void;
}

function FaceQuestion({ ratio, faces, onChoose }: FaceQuestionProps) {
	const { toolbox } = usePhotoSession();
	useWholeInSight();
	// Nothing was done yet that ✓ could keep.
	useBeforeKeep(toolbox, async () => {
		toolbox.refuse(appStrings.tapOnFace);
		return false;
	});
	return (
		<>
			<FacesOnPicture
				toolbox={toolbox}
				ratio={ratio}
				faces={faces}
				isChosen={() => false}
				onTap={(face) => {
					toolbox.refusal.value = undefined;
					onChoose(face);
				}}
			/>
			<p>{appStrings.tapOnFace}</p>
		</>
	);
}
