import { type ReactNode, useState } from "react";
import type { FoundFace } from "../../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { useValue } from "../../../ui/useNotifier.ts";
import { FacesOnPicture } from "../../faces/FacesOnPicture.tsx";
import { ControlsToCome } from "../../tools/ControlsToCome.tsx";
import { usePhotoSession } from "../usePhotoSession.ts";
import { CloseView } from "./CloseView.tsx";
import styles from "./FacePicker.module.css";
import { useFoundFaces } from "./useFoundFaces.ts";

interface FacePickerProps {
	/** The tool works on as many faces as the user likes. */
	several?: boolean;
	/** The tool works on more than the face: the whole photo stays in sight. */
	staysAway?: boolean;
	/** The tool's controls for the chosen faces; there are none while they are looked for. */
	children: (faces: readonly FoundFace[]) => ReactNode;
}

/** Asks which face a tool is for, where there are several; without any, the tool ends. */
export function FacePicker({
	several = false,
	staysAway = false,
	children,
}: FacePickerProps) {
	const session = usePhotoSession();
	const size = useValue(session.size);
	const [faces, setFaces] = useState<readonly FoundFace[]>();
	const [chosen, setChosen] = useState<readonly FoundFace[]>([]);
	const [isDone, setDone] = useState(false);
	const choose = (chosen: readonly FoundFace[], of: readonly FoundFace[]) => {
		setChosen(chosen);
		if (!several ? chosen.length : chosen.length === of.length) setDone(true);
	};

	useFoundFaces((faces) => {
		setFaces(faces);
		if (faces.length === 1) choose(faces, faces);
	});

	const [only] = chosen;
	if (isDone)
		return (
			<>
				{chosen.length === 1 && only && !several && !staysAway && (
					<CloseView face={only} />
				)}
				{children(chosen)}
			</>
		);
	if (!faces) return <ControlsToCome>{children([])}</ControlsToCome>;
	return (
		<div className={styles.panel}>
			{faces.length > 1 && (
				<>
					<FacesOnPicture
						toolbox={session.toolbox}
						ratio={size.width / size.height}
						faces={faces}
						isChosen={(face) => chosen.includes(face)}
						onTap={(face) =>
							choose(
								chosen.includes(face)
									? chosen.filter((other) => other !== face)
									: [...chosen, face],
								faces,
							)
						}
					/>
					<p>{appStrings.tapOnFace}</p>
					{several && (
						<Button
							size="small"
							disabled={!chosen.length}
							onClick={() => setDone(true)}
						>
							{appStrings.next}
						</Button>
					)}
				</>
			)}
		</div>
	);
}
