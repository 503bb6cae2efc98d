import type { FoundFace } from "../../../engine/models/findFaces.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { OnPicture } from "../tools/OnPicture.tsx";
import type { Toolbox } from "../tools/toolbox.ts";
import styles from "./FacesOnPicture.module.css";
import { faceAt } from "./faceAt.ts";

type Face = Pick<FoundFace, "box">;

interface FacesOnPictureProps<E, F extends Face> {
	toolbox: Toolbox<E>;
	/** Of the picture: its width by its height. */
	ratio: number;
	faces: readonly F[];
	isChosen: (face: F) => boolean;
	onTap: (face: F) => void;
}

/** Two arcs around each face; a tap on one, or close to it, means that face. */
export function FacesOnPicture<E, F extends Face>({
	toolbox,
	ratio,
	faces,
	isChosen,
	onTap,
}: FacesOnPictureProps<E, F>) {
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
					const face = faces[faceAt(faces, place, ratio) ?? -1];
					if (face) onTap(face);
					else void showErrorToast(appStrings.tapOnFace);
				}}
			>
				{faces.map((face, index) => (
					<button
						// biome-ignore lint/suspicious/noArrayIndexKey: faces move, and have no names
						key={index}
						type="button"
						className={styles.face}
						aria-label={`${appStrings.face} ${index + 1}`}
						aria-pressed={isChosen(face)}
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
