import { useEffect, useEffectEvent, useRef } from "react";
import type { FoundFace } from "../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { followFinger } from "../../ui/zoom/followFinger.ts";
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
	/** Where there is no face; without it, the user is asked to tap on one. */
	onTapElsewhere?: (place: Place) => void;
}

interface Place {
	x: number;
	y: number;
}

/** The next head may be so near to a face, by its size. */
const nextHead = 0.75;

/** Two arcs around each face; a tap on one, or close to it, means that face. */
export function FacesOnPicture<E, F extends Face>({
	toolbox,
	ratio,
	faces,
	isChosen,
	onTap,
	onTapElsewhere,
}: FacesOnPictureProps<E, F>) {
	const picture = useValue(toolbox.picture);
	const layer = useRef<HTMLDivElement>(null);
	const tap = useEffectEvent((place: Place) => {
		const reach = onTapElsewhere && nextHead;
		const face = faces[faceAt(faces, place, ratio, reach) ?? -1];
		if (face) onTap(face);
		else if (onTapElsewhere) onTapElsewhere(place);
		else void showErrorToast(appStrings.tapOnFace);
	});
	useEffect(() => {
		if (!picture || !layer.current) return;
		let place = { x: 0, y: 0 };
		return followFinger(layer.current, {
			onMove: (x, y) => {
				place = { x, y };
			},
			onEnd: (isUp) => isUp && tap(place),
		});
	}, [picture]);
	return (
		<OnPicture toolbox={toolbox}>
			<div ref={layer} className={styles.picture} data-one-finger>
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
