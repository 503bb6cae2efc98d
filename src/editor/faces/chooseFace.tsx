import { useEffect, useRef, useState } from "react";
import type { FoundFace } from "../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { DialogFrame } from "../../ui/overlay/DialogFrame.tsx";
import { showAppDialog } from "../../ui/overlay/dialogs.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import styles from "./chooseFace.module.css";
import { squareAround } from "./squareAround.ts";

/**
 * Asks which face of a photo is meant; where there is only one, that is it. Nothing when the
 * user cancels.
 */
export async function chooseFace(
	photo: ImageBitmap,
	faces: readonly FoundFace[],
): Promise<FoundFace | undefined> {
	if (faces.length < 2) return faces[0];
	return await showAppDialog<FoundFace>((close) => (
		<FaceChoice photo={photo} faces={faces} onDone={close} />
	));
}

interface FaceChoiceProps {
	photo: ImageBitmap;
	faces: readonly FoundFace[];
	onDone: (face?: FoundFace) => void;
}

const whole = { x: 0, y: 0, width: 1, height: 1 };

function FaceChoice({ photo, faces, onDone }: FaceChoiceProps) {
	const [chosen, setChosen] = useState(faces[0]);
	return (
		<DialogFrame width={420}>
			<Part photo={photo} part={whole} className={styles.photo} />
			<h2 className={styles.title}>{appStrings.pickSuitableFace}</h2>
			<div className={styles.faces}>
				{faces.map((face, index) => (
					<button
						key={`${face.box.x} ${face.box.y}`}
						type="button"
						className={styles.face}
						aria-label={`${appStrings.face} ${index + 1}`}
						aria-pressed={face === chosen}
						onClick={() => setChosen(face === chosen ? undefined : face)}
					>
						<Part photo={photo} part={squareAround(face, photo)} />
						{face === chosen && <Icon name="done" size={24} />}
					</button>
				))}
			</div>
			<div className={styles.buttons}>
				<Button kind="tonal" tone="neutral" onClick={() => onDone()}>
					{appStrings.cancel}
				</Button>
				<Button
					kind={chosen ? "filled" : "tonal"}
					onClick={() => {
						if (chosen) onDone(chosen);
						else void showErrorToast(appStrings.selectAtLeastOneFace);
					}}
				>
					{appStrings.done}
				</Button>
			</div>
		</DialogFrame>
	);
}

interface PartProps {
	photo: ImageBitmap;
	part: FoundFace["box"];
	className?: string;
}

const mostPixels = 800;

/** A part of a photo. */
function Part({ photo, part, className }: PartProps) {
	const canvas = useRef<HTMLCanvasElement>(null);
	useEffect(() => {
		const context = canvas.current?.getContext("2d");
		if (!context) return;
		const [width, height] = [
			part.width * photo.width,
			part.height * photo.height,
		];
		const scale = Math.min(1, mostPixels / Math.max(width, height));
		context.canvas.width = width * scale;
		context.canvas.height = height * scale;
		context.drawImage(
			photo,
			part.x * photo.width,
			part.y * photo.height,
			width,
			height,
			0,
			0,
			width * scale,
			height * scale,
		);
	}, [photo, part]);
	return <canvas ref={canvas} className={className} />;
}
