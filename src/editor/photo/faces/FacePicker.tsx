import { type ReactNode, useEffect, useState } from "react";
import type { FoundFace } from "../../../../engine/models/findFaces.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
import { useValue } from "../../../ui/useNotifier.ts";
import { NothingFoundError } from "../../tools/nothingFound.ts";
import { OnPicture } from "../../tools/OnPicture.tsx";
import { usePhotoSession } from "../usePhotoSession.ts";
import styles from "./FacePicker.module.css";
import { faceAt } from "./faceAt.ts";
import { facesOf } from "./facesOf.ts";
import { useCloseView } from "./useCloseView.ts";

interface FacePickerProps {
	/** The tool works on as many faces as the user likes. */
	several?: boolean;
	/** The tool's controls for the chosen faces. */
	children: (faces: readonly FoundFace[]) => ReactNode;
}

/** Asks which face a tool is for, where there are several; without any, the tool ends. */
export function FacePicker({ several = false, children }: FacePickerProps) {
	const session = usePhotoSession();
	const [faces, setFaces] = useState<readonly FoundFace[]>([]);
	const [chosen, setChosen] = useState<readonly FoundFace[]>([]);
	const [isDone, setDone] = useState(false);
	const choose = (chosen: readonly FoundFace[], of = faces) => {
		setChosen(chosen);
		if (!several ? chosen.length : chosen.length === of.length) setDone(true);
	};

	// biome-ignore lint/correctness/useExhaustiveDependencies: once, when the tool opens
	useEffect(() => {
		const tool = session.toolbox.open.value;
		void session
			.work(appStrings.lookingForFaces, async ({ onProgress }) => {
				const faces = await facesOf(session, onProgress);
				if (faces.length) return faces;
				throw new NothingFoundError(appStrings.noFaceFound, "photo");
			})
			.then((faces) => {
				if (session.toolbox.open.value !== tool) return;
				if (!faces) return session.toolbox.drop();
				setFaces(faces);
				if (faces.length === 1) choose(faces, faces);
			});
	}, [session]);

	useCloseView(isDone && chosen.length === 1 ? chosen[0] : undefined);
	if (isDone) return children(chosen);
	return (
		<div className={styles.panel}>
			{faces.length > 1 && (
				<>
					<FacesOnPicture
						faces={faces}
						chosen={chosen}
						onTap={(face) =>
							choose(
								chosen.includes(face)
									? chosen.filter((other) => other !== face)
									: [...chosen, face],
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

interface FacesOnPictureProps {
	faces: readonly FoundFace[];
	chosen: readonly FoundFace[];
	onTap: (face: FoundFace) => void;
}

/** Two arcs around each face; a tap on one, or close to it, means that face. */
function FacesOnPicture({ faces, chosen, onTap }: FacesOnPictureProps) {
	const { toolbox, size } = usePhotoSession();
	const { width, height } = useValue(size);
	return (
		<OnPicture toolbox={toolbox}>
			{/* biome-ignore lint/a11y/useKeyWithClickEvents: keys reach the buttons inside */}
			{/* biome-ignore lint/a11y/noStaticElementInteractions: the buttons are inside */}
			<div
				className={styles.picture}
				data-one-finger
				onClick={({ clientX, clientY, currentTarget, target }) => {
					if (target !== currentTarget) return;
					const box = currentTarget.getBoundingClientRect();
					const place = {
						x: (clientX - box.left) / box.width,
						y: (clientY - box.top) / box.height,
					};
					const face = faces[faceAt(faces, place, width / height) ?? -1];
					if (face) onTap(face);
					else void showErrorToast(appStrings.tapOnFace);
				}}
			>
				{faces.map((face, index) => (
					<button
						key={`${face.box.x} ${face.box.y}`}
						type="button"
						className={styles.face}
						aria-label={`${appStrings.face} ${index + 1}`}
						aria-pressed={chosen.includes(face)}
						style={{
							left: `${face.box.x * 100}%`,
							top: `${face.box.y * 100}%`,
							width: `${face.box.width * 100}%`,
							height: `${face.box.height * 100}%`,
						}}
						onClick={({ detail }) => {
							// Fingers are heard by the picture: faces may overlap.
							if (!detail) onTap(face);
						}}
					/>
				))}
			</div>
		</OnPicture>
	);
}
