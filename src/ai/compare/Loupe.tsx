import { type PointerEvent, useRef } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { useMediaUrl } from "../../media/view/useMediaUrl.ts";
import styles from "./Loupe.module.css";

interface LoupeProps {
	/** An address. */
	before: string;
	/** The path of a file. */
	after: string;
}

const size = 160;

/**
 * The picture as it is now. Under a finger it is seen up close: as it was on the left, as it
 * is on the right.
 */
export function Loupe({ before, after }: LoupeProps) {
	const url = useMediaUrl(after);
	const picture = useRef<HTMLImageElement>(null);
	const loupe = useRef<HTMLDivElement>(null);

	const follow = ({ clientX, clientY, buttons }: PointerEvent) => {
		const { current: image } = picture;
		const { current: glass } = loupe;
		if (!image || !glass || !buttons) return;
		const box = image.getBoundingClientRect();
		const x = Math.min(box.width, Math.max(0, clientX - box.left));
		const y = Math.min(box.height, Math.max(0, clientY - box.top));
		// One pixel of the picture is one of the page, or more where that is no closer.
		const zoom = Math.max(3, image.naturalWidth / box.width);
		// Above the finger, and always all of it on the picture.
		const left = Math.min(box.width - size, Math.max(0, x - size / 2));
		const top = Math.min(box.height - size, Math.max(0, y - size - 30));
		glass.style.cssText = `
			translate: ${left}px ${top}px;
			--across: ${size / 2 - x * zoom}px;
			--down: ${size / 2 - y * zoom}px;
			--whole: ${box.width * zoom}px ${box.height * zoom}px;`;
		glass.hidden = false;
	};
	const hide = () => {
		if (loupe.current) loupe.current.hidden = true;
	};

	return (
		<div
			className={styles.view}
			onPointerDown={(event) => {
				event.currentTarget.setPointerCapture(event.pointerId);
				follow(event);
			}}
			onPointerMove={follow}
			onPointerUp={hide}
			onPointerCancel={hide}
		>
			{url && (
				<img ref={picture} src={url} alt={appStrings.photo} draggable={false} />
			)}
			<div ref={loupe} className={styles.loupe} hidden>
				{[before, url].map((address, at) => (
					<span
						key={at ? "after" : "before"}
						style={{ backgroundImage: address ? `url("${address}")` : "" }}
					/>
				))}
			</div>
		</div>
	);
}
