import { useEffect, useRef } from "react";
import type { FoundFace } from "../../../../engine/models/faces/findFaces.ts";
import type { PhotoPart } from "../../../../engine/photo/closeUp.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { atRest, keepInside } from "../../../ui/zoom/viewTransform.ts";
import { OnPicture } from "../../tools/OnPicture.tsx";
import type { PhotoSession } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import styles from "./CloseView.module.css";

/** So many widths of a face are seen around it, on each side. */
const aroundWidths = 0.5;
const mostScale = 8;
/** The panel comes up and the photo makes room before the detail is worth its while. */
const settledMs = 400;

/**
 * Shows a face up close, with all the detail that the photo has, until the tool ends. The
 * user can still move and zoom the picture.
 */
export function CloseView({ face }: { face: FoundFace }) {
	const session = usePhotoSession();
	const detail = useRef<HTMLDivElement>(null);
	useEffect(() => {
		const photo = session.toolbox.picture.value;
		const place = photo?.closest<HTMLElement>("[data-picture]");
		if (!photo || !place) return;
		let timer: ReturnType<typeof setTimeout>;
		let stopDetail = () => {};
		const sizes = new ResizeObserver(() => {
			const part = zoomTo(session, face, photo, place);
			clearTimeout(timer);
			timer = setTimeout(() => {
				stopDetail();
				if (detail.current)
					stopDetail = showDetail(session, part, detail.current);
			}, settledMs);
		});
		sizes.observe(photo);
		return () => {
			sizes.disconnect();
			clearTimeout(timer);
			stopDetail();
			session.view.value = atRest;
		};
	}, [face, session]);
	return (
		<OnPicture toolbox={session.toolbox}>
			<div ref={detail} className={styles.detail} />
		</OnPicture>
	);
}

/** Fills the place with a face and its surroundings; gives the part of the photo in sight. */
function zoomTo(
	{ view }: PhotoSession,
	{ box }: FoundFace,
	{ clientWidth: width, clientHeight: height }: HTMLElement,
	place: HTMLElement,
): PhotoPart {
	const { paddingBlockEnd } = getComputedStyle(place);
	const across = place.clientWidth;
	const down = place.offsetHeight - Number.parseFloat(paddingBlockEnd);
	const margin = box.width * width * aroundWidths * 2;
	const wanted = Math.min(
		across / (box.width * width + margin),
		down / (box.height * height + margin),
	);
	const { x, y, scale } = keepInside(
		{
			x: (0.5 - box.x - box.width / 2) * width * wanted,
			y: (0.5 - box.y - box.height / 2) * height * wanted,
			scale: wanted,
		},
		across,
		down,
		mostScale,
	);
	view.value = { x, y, scale };
	const inSight = (moved: number, length: number, whole: number) => {
		const middle = 0.5 - moved / (length * scale);
		const half = whole / (2 * length * scale);
		const from = Math.max(0, middle - half);
		return [from, Math.min(1, middle + half) - from] as const;
	};
	const [left, partWidth] = inSight(x, width, across);
	const [top, partHeight] = inSight(y, height, down);
	return { x: left, y: top, width: partWidth, height: partHeight };
}

/** Lays a part of the photo with its detail over it as soon as it is there. */
function showDetail(
	{ history, preview, size }: PhotoSession,
	part: PhotoPart,
	layer: HTMLElement,
): () => void {
	let isWanted = true;
	const canvas = document.createElement("canvas");
	const show = async () => {
		const { innerWidth, innerHeight, devicePixelRatio } = window;
		const pixels = innerWidth * innerHeight * devicePixelRatio ** 2;
		const detail = await history.detail(part, pixels, size.value);
		if (!isWanted) return detail.picture.close();
		const { style } = layer;
		style.left = `${part.x * 100}%`;
		style.top = `${part.y * 100}%`;
		style.width = `${part.width * 100}%`;
		style.height = `${part.height * 100}%`;
		layer.replaceChildren(canvas);
		const drawn = canvas.transferControlToOffscreen();
		await preview.calls.showCloseUp(drawn, detail, part);
	};
	show().catch((error) => logError("No detail of the photo", error));
	return () => {
		isWanted = false;
		canvas.remove();
		void preview.calls.endCloseUp().catch(() => {});
	};
}
