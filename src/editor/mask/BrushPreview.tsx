import { useLayoutEffect, useRef } from "react";
import { createPortal } from "react-dom";
import type { ValueNotifier } from "../../platform/notifier.ts";
import styles from "./BrushPreview.module.css";

interface BrushPreviewProps {
	size: ValueNotifier<number>;
	widthAt: (size: number) => number;
}

/** The brush in the middle of the picture, as large as it is under the finger. */
export function BrushPreview({ size, widthAt }: BrushPreviewProps) {
	const dot = useRef<HTMLSpanElement>(null);
	useLayoutEffect(() => {
		const show = () => {
			const width = `${widthAt(size.value)}px`;
			dot.current?.style.setProperty("inline-size", width);
		};
		show();
		return size.listen(show);
	}, [size, widthAt]);
	const picture = document.querySelector("[data-picture]");
	return (
		picture &&
		createPortal(
			<div className={styles.place} aria-hidden>
				<span ref={dot} className={styles.dot} />
			</div>,
			picture,
		)
	);
}
