import { useEffect } from "react";
import type { FoundFace } from "../../../../engine/models/findFaces.ts";
import { atRest, keepInside } from "../../../ui/zoom/viewTransform.ts";
import { usePhotoSession } from "../usePhotoSession.ts";

/** So many widths of a face are seen around it, on each side. */
const around = 0.5;
const mostScale = 8;

/** Shows a face up close until the tool ends; the user can still move and zoom the picture. */
export function useCloseView(face: FoundFace | undefined): void {
	const { toolbox, view } = usePhotoSession();
	useEffect(() => {
		const photo = toolbox.picture.value;
		const place = photo?.closest<HTMLElement>("[data-picture]");
		if (!face || !photo || !place) return;
		const { x, y, width, height } = face.box;
		// The panel takes its room while it comes up.
		const sizes = new ResizeObserver(() => {
			const { clientWidth, clientHeight } = photo;
			const side = width * clientWidth * around * 2;
			const { clientWidth: placeWidth, offsetHeight } = place;
			const placeHeight =
				offsetHeight -
				Number.parseFloat(getComputedStyle(place).paddingBlockEnd);
			const scale = Math.min(
				placeWidth / (width * clientWidth + side),
				placeHeight / (height * clientHeight + side),
			);
			view.value = keepInside(
				{
					x: (0.5 - x - width / 2) * clientWidth * scale,
					y: (0.5 - y - height / 2) * clientHeight * scale,
					scale,
				},
				...([placeWidth, placeHeight, mostScale] as const),
			);
		});
		sizes.observe(photo);
		return () => {
			sizes.disconnect();
			view.value = atRest;
		};
	}, [face, toolbox, view]);
}
