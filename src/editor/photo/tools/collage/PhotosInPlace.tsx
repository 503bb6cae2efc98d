import { useRef } from "react";
import {
	alongIn,
	type Collage,
	placeInCollage,
} from "../../../../../engine/photo/collage.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import styles from "./collage.module.css";

interface PhotosInPlaceProps {
	collage: Collage;
	onChange: (photos: Collage["photos"]) => void;
}

/** A finger moves each photo within its place. */
export function PhotosInPlace({ collage, onChange }: PhotosInPlaceProps) {
	const { size } = usePhotoSession();
	const whole = useValue(size);
	const from = useRef({ x: 0, y: 0 });
	return (
		<div className={styles.places}>
			{collage.photos.map((photo, at) => {
				const place = placeInCollage(photo.cell, whole, collage);
				const percent = (part: number, all: number) => `${(100 * part) / all}%`;
				return (
					<div
						// They keep their order.
						// biome-ignore lint/suspicious/noArrayIndexKey: see above
						key={at}
						style={{
							left: percent(place.left, whole.width),
							top: percent(place.top, whole.height),
							width: percent(place.width, whole.width),
							height: percent(place.height, whole.height),
						}}
						onPointerDown={(event) => {
							event.stopPropagation();
							event.currentTarget.setPointerCapture(event.pointerId);
							from.current = { x: event.clientX, y: event.clientY };
						}}
						onPointerMove={({ currentTarget, clientX, clientY, pointerId }) => {
							if (!currentTarget.hasPointerCapture(pointerId)) return;
							const { width, height } = currentTarget.getBoundingClientRect();
							const along = (value: number, way: number) =>
								Math.min(1, Math.max(0, value - way));
							const { alongX, alongY } = alongIn(place, photo);
							const { x, y } = from.current;
							const moved = {
								...photo,
								alongX: along(alongX, (clientX - x) / width),
								alongY: along(alongY, (clientY - y) / height),
							};
							from.current = { x: clientX, y: clientY };
							onChange(collage.photos.with(at, moved));
						}}
					/>
				);
			})}
		</div>
	);
}
